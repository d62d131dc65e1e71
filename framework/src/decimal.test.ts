/*
 * Checks decimal arithmetic and rounding with figures that binary floating point gets wrong, and
 * with input that is empty or no figure.
 */
import { expect, test } from 'vitest'
import { decimal } from './decimal'

const { fixed, minus, round, sum, times } = decimal

test('figures are worked out as on paper', () => {
  // Empty figures count as 0, while a single unreadable one makes the whole result NaN. With plain
  // numbers 1e-7 would be lost beside 1e21.
  const cases: [worked: number, expected: number][] = [
    [sum(0.1, 0.2), 0.3],
    [sum('1.005', 2, '', null, undefined), 3.005],
    [sum(), 0],
    [sum(1e21, 1e-7, -1e21), 1e-7],
    [minus('0.3', 0.1), 0.2],
    [minus(120.5, 500), -379.5],
    [times(3, 19.9), 59.7],
    [times('0.7', '1.15', 2), 1.61],
    [times(-1.5, 1.5), -2.25],
    [sum(1, '12a'), NaN],
    [times('.', 1), NaN],
    [sum(Infinity), NaN],
  ]
  expect(cases.map(([worked]) => worked)).toEqual(cases.map(([, expected]) => expected))
})

test('halves are rounded away from zero, whatever their binary form', () => {
  // 0.7 × 1.15 is exactly 0.805, hence 0.81. A negative figure that rounds to zero loses its sign.
  const cases: [figure: number | string | null, places: number | undefined, text: string][] = [
    [1.005, undefined, '1.01'],
    ['10.125', 2, '10.13'],
    [times(0.7, 1.15), 2, '0.81'],
    [-0.125, 2, '-0.13'],
    [-0.004, 2, '0.00'],
    [12, 2, '12.00'],
    ['-.5', 0, '-1'],
    [' 99.995 ', 2, '100.00'],
    [null, 2, '0.00'],
    ['1,2', 2, ''],
  ]
  for (const [figure, places, text] of cases) expect(fixed(figure, places), String(figure)).toBe(text)
  expect([round(2.345), round('', 1), round('abc')]).toEqual([2.35, 0, NaN])
})
