/*
 * Checks the helpers of `ULMBaseUI`: form checks that answer a message or empty text, times
 * written out as text, and toasts. The toast test runs on fake timers, so its seconds pass at
 * once.
 */
import { expect, test, vi } from 'vitest'
import { ULMBaseUI } from './baseUI'

test('form checks', () => {
  // Zero counts as filled in, while blank text and empty lists or objects do not.
  const fill: [any, boolean][] = [
    [[], false],
    [[1], true],
    [{}, false],
    [0, true],
    ['  ', false],
    [null, false],
  ]
  for (const [value, passes] of fill) {
    expect(ULMBaseUI.checkFill('姓名', value), JSON.stringify(value)).toBe(passes ? '' : '请录入姓名')
  }
  // An empty number passes, as whether a field must be filled is left to `checkFill`.
  const phones: [any, boolean][] = [
    ['', true],
    ['13912345678', true],
    [13912345678, true],
    ['1391234567', false],
    ['12912345678', false],
    ['13913912345678', false],
  ]
  for (const [value, passes] of phones) {
    expect(ULMBaseUI.checkPhone('手机号', value), String(value)).toBe(passes ? '' : '请输入正确的手机号')
  }
})

test('times as text', () => {
  // Months count from 0, so 2 is March, which lies in quarter 1 of the `q` pattern.
  const day = new Date(2024, 2, 5, 14, 7, 9, 42)
  const patterns = { 'yyyy-MM-dd hh:mm:ss': '2024-03-05 14:07:09', 'yy/M/d': '24/3/5', 'q S': '1 42' }
  for (const [pattern, text] of Object.entries(patterns))
    expect(ULMBaseUI.formatDate(day, pattern)).toBe(text)
  // 3725 seconds are 3600 + 120 + 5. Minutes are left out when zero, seconds are not.
  const durations = { 0: '0秒', 59: '59秒', 61: '1分1秒', 3600: '1小时0秒', 3725: '1小时2分5秒' }
  for (const [seconds, text] of Object.entries(durations)) expect(ULMBaseUI.costTimeDesc(seconds)).toBe(text)
  expect(ULMBaseUI.costTimeDesc(null)).toBe('0秒')
})

test('the same toast again lasts as long as the first; what follows a toast comes in any case', async () => {
  vi.useFakeTimers()
  const isShown = () => document.querySelector<HTMLElement>('.van-toast')!.style.display !== 'none'
  const next = vi.fn()
  ULMBaseUI.toast.fail('请录入姓名')
  await vi.advanceTimersByTimeAsync(1500)
  ULMBaseUI.toast.fail('请录入姓名', next)
  await vi.advanceTimersByTimeAsync(1500)
  // At 3000 ms the second toast has run for only 1500, so it must still show and `next` must wait.
  expect([isShown(), next.mock.calls.length]).toEqual([true, 0])
  // Clearing the toast early must still lead to `next`, exactly once.
  ULMBaseUI.toast.clear()
  await vi.advanceTimersByTimeAsync(500)
  expect([isShown(), next.mock.calls.length]).toEqual([false, 1])
  vi.useRealTimers()
})
