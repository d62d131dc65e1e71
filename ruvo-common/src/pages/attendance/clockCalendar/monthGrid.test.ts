/*
 * Checks the edges of the six-week grid and the step from month to month, with months chosen for
 * the weekday they start on.
 */
import { expect, test } from 'vitest'
import { monthGrid, moveMonth } from './monthGrid'

const text = (days: ReturnType<typeof monthGrid>) => days.map(({ month, day }) => `${month}/${day}`)

// 1 March 2024 is a Friday, so four days of February come first, from the 26th. February 2027
// fills four weeks exactly, and two weeks of March follow.
test.each([
  { name: 'from a Friday, in a leap year', year: 2024, month: 3, first: '2/26', last: '4/7' },
  { name: 'from a Monday', year: 2024, month: 1, first: '1/1', last: '2/11' },
  { name: 'from a Sunday', year: 2023, month: 1, first: '12/26', last: '2/5' },
  { name: 'four weeks sharp', year: 2027, month: 2, first: '2/1', last: '3/14' },
])('six weeks around a month: $name', ({ year, month, first, last }) => {
  const days = text(monthGrid(year, month))
  expect(days).toHaveLength(42)
  expect([days[0], days[41]]).toEqual([first, last])
})

test('the next and the last month keep the day, across the year', () => {
  expect(moveMonth({ year: 2023, month: 12, day: 31 }, 1)).toEqual({ year: 2024, month: 1, day: 31 })
  expect(moveMonth({ year: 2024, month: 1, day: 31 }, -1)).toEqual({ year: 2023, month: 12, day: 31 })
  // The day isn't cut to the length of the month: 31 February comes out as it is.
  expect(moveMonth({ year: 2024, month: 1, day: 31 }, 1)).toEqual({ year: 2024, month: 2, day: 31 })
})
