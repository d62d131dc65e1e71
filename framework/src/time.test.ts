/*
 * Checks `formatTime` against a table of inputs, among them some that are no date.
 */
import { expect, test } from 'vitest'
import { formatTime, type TimeInput } from './time'

test('local time as text, whatever form it comes in', () => {
  // Months count from 0, so 2 is March.
  const day = new Date(2024, 2, 5, 14, 7, 9)
  // `null` does not set off the default of now, so it ends as the empty text.
  const cases: [TimeInput | null, string | undefined, string][] = [
    [day, undefined, '2024-03-05'],
    [day.getTime(), 'YYYYMM', '202403'],
    ['2024/3/5 14:07:09', 'YYYY-MM-DD HH:mm:ss ', '2024-03-05 14:07:09 '],
    ['2024-03-05', 'YYYY-MM-DD 00:00', '2024-03-05 00:00'],
    [null, undefined, ''],
    ['无', undefined, ''],
  ]
  for (const [time, pattern, text] of cases) expect(formatTime(time, pattern), String(time)).toBe(text)
})
