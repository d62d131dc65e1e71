/*
 * Pins down the meter balance rules by example: the computed figures, how far the entries have
 * got, and when a customer tag is proposed. Rows come from one builder, and tenant flags are
 * passed in directly, so no state is shared between cases.
 */
import { expect, test } from 'vitest'
import { balanceMarks, balanceOf, balanceStatus } from './balance'
import type { MeterBalance } from './types'

const row = (type: number, more: Partial<MeterBalance>): MeterBalance => ({
  type,
  meterId: 1,
  meterNo: 'A',
  ...more,
})

const last = { meterBalanceQuantityRulesConfig: { onOff: true, extra: { meterBigTypeRuleList: ['302'] } } }
const read3 = { meterBalanceAmt: '20', wordWheelQuantity: '80.5', liquidCrystalQuantity: '30.1' }

// Card with volume: 80.5 - 5 = 75.5 used, 100 - 75.5 = 24.50 left, and 20 - 24.50 = -4.50. With
// money, 0.3 - 0.1 is slightly under 0.2 in floating point, so the expected 0.20 and 0.00 also
// guard the rounding. By the last charge, 80 - 80.5 = -0.50; without signs, 70 - 80.5 gives 10.50.
test.each([
  [
    'a card with volume',
    {},
    row(1, {
      totalBuygasQuantity: 100,
      startMeterReading: 5,
      wordWheelQuantity: '80.5',
      meterBalanceQuantity: '20',
    }),
    { realityBalanceQuantity: '24.50', difference: '-4.50' },
  ],
  [
    'a card not read yet',
    {},
    row(1, { totalBuygasQuantity: 100 }),
    { realityBalanceQuantity: '', difference: '' },
  ],
  [
    'a card with money',
    {},
    row(2, { totalBuygasAmt: '0.3', liquidCrystalQuantity: '0.1', meterBalanceAmt: '0.2' }),
    { realityBalanceAmt: '0.20', imbalance: '0.00' },
  ],
  [
    'a networked meter',
    {},
    row(3, { ...read3, totalBuygasQuantity: '100' }),
    { difference: '19.50', imbalance: '-10.10' },
  ],
  [
    'a networked meter by its last charge',
    last,
    row(3, { ...read3, lastChargingMeterReading: '80' }),
    { difference: '-0.50', imbalance: '-10.10' },
  ],
  [
    'a networked meter without signs',
    { blackRulesQuorlan: true },
    row(3, { ...read3, totalUsedQty: '70' }),
    { difference: '10.50', imbalance: '10.10' },
  ],
])('the balance of %s', (_what, flags, given, results) => {
  expect(balanceOf(flags, given)).toEqual(results)
})

// A row that was begun but lacks a reading outweighs a complete one and gives 1, whereas an
// untouched row does not hold back 2.
test.each([
  ['nothing is entered', [row(1, {})], undefined],
  ['one reading is missing', [row(1, { wordWheelQuantity: '1' }), row(4, { wordWheelQuantity: '2' })], 1],
  ['a meter is complete', [row(4, { wordWheelQuantity: '2' }), row(1, {})], 2],
])('the status when %s', (_when, rows, status) => expect(balanceStatus(rows)).toBe(status))

const margin = {
  marginCalculation: {
    forAppControl: true,
    forUserTag: { userTagList: [{ miterType: 3, userTag: '9', difference: 5, imbalance: 5 }] },
  },
}

test('a networked meter has to pass both thresholds, unless one is enough', () => {
  // Against thresholds of 5, the difference of 2 falls short while -10 passes by its size, so
  // exactly one of the two is met.
  const given = row(3, { difference: '2', imbalance: '-10' })
  expect(balanceMarks(margin, given).userTag).toBeUndefined()
  expect(balanceMarks({ ...margin, blackRulesOr: true }, given).userTag).toBe('9')
})
