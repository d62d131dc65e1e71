/*
 * Pins down how a typed meter reading is accepted, turned into a usage and judged as conspicuous.
 * Tables of cases hand values and tenant flags straight to the functions, so no server or page is
 * involved. The rate cases chain two functions, because the text that one returns is what the
 * other parses.
 */
import { expect, test } from 'vitest'
import type { MeterRecord } from './types'
import { acceptAdjustment, acceptReading, usageOf, usageRate } from './usage'
import { cardDifference, formulaFor, isFormulaMet, overUse } from './usageChecks'

const decimals = { inputDecimalForMeterBaseFlag: true }
const adjustable = [{ id: '02', value: '02', label: '估抄', name: '估抄', dictFlag: '1' }]

// The limit is six digits unless `meterFigureFlag` gives another, and a range outranks both by its
// own length: 999999 has six digits, so seven are refused even with the flag at 8. "12." passes as
// a stage on the way to 12.3.
test.each([
  ['105', {}, undefined, true],
  ['1234567', {}, undefined, false],
  ['1234567', { meterFigureFlag: '8' }, '999999', false],
  ['1234567', { meterFigureFlag: '8' }, undefined, true],
  ['12.3', {}, undefined, false],
  ['12.34', decimals, undefined, true],
  ['12.', decimals, undefined, true],
  ['012', decimals, undefined, false],
  [12.345, decimals, undefined, false],
  ['-1', decimals, undefined, false],
])('reading %s under %j, range %s: %s', (text, flags, range, isAccepted) => {
  expect(acceptReading(text, flags, range)).toBe(isAccepted)
})

// A lone sign passes as the start of a negative figure. `checkMeterConditionFlag` rules the sign
// out only while decimals are off.
test.each([
  ['-', {}, true],
  ['-12', {}, true],
  ['-12', { checkMeterConditionFlag: true }, false],
  ['2.5', {}, false],
  ['-2.5', decimals, true],
  ['', decimals, true],
])('adjustment %s under %j: %s', (text, flags, isAccepted) => {
  expect(acceptAdjustment(text, flags)).toBe(isAccepted)
})

test.each<[string, Partial<MeterRecord>, object, unknown, unknown]>([
  ['a lone sign is no adjustment', { thisMeterNum: '105', regulatedQuantity: '-' }, {}, 105, 5],
  ['with two decimals', { thisMeterNum: '100.5', regulatedQuantity: '2.5' }, decimals, '103.00', '3.00'],
  ['nothing read', { thisMeterNum: '' }, {}, '', ''],
  [
    'the dial went through zero',
    { thisMeterNum: 5, lastMeterNum: 999989, overrangeFlag: true },
    {},
    1000004,
    15,
  ],
  [
    'by its own range',
    { thisMeterNum: 5, lastMeterNum: 9990, overrangeFlag: true, range: '9999' },
    {},
    10004,
    14,
  ],
  ['less than last time', { thisMeterNum: 90 }, {}, 90, -10],
])('usage: %s', (_what, given, flags, confirmQuantity, usedQuantity) => {
  // A case overrides these defaults, so one without `lastMeterNum` counts from 100.
  const meter = { lastMeterNum: 100, thisReadCondition: adjustable, ...given }
  expect(usageOf(meter, flags)).toEqual({ confirmQuantity, usedQuantity })
})

test('an adjustment counts only where the condition allows one', () => {
  // Without a chosen condition the 7 is ignored: 110 - 100 = 10. With one whose `dictFlag`
  // contains 1 it is added first: 117 - 100 = 17.
  const meter = { thisMeterNum: 110, lastMeterNum: 100, regulatedQuantity: 7 }
  expect(usageOf(meter, {}).usedQuantity).toBe(10)
  expect(usageOf({ ...meter, thisReadCondition: adjustable }, {}).usedQuantity).toBe(17)
})

// The limit itself is not yet too much: 40% gives 0, 41% gives 41. The number 0 yields no rate,
// while the text "0.00" is calculated and yields -100%.
test.each([
  [141, '100', '41%', 41],
  [140, '100', '40%', 0],
  [50, 100, '-50%', 0],
  [50, 0, '', 0],
  [0, 100, '', 0],
  ['0.00', 100, '-100%', 0],
])('a usage of %s beside %s is %s, and warned of at %s', (used, average, rate, warned) => {
  expect(usageRate(used, average)).toBe(rate)
  expect(overUse(rate, { exceptionAlertPercentage: '40' })).toBe(warned)
})

// With "|" one term is enough, otherwise all must hold. The blank in "> 100" becomes part of the
// operator, which then matches no comparison, so the term fails.
test.each([
  ['>100|<0', 150, true],
  ['>=10&<=20', 15, true],
  ['>=10&<=20', 25, false],
  ['>100', 0, false],
  ['>100', '', false],
  ['> 100', 150, false],
])('formula %s with %s: %s', (formula, used, isMet) => {
  expect(isFormulaMet(formula, used)).toBe(isMet)
})

test('a kind of customer may have a formula of its own', () => {
  const flags = {
    checkGasQuantityFormula: '>9',
    checkGasQuantityFormulaNewExtend: JSON.stringify({
      custSubTypeFormula: [{ value: 7, formula: '>7' }],
      userTypeFormula: [{ value: 1, formula: '>1' }],
    }),
  }
  const meter = (extend: string) => ({ extend }) as MeterRecord
  // The sub type goes before the user type, and the general formula comes last. Kinds are compared
  // as texts, so "7" finds the number 7.
  expect(formulaFor(flags, meter('{"custSubType":"7"}'), '1')).toBe('>7')
  expect(formulaFor(flags, meter('{"custSubType":"8"}'), '1')).toBe('>1')
  expect(formulaFor(flags, meter(''), '2')).toBe('>9')
})

test('what a card meter leaves unexplained, without binary rests', () => {
  // 100.3 - (60.1 + 40 + 0) = 0.2. The 0 on the card counts as a known figure, whereas a missing
  // one makes the whole result 0.
  const meter = {
    totalBuygasQuantity: 100.3,
    totalQuantity: 60.1,
    residualQuantity: 40,
    cardResidualQuantity: 0,
  }
  expect(cardDifference(meter as MeterRecord)).toBe(0.2)
  expect(cardDifference({ ...meter, residualQuantity: '' } as MeterRecord)).toBe(0)
})
