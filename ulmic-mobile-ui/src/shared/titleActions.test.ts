/*
 * Mounts the title actions with two entries and then with three, and checks that the separate
 * buttons give way to one menu button whose entries still call their own `click`.
 */
import { mountKit, until } from '#testing/kit'
import { TitleActions, type TitleAction } from '#ui'
import { expect, test, vi } from 'vitest'

test('two actions stand in the title bar, three in its menu', async () => {
  const click = vi.fn()
  const action = (text: string): TitleAction => ({ text, icon: 'search', click: () => click(text) })
  const { element, props } = await mountKit(TitleActions, { actions: ['搜索', '过滤'].map(action) })
  const buttons = () => [...element.querySelectorAll('button')]
  expect(buttons().map(({ ariaLabel }) => ariaLabel)).toEqual(['搜索', '过滤'])

  props.actions = ['搜索', '过滤', '预约'].map(action)
  const menu = await until(() => element.querySelector<HTMLElement>('.tz-drop-menu'))
  expect(buttons().map(({ ariaLabel }) => ariaLabel)).toEqual(['更多'])
  // The menu is in the DOM before it is opened, so a height of 0, not a missing element, shows
  // that it is closed.
  expect(menu.offsetHeight).toBe(0)
  buttons()[0].click()
  await until(() => menu.offsetHeight)
  const booking = [...menu.children].find(({ textContent }) => textContent === '预约') as HTMLElement
  booking.click()
  expect(click).toHaveBeenCalledExactlyOnceWith('预约')
  await until(() => !menu.offsetHeight)
})
