/*
 * Mounts the picker and compares what 确定 and 清空 report with what the wheels were given or turned
 * to. `show` passes a spy as `onConfirm`, and `confirmed` taps 确定 and returns the text that it
 * got.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import timePicker from './index.vue'

async function show(props: Record<string, any>) {
  const onConfirm = vi.fn()
  const { props: given } = await mountKit<Record<string, any>>(timePicker, { onConfirm, ...props })
  const confirmed = async () => {
    // Earlier calls are dropped, so the first one recorded belongs to this tap.
    onConfirm.mockClear()
    await page.getByRole('button', { name: '确定' }).click()
    await until(() => onConfirm.mock.calls.length, 'confirm')
    return onConfirm.mock.calls[0][0]
  }
  return { given, onConfirm, confirmed }
}

test.each([
  [undefined, '2023-05-06', '2023-05-06'],
  ['time', '08:30', '08:30'],
  ['year-month', '2023-05', '2023-05'],
  ['datetime', '2023/05/06 08:30', '2023-05-06 08:30'],
  ['datetime2', '2023-05-06 08:30:15', '2023-05-06 08:30:15'],
  ['year', '2023', '2023'],
  ['week', '2023-05-06', '2023-05-06'],
])('kind %s: what is untouched comes back', async (type, value, told) => {
  const { confirmed } = await show({ type, value })
  expect(await confirmed()).toBe(told)
})

test('reports what the wheels show, also right after a tap on a row', async () => {
  const bounds = { minDate: '2023-05-06 10:30', maxDate: '2023-05-08' }
  const { given, confirmed } = await show({ type: 'datetime', value: '2023-05-06 10:17', ...bounds })
  // 10:17 lies before `minDate`, so the wheels stand at 10:30 and that is reported.
  expect(await confirmed()).toBe('2023-05-06 10:30')
  // At 10 o'clock the minutes begin at 30, so the 12 found here is an hour.
  await page.getByText('12', { exact: true }).first().click()
  expect(await confirmed()).toBe('2023-05-06 12:30')
  given.value = '2023-05-07 09:15'
  await settled()
  expect(await confirmed()).toBe('2023-05-07 09:15')
})

test('清空 reports the empty text at once; 今天 only turns the wheels', async () => {
  const { onConfirm, confirmed } = await show({ type: 'year', value: '2023', showToday: true })
  await page.getByRole('button', { name: '今天' }).click()
  expect(onConfirm).not.toHaveBeenCalled()
  // 今天 has moved the wheels without a report; only 确定 tells the year.
  expect(await confirmed()).toBe(String(new Date().getFullYear()))
  onConfirm.mockClear()
  await page.getByRole('button', { name: '清空' }).click()
  expect(onConfirm.mock.calls).toEqual([['']])
})
