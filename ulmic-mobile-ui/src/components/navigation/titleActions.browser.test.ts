/*
 * Checks how title actions are laid out: up to two as buttons, three behind a single button with a
 * drop menu. Actions are replaced while mounted, so the component passes from one layout to the
 * other in both directions. A height of 0 tells a closed menu from an open one, since it stays in
 * the page while closed.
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
  expect(menu.offsetHeight).toBe(0)
  buttons()[0].click()
  await until(() => menu.offsetHeight)
  const booking = [...menu.children].find(({ textContent }) => textContent === '预约') as HTMLElement
  booking.click()
  // The action runs once, and only the one that was tapped.
  expect(click).toHaveBeenCalledExactlyOnceWith('预约')
  await until(() => !menu.offsetHeight)
})

test('a menu that its own entry takes away comes back closed', async () => {
  const take = vi.fn()
  const actions = ['搜索', '过滤', '预约'].map((text): TitleAction => ({ text, icon: 'search', click: take }))
  const { element, props } = await mountKit(TitleActions, { actions })
  const menu = () => element.querySelector<HTMLElement>('.tz-drop-menu')
  // The entry removes its own menu while its click is still being handled, as only two actions are
  // left.
  take.mockImplementation(() => (props.actions = actions.slice(0, 2)))
  element.querySelector('button')!.click()
  await until(() => menu()?.offsetHeight)
  const entry = menu()!.lastElementChild as HTMLElement
  entry.click()
  await until(() => !menu())
  props.actions = actions
  await until(menu)
  // The menu was taken away while open, and that state must not outlive it.
  expect(menu()!.offsetHeight).toBe(0)
})
