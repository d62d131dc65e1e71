/*
 * Checks what a customer's water usage costs and what then remains of the balance. The helpers
 * build meters and a customer around a fixed server time, so the split over years doesn't depend
 * on the day the tests run. `updateUsage` writes into the records it is given, and the totals are
 * read from the first meter.
 */
import { expect, test } from 'vitest'
import type { Customer, MeterRecord } from './types'
import { surplusText, updateUsage } from './waterCharge'

/**
 * The ranges give tiers of 180, 120 and 300 units, priced 3.5, 4.2 and 5.0.
 */
const LADDER = { ladderPrice: '3.5,4.2,5.0', ladderRange: '0,180;180,300;300,600' }
const extend = (more: object = {}) => JSON.stringify({ cycEndDate: '2026-12-31', ...more })

const meter = (used: number | '', more: object = {}) =>
  ({
    ...{
      meterModelId: '11',
      lastMeterNum: 0,
      thisMeterNum: used,
      lastMeterreadTime: '2026-02-10',
      ...LADDER,
    },
    ...more,
  }) as unknown as MeterRecord

const charge = (recordList: MeterRecord[], flags = {}, more = {}) => {
  const account = {
    serverTime: '2026-03-20 10:00:00',
    sewagePrice: '0.8',
    accountBalance: 500,
    feesTotal: 20,
  }
  const customer = { ...account, ...more, recordList } as unknown as Customer
  updateUsage(customer, flags)
  return recordList[0]
}

test('a usage is spread over the years, priced by what is left of their tiers, and taken from the balance', () => {
  // October to March counts 2 months of 2025 and 3 of 2026, so 100 splits into 40 and 60. Both
  // stay in the first tier: 140 + 210 = 350. Sewage adds 80, and 500 - 20 - 430 leaves 50.
  const across = { lastMeterreadTime: '2025-10-15', extend: extend({ cycSurplus: '150|120|300' }) }
  const first = charge([meter(100, across)])
  charge([first])
  expect(first, 'the same however often').toMatchObject({
    ...{ totalUsedPrice: 350, totalSewagePrice: 80, totalPrice: 430, cashSurplus: 50 },
  })
})

test.each([
  ['one ladder', 7, 350 + 784],
  ['a ladder each', 1, 350 + 714],
])('two meters with %s', (_name, addrType, totalUsedPrice) => {
  // The first meter costs 100 × 3.5 = 350. On a shared ladder the second finds 80 units left at
  // 3.5 and pays 280 + 504 = 784; on its own it pays 630 + 84 = 714.
  const given = { extend: extend({ addrType }) }
  expect(charge([meter(100, given), meter(200, given)])).toMatchObject({ totalUsedPrice })
})

test.each([
  [{}, [5, ''], { totalUsedQuantity: '', totalPrice: '', cashSurplus: 500 }],
  [{}, ['', 5], { totalUsedQuantity: '', totalPrice: '', cashSurplus: 500 }],
  [{ meterreadSubmitWay: 1 }, ['', ''], { totalUsedQuantity: 0, totalPrice: 0, cashSurplus: 480 }],
  [{ inputDecimalForMeterBaseFlag: true }, [10.25, 3.5], { totalUsedQuantity: 13.75, usedQuantity: '10.25' }],
  [{ inputDecimalForMeterBaseFlag: true }, [0.61], { totalUsedPrice: 2.14 }],
])('under %j the readings %j give %j', (flags, readings, figures) => {
  // One unread meter blanks the totals under the default way of submitting, whichever place it has
  // in the list. Under way 1 it counts as 0, and only the fees of 20 are taken off.
  const meters = (readings as (number | '')[]).map((used) => meter(used))
  expect(charge(meters, flags)).toMatchObject(figures)
})

test.each([
  ['120,', '一阶120;二阶0'],
  ['60', '60'],
  ['', '单一价不计算'],
  [0, '单一价不计算'],
])('what is left of the tiers, %j, reads %s', (given, text) => expect(surplusText(given)).toBe(text))
