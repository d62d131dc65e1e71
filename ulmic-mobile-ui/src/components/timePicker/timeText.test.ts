/*
 * Checks reading, wheel building and turning without a browser. Texts go in through `readTimeText`
 * and results come out through `writeTimeText` with seconds, so whole times are compared as text.
 * The wheel cases also check that the rows shown agree with the time offered.
 */
import { expect, test } from 'vitest'
import { readTimeText, timeColumns, turnedTime, writeTimeText } from './timeText'

const time = (text: string) => readTimeText(text)!
/**
 * Passes `undefined` through, so a text that cannot be read is compared as such.
 */
const full = (date?: Date) => date && writeTimeText(date, 'datetime2')

// Missing parts take their lowest value, and a time of day takes today's date. Days are checked
// against their month: 2023-02-29 fails because that month has 28.
test.each([
  ['2023-05-06 08:30:15', '2023-05-06 08:30:15'],
  ['2023/5/6 08:30', '2023-05-06 08:30:00'],
  ['2023-05-06', '2023-05-06 00:00:00'],
  ['2023-05', '2023-05-01 00:00:00'],
  ['2023', '2023-01-01 00:00:00'],
  ['08:30', `${writeTimeText(new Date())} 08:30:00`],
  // As some servers write it
  ['2023-05-06 08:30:15.0', '2023-05-06 08:30:15'],
  ['0000-00-00', undefined],
  ['2020-13-45', undefined],
  ['2023-02-29', undefined],
  ['2023-05-06 24:00', undefined],
  ['Invalid Date', undefined],
  ['', undefined],
  [undefined, undefined],
])('reads %s', (text, read) => {
  expect(full(readTimeText(text))).toBe(read)
})

/**
 * Leaves only 00 and 30 on the minute wheel, so a held 10:17 moves on to 10:30.
 */
const halfHours = (kind: string, values: string[]) =>
  kind === 'minute' ? values.filter((value) => Number(value) % 30 === 0) : values

interface Case {
  type?: string
  held: string
  min?: string
  max?: string
  filter?: typeof halfHours
  shows: string
  /** First and last row of the last wheel. */
  last: [string, string]
}

test.each<Case>([
  { held: '2024-02-10', shows: '2024-02-10 00:00:00', last: ['01', '29'] },
  { held: '2023-05-06', min: '2023-05-04 10:00', shows: '2023-05-06 00:00:00', last: ['04', '31'] },
  { type: 'datetime2', held: '2023-05-06 08:30:15', shows: '2023-05-06 08:30:15', last: ['00', '59'] },
  // The whole time is brought within its bounds, not each wheel for itself.
  {
    type: 'datetime',
    held: '2023-05-06 09:50',
    min: '2023-05-06 10:30',
    shows: '2023-05-06 10:30:00',
    last: ['30', '59'],
  },
  {
    type: 'datetime',
    held: '2023-05-06 10:17',
    filter: halfHours,
    shows: '2023-05-06 10:30:00',
    last: ['00', '30'],
  },
  // No half hour is left before midnight.
  {
    type: 'datetime',
    held: '2023-05-31 23:45',
    min: '2023-05-31 23:45',
    filter: halfHours,
    shows: '2023-06-01 00:00:00',
    last: ['00', '30'],
  },
  {
    type: 'datetime',
    held: '2023-05-06 10:17',
    // A filter that offers nothing is passed over: the wheel keeps its 60 minutes and the held
    // time stays.
    filter: () => [],
    shows: '2023-05-06 10:17:00',
    last: ['00', '59'],
  },
  { type: 'time', held: '2023-05-06 08:30', shows: '2023-05-06 08:30:00', last: ['00', '59'] },
  {
    type: 'year',
    held: '1980',
    min: '1996',
    max: '2036',
    shows: '1996-01-01 00:00:00',
    last: ['1996', '2036'],
  },
])(
  'wheels of $type for $held between $min and $max',
  ({ type, held, min = '2000', max = '2040', filter, shows, last }) => {
    const { columns, shown, time: offered } = timeColumns(type, time(held), time(min), time(max), filter)
    expect(full(offered)).toBe(shows)
    const rows = columns.at(-1)!
    expect([rows[0], rows.at(-1)]).toEqual(last)
    const texts = columns.map((column, at) => column[shown[at]])
    // The written time may have more parts than there are wheels, such as the seconds of
    // `datetime2`, so only as many are compared.
    expect(writeTimeText(offered, type).split(/\D/).slice(0, texts.length)).toEqual(texts)
  },
)

test('a month without the chosen day takes its last day', () => {
  const wheels = timeColumns('date', time('2023-03-31'), time('2000'), time('2040'))
  // Row 1 of the month wheel is February. The day wheel still stands at 31, which is cut to 28.
  expect(full(turnedTime('date', wheels, [wheels.shown[0], 1, wheels.shown[2]]))).toBe('2023-02-28 00:00:00')
})
