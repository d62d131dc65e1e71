/*
 * Drives the component's clock by hand and compares the text on screen with the seconds counted in
 * `value`.
 */
import { WorkingTime } from '#ui'
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, nextTick, reactive } from 'vue'

afterEach(() => void vi.useRealTimers())

test('the time runs on while the user scrolls, and is shown when he has come to rest', async () => {
  // `setTimeout` isn't in the list and stays real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  const value = reactive({ seconds: 58 })
  const element = document.body.appendChild(document.createElement('div'))
  createApp(WorkingTime, { value }).mount(element)
  const pass = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000)
    return nextTick()
  }
  await pass(2)
  expect(element.textContent).toBe('用时：1分0秒')
  element.dispatchEvent(new Event('scroll'))
  await pass(1)
  // The count goes on to 61 while the text stays at 60 seconds, until a second passes without
  // scrolling.
  expect(element.textContent).toBe('用时：1分0秒')
  expect(value.seconds).toBe(61)
  await pass(1)
  expect(element.textContent).toBe('用时：1分2秒')
})
