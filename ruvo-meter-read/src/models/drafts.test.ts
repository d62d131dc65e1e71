/*
 * Pins down which differences between two customer records count as something the reader entered.
 * Each case changes one basic customer and asks sameDraft, with the rules of TaskRecordCacheModel,
 * whether both are still the same draft. True means the change alone is no entry; false means it
 * must be kept.
 */
import { sameDraft } from '#framework'
import { expect, test } from 'vitest'
import { TaskRecordCacheModel } from '.'

const option = { value: '01', label: '正常' }
/**
 * The condition is a list of options, so the cases can change an option's extras apart from its
 * value.
 */
const meter = { taskRecordId: 1, thisReadCondition: [option], lastMeterNum: 12 }
const balances = (useQuantity: string) => ({
  safeMeterBalanceQuantityInfoList: [{ meterNo: '7', useQuantity, meterBalanceQuantity: '' }],
})
/**
 * The second argument changes the only meter, the first the customer around it. As own is spread
 * last, a recordList in it would replace the meter altogether.
 */
const customer = (own = {}, ofMeter = {}) => ({ userNo: '1', recordList: [{ ...meter, ...ofMeter }], ...own })

test.each([
  ['prices and arrears that arrive later', customer({ feesTotal: 3 }, { priceDesc: '一阶' }), true],
  ['a renewed list of options', customer({}, { thisReadCondition: [{ ...option, canAdjust: true }] }), true],
  ['a period of one cycle, as by default', customer({}, { spanMutiCyc: 0 }), true],
  ['corrections that the server has', customer({ isUpdateInfo: false }, { isUpdateInfo: false }), true],
  ['balances that were only looked at', customer(balances('')), true],
  ['a balance', customer(balances('5')), false],
  ['tags that were all taken off', customer({ offlineTagIds: '' }), false],
  ['a reading', customer({}, { thisMeterNum: '15' }), false],
  ['another condition', customer({}, { thisReadCondition: [{ value: '02' }] }), false],
  ['several cycles', customer({}, { spanMutiCyc: 1 }), false],
  ['a meter corrected twice', customer({}, { isUpdateInfo: true, meterSysData: { meterNo: '2' } }), false],
])('entered or not: %s', (_, changed, isSame) => {
  expect(sameDraft(TaskRecordCacheModel, customer(), changed)).toBe(isSame)
})

test.each([
  ['corrected again before it was sent', { isUpdateInfo: true }],
  ['typed and nothing else', {}],
])('a phone number that was %s is kept', (_, own) => {
  // Both sides carry the same flags, so the number is the sole difference.
  const called = (mobile: string) => customer(own, { mobile })
  expect(sameDraft(TaskRecordCacheModel, called('138'), called('139'))).toBe(false)
})
