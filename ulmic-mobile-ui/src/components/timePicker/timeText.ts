import { formatTime } from '#framework'
import type { TimeColumnFilter } from '../../types'

const patterns: Record<string, string> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  'year-month': 'YYYY-MM',
  datetime: 'YYYY-MM-DD HH:mm',
  datetime2: 'YYYY-MM-DD HH:mm:ss',
  year: 'YYYY',
}

/** The form in which a time of this kind is shown, kept and sent. An unknown kind is a date. */
export const timePattern = (timeType?: string) => patterns[timeType ?? 'date'] ?? patterns.date

export const writeTimeText = (time: Date, timeType?: string) => formatTime(time, timePattern(timeType))

const daysIn = (year: number, month: number) => new Date(year, month, 0).getDate()

const FORM =
  /^(?:(\d{4})(?:[-/](\d\d?)(?:[-/](\d\d?))?)?)?(?:(?:^|[ T])(\d\d?):(\d\d)(?::(\d\d)(?:\.\d+)?)?)?$/

/** Reads a text in any of the forms above, "/" counting as "-". A time of day is today's. */
export function readTimeText(text: unknown): Date | undefined {
  const found = typeof text === 'string' && text.trim() ? FORM.exec(text.trim()) : undefined
  if (!found) return
  const today = new Date()
  const whole = found[1]
    ? [0, 1, 1, 0, 0, 0]
    : [today.getFullYear(), today.getMonth() + 1, today.getDate(), 0, 0, 0]
  const [year, month, day, hour, minute, second] = whole.map((fallback, at) =>
    Number(found[at + 1] ?? fallback),
  )
  const isDay = month >= 1 && month <= 12 && day >= 1 && day <= daysIn(year, month)
  if (isDay && hour < 24 && minute < 60 && second < 60)
    return new Date(year, month - 1, day, hour, minute, second)
}

/** A bound is a time, the text "now", or a time's text. */
export function readTimeBound(bound: Date | string | null | undefined, fallback: Date): Date {
  if (bound === 'now') return new Date()
  const time = bound instanceof Date ? bound : readTimeText(bound)
  return time && !isNaN(time.getTime()) ? time : fallback
}

const KINDS = ['year', 'month', 'day', 'hour', 'minute']
const LOWEST = [0, 1, 1, 0, 0]
const HIGHEST = [9999, 12, 31, 23, 59]

const wheelKinds: Record<string, string[]> = {
  time: KINDS.slice(3),
  'year-month': KINDS.slice(0, 2),
  datetime: KINDS,
  datetime2: KINDS,
  year: KINDS.slice(0, 1),
}

const kindsOf = (timeType?: string) => wheelKinds[timeType ?? 'date'] ?? KINDS.slice(0, 3)

const partsOf = (time: Date) => [
  time.getFullYear(),
  time.getMonth() + 1,
  time.getDate(),
  time.getHours(),
  time.getMinutes(),
]

function timeFrom([year, month, day, hour, minute]: number[]) {
  return new Date(year, month - 1, Math.min(day, daysIn(year, month)), hour, minute)
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Moves a bound on to a minute that the filter offers: its hour would else be left without any. */
function toOffered(bound: Date, step: 1 | -1, filter?: TimeColumnFilter) {
  const time = new Date(bound)
  for (let tries = 0; tries < 60; tries++) {
    if (!filter || filter('minute', [twoDigits(time.getMinutes())])?.length) return time
    time.setMinutes(time.getMinutes() + step, 0, 0)
  }
  return bound
}

export interface TimeWheels {
  /** The texts of each wheel, the largest unit first. */
  columns: string[][]
  /** The row that each wheel shows. */
  shown: number[]
  /** The time that the wheels show: the held one wherever they can show it. */
  time: Date
}

/** What the wheels of this kind offer between two times, and where they stand for a held time. */
export function timeColumns(
  timeType: string | undefined,
  held: Date,
  earliest: Date,
  latest: Date,
  filter?: TimeColumnFilter,
): TimeWheels {
  const kinds = kindsOf(timeType)
  const minutes = kinds.includes('minute') ? filter : undefined
  const min = toOffered(earliest, 1, minutes)
  const max = toOffered(latest, -1, minutes)
  let nearest = new Date(Math.max(min.getTime(), Math.min(max.getTime(), held.getTime())))
  if (timeType === 'year' && nearest.getFullYear() !== held.getFullYear()) nearest = min
  const [first, last, parts] = [min, max, nearest].map(partsOf)
  const columns: string[][] = []
  const shown: number[] = []
  let [atFirst, atLast] = [true, true]
  KINDS.forEach((kind, at) => {
    const from = atFirst ? first[at] : LOWEST[at]
    const to = atLast ? last[at] : kind === 'day' ? daysIn(parts[0], parts[1]) : HIGHEST[at]
    const count = Math.max(to - from, 0) + 1
    const texts = Array.from({ length: count }, (_, row) => twoDigits(from + row))
    const isWheel = kinds.includes(kind)
    const filtered = isWheel && timeType !== 'year' ? filter?.(kind, texts) : undefined
    const offered = filtered?.length ? filtered : texts
    const next = offered.findIndex((text) => Number(text) >= parts[at])
    const row = next < 0 ? offered.length - 1 : next
    parts[at] = Number(offered[row])
    if (isWheel) {
      columns.push(offered)
      shown.push(row)
    }
    atFirst &&= parts[at] === first[at]
    atLast &&= parts[at] === last[at]
  })
  const exact = [held, nearest].find((time) => String(partsOf(time)) === String(parts))
  return { columns, shown, time: exact ?? timeFrom(parts) }
}

/** The time after wheels were turned to these rows. */
export function turnedTime(
  timeType: string | undefined,
  { columns, shown, time }: TimeWheels,
  rows: number[],
) {
  if (String(rows) === String(shown)) return time
  const parts = partsOf(time)
  kindsOf(timeType).forEach((kind, at) => {
    parts[KINDS.indexOf(kind)] = Number(columns[at][rows[at]])
  })
  return timeFrom(parts)
}
