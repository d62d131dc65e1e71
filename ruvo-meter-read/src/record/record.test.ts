/*
 * Pins down the rules behind a reading record: meter status and submitting, access, insurance
 * dates, the spreading of server data over the form, card balances and unsent phone numbers. Two
 * small helpers build records with just enough in them, and each case adds the fields it is about.
 * Tenant flags go in as plain arguments, so no store has to be set up.
 */
import { expect, test } from 'vitest'
import { isCanDoTask, isAllDone } from './access'
import { balanceOf, balanceRows, balanceStatus } from './balance'
import { computeThreeMonthsAgo, insuranceNow } from './insurance'
import { isEnough, meterStatus } from './meterStatus'
import { unsentPhones } from './phones'
import { prepareCustomer } from './prepare'
import type { BalanceRow, Customer, MeterRecord } from './types'

const photo = [{ photoUrl: '/1.png' }]
/**
 * The last reading is 100, so in the cases below 90 runs backwards and 110 is a usage of 10.
 */
const meter = (more: object = {}) =>
  ({ taskRecordId: 1, editFlag: true, lastMeterNum: 100, ...more }) as MeterRecord
const customer = (more: object, ...recordList: MeterRecord[]) => ({ recordList, ...more }) as Customer

// A reading of 90 after 100 stays faulty when only the tenant's flags hold overrangeFlag; the
// meter's own flag clears it. A required photo is waived by read condition 02, since the tenant's
// list is "02,03".
test.each([
  [{}, {}, '未录入'],
  [{ thisMeterNum: 90 }, { overrangeFlag: true }, '录入有误'],
  [{ thisMeterNum: 90, overrangeFlag: true }, {}, ''],
  [{ thisMeterNum: 110 }, { photoMustFlag: true }, '照片未传'],
  [{ thisMeterNum: 110, photoList: photo }, { photoMustFlag: true }, ''],
  [
    { thisMeterNum: 110, thisReadCondition: [{ value: '02' }] },
    { photoMustFlag: true, excludePhotoMustReadConditions: '02,03' },
    '',
  ],
  [{ thisMeterNum: 110, meterModelFlag: 1, valveControlMode: '2', totalQuantity: 5 }, {}, '录入不全'],
])('a meter with %j under %j: %s', (given, flags, status) => {
  expect(meterStatus(meter(given), flags)).toBe(status)
})

// With meterreadSubmitWay 1 an unread meter may stay behind as long as another is complete. A
// faulty one still blocks, and so do meters that are all unread.
test.each([
  [['', '未录入'], true, false],
  [['未录入', '未录入'], false, false],
  [['', '录入有误'], false, false],
  [['', ''], true, true],
])('meters that are %j can be sent where single ones may lack a reading: %s, elsewhere: %s', (...given) => {
  const [statuses, mayLack, elsewhere] = given
  expect(isEnough(statuses, { meterreadSubmitWay: 1 })).toBe(mayLack)
  expect(isEnough(statuses, { meterreadSubmitWay: 0 })).toBe(elsewhere)
})

// The answers are 0 without any meters, 1 while one is open and 2 once none is.
test('a record can be worked on as long as one meter is open', () => {
  const open = meter({ recordState: 0 })
  const done = meter({ recordState: 1, editFlag: false })
  expect(isCanDoTask({})).toBe(0)
  expect(isCanDoTask(customer({}, done, open))).toBe(1)
  expect(isCanDoTask(customer({}, done))).toBe(2)
  expect([isAllDone(customer({}, done, open)), isAllDone(customer({}, done))]).toEqual([false, true])
})

// A day that the earlier month lacks becomes its last: 31 May goes back to 29 February in the leap
// year 2024. The result carries no leading zero in the month.
test.each([
  ['2024-05-31', '2024-2-29'],
  ['2023-01-15', '2022-10-15'],
  ['2023-03-31', '2022-12-31'],
])('three months before %s: %s', (date, before) => {
  expect(computeThreeMonthsAgo(date)).toBe(before)
})

// Months in Date count from 0, so these are 29 February and 1 March. Three months before the end
// date is 29 February, which counts up to its last minute.
test('an insurance counts until it can be renewed', () => {
  expect(insuranceNow(1, '2024-05-31', new Date(2024, 1, 29, 23, 59))).toBe('1')
  expect(insuranceNow(1, '2024-05-31', new Date(2024, 2, 1))).toBe('0')
  expect(insuranceNow(1, '')).toBe('0')
})

// The balance of 0 must survive as a value, while the second meter's empty `extend` gives ''.
// Signature type 1 without a picture becomes 'false', and a missing card quantity becomes 0.
test('what the server knows of a meter is spread over the form', () => {
  const known = meter({ userNo: '1', extend: '{"balance":0,"remark":"换过表"}', commentLevel: '2' })
  const other = meter({ userNo: '2', extend: '', meterModelFlag: 1, valveControlMode: '2' })
  const given = customer({ createTime: 'T', addressRemark: '后门', signatureType: 1 }, known, other)
  const [first, second] = prepareCustomer(given, { accountMaintenanceFlag: true }).recordList
  expect(given.isMultiUserNo).toBe(true)
  expect(first).toMatchObject({ accountBalance: 0, accountBalanceTime: 'T', addressRemark: '后门' })
  expect(first).toMatchObject({ changeRemark: '换过表', changeRemarkShow: true, signature: 'false' })
  expect(second).toMatchObject({ accountBalance: '', meterRemarkShow: false, insurance: '0', isMeterBox: '' })
  expect(second).toMatchObject({ cardResidualQuantity: 0, isMultiUserNo: true })
})

// The first row gives 500 - 120.5 = 379.50, and 380 on the meter leaves 0.50. More used than
// bought goes below zero: 100 - 120 = -20, so 5 on the meter is off by 25. Without a used quantity
// neither figure can be told.
test.each([
  [
    ['500', '120.5', '380'],
    ['379.50', '0.50'],
  ],
  [
    ['10.125', '0', ''],
    ['10.13', ''],
  ],
  [
    ['100', '120', '5'],
    ['-20.00', '25.00'],
  ],
  [
    ['100', '', '5'],
    ['', ''],
  ],
])(
  'a balance of %j: %j',
  ([totalBuygasQuantity, useQuantity, meterBalanceQuantity], [reality, imbalance]) => {
    expect(balanceOf({ totalBuygasQuantity, useQuantity, meterBalanceQuantity })).toEqual({
      realityBalanceQuantity: reality,
      imbalance,
    })
  },
)

test('balances are rows of own meters, each once; a half one holds the submit back', () => {
  const own = { meterNo: 'A', meterBigType: 2, totalBuygasQuantity: 0, useQuantity: '3' }
  // The repeated A collapses into one row and B falls out, as no meter has that number. A total of
  // 0 is shown as ''.
  const rows = balanceRows([own, { ...own }, { meterNo: 'B' }], [meter({ meterNo: 'A' })])
  expect(rows).toEqual([
    expect.objectContaining({ type: 2, taskRecordId: 1, totalBuygasQuantity: '', meterBalanceQuantity: '' }),
  ])
  const row = (useQuantity: string, meterBalanceQuantity: string) =>
    ({ useQuantity, meterBalanceQuantity }) as BalanceRow
  // One half row is enough for 1, even beside a complete one; an empty row doesn't spoil a 2.
  expect(balanceStatus([row('1', ''), row('1', '2')])).toBe(1)
  expect(balanceStatus([row('', ''), row('1', '2')])).toBe(2)
  expect(balanceStatus([row('', '')])).toBeUndefined()
})

// A typedPhones list decides even when empty. Only without it does the older flag count, and then
// the empty contactPhone is passed over.
test.each([
  [{ typedPhones: ['contactPhone'] }, ['contactPhone']],
  [{ typedPhones: [], isPhoneTyped: true }, []],
  // As drafts tell it that were left before an update.
  [{ isPhoneTyped: true }, ['mobile']],
  [{ isPhoneTyped: false }, []],
])('a draft with %j still has to send %j', (told, unsent) => {
  expect(unsentPhones(customer(told, meter({ mobile: '139', contactPhone: '' })))).toEqual(unsent)
})
