/** A day as people write it: January is 1. */
export interface Day {
  year: number
  month: number
  day: number
}

const WEEK = 7
const CELLS = 6 * WEEK

/** The day that many days after the first of a month; months may lie outside the year. */
function dayOf(year: number, month: number, after: number): Day {
  const date = new Date(year, month - 1, 1 + after)
  return { year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() }
}

/** Six weeks from Monday to Sunday that hold the whole month, with days of its neighbours around it. */
export function monthGrid(year: number, month: number): Day[] {
  const before = (new Date(year, month - 1, 1).getDay() + WEEK - 1) % WEEK
  return Array.from({ length: CELLS }, (_, at) => dayOf(year, month, at - before))
}

/** The same day number in another month, whether that has it or not. */
export function moveMonth({ year, month, day }: Day, months: number): Day {
  return { ...dayOf(year, month + months, 0), day }
}
