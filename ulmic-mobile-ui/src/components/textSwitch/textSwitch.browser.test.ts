/*
 * Mounts the switch with two options and taps it while disabled, enabled, and holding a value that
 * neither option has. The assertions read the host's own object, so they see whether it was
 * written in place.
 */
import { mountKit, settled } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import textSwitch from './index.vue'

test('a tap writes the other option into the host’s own object, and leaves the options alone', async () => {
  const dataSource = [
    { title: '在线', value: false },
    { title: '离线', value: true },
  ]
  const value = { title: '在线', value: false }
  const onInput = vi.fn()
  const { element, props } = await mountKit(textSwitch, { dataSource, value, onInput, disabled: true })
  const button = element.querySelector('button')!
  button.click()
  expect(value.value).toBe(false)

  props.disabled = false
  await userEvent.click(button)
  expect([value, button.textContent.trim()]).toEqual([{ title: '离线', value: true }, '离线'])
  await userEvent.click(button)
  // Two calls for three clicks: the disabled one reported nothing.
  expect([value.value, onInput.mock.calls.length]).toEqual([false, 2])
  props.value = { title: '未知', value: 3 } as any
  await settled()
  await userEvent.click(button)
  // From an unknown value, a tap leads to the first option.
  expect(props.value).toEqual({ title: '在线', value: false })
  expect(dataSource.map(({ title }) => title)).toEqual(['在线', '离线'])
})
