/*
 * Checks the entries built for a customer's readings, and the correction sent for a single meter.
 * `meter` builds a plain record and `sent` runs it through the real form templates, so the
 * expectations cover those templates as well as the entry builder. The bank cases fill the form
 * first, since they depend on what filling leaves on the record.
 */
import { expect, test } from 'vitest'
import { fill } from '../../forms/readingForm'
import { getTaskRecordTemplatesDetailObjs } from '../../forms/sections'
import type { Customer, MeterRecord } from '../../record/types'
import { readingEntries } from './entries'
import { correctedMeter } from './sideRecords'

/**
 * Without a `dictFlag` this condition lets no adjustment out; `estimated` has one and does.
 */
const normal = { id: '01', name: '正常', label: '正常', value: '01' }
const estimated = { id: '02', name: '估抄', label: '估抄', value: '02', dictFlag: '1' }

/**
 * `more` is spread last, so a test can replace any of these values.
 */
const meter = (more: object = {}) =>
  ({
    taskRecordId: 1,
    editFlag: true,
    thisMeterNum: 110,
    usedQuantity: 10,
    regulatedQuantity: 5,
    thisReadCondition: [normal],
    time: 'v1',
    ...more,
  }) as MeterRecord

const sent = (tenantFlag: object, ...recordList: MeterRecord[]) =>
  readingEntries({
    tenantFlag,
    taskRecord: { userType: '1', costTime: 9, recordList } as Customer,
    readConditionList: [normal, estimated],
  })

const photo = { photoUrl: '/s.png' }

// The photo goes in as an object and comes out as its URL, and an empty object comes out as no
// signature. A refusal is the string 'false', not the boolean.
test.each([
  ['by the customer', { signature: photo }, { signatureType: 0, signature: '/s.png', refuseSignFlag: false }],
  ['for him', { signature: photo, signature__replace: true }, { signatureType: 2, signature: '/s.png' }],
  ['refused', { signature: 'false' }, { signatureType: 1, signature: '', refuseSignFlag: true }],
  ['by nobody', { signature: {} }, { signatureType: undefined, signature: '' }],
])('signed %s: every meter says so', (_who, signed, expected) => {
  // Only the first meter carries the signature and the evaluation; the second has to get both from
  // it.
  const evaluated = meter({ ...signed, signature__evaluate: '2' })
  const entries = sent({}, evaluated, meter({ taskRecordId: 2 }))
  for (const entry of entries) expect(entry).toMatchObject({ ...expected, commentLevel: '2' })
})

test('an adjustment goes out only where the condition allows one', () => {
  // Both meters hold an adjustment of 5, so the 0 comes from the condition alone.
  const [first, second] = sent({}, meter(), meter({ thisReadCondition: [estimated] }))
  expect([first.regulatedQuantity, second.regulatedQuantity]).toEqual([0, 5])
})

test('a meter that may lack its reading is passed over', () => {
  const recordList = [meter(), meter({ thisMeterNum: '' })]
  expect(sent({ meterreadSubmitWay: 1 }, ...recordList).map(({ ignoreFlag }) => ignoreFlag)).toEqual([
    false,
    true,
  ])
  expect(sent({}, ...recordList)[1].ignoreFlag).toBe(false)
})

test('a card meter sends what stands on it', () => {
  const card = { meterModelFlag: 1, totalQuantity: 60, residualQuantity: 40, magcardBalance: 7 }
  const [volume] = sent({}, meter({ ...card, valveControlMode: '2', cardResidualQuantity: 1 }))
  expect(volume).toMatchObject({ totalQuantity: 60, residualQuantity: 40, cardResidualQuantity: 1 })
  const [money] = sent({}, meter({ ...card, valveControlMode: '1', totalAmount: 9 }))
  expect(money).toMatchObject({ totalQuantity: 60, totalAmount: 9, magcardBalance: 7 })
  // The balance of 7 stands on this meter too: it is the mode that keeps it out.
  expect(volume).not.toHaveProperty('magcardBalance')
})

const banks = [
  { value: '1', label: '栖川银行' },
  { value: '2', label: '临江农商行' },
]
const tenantFlag = { accountMaintenanceFlag: true, showNotEnteredReasonFlag: true }

// A stored bank survives even when the list lacks it, as '77' does; an empty one becomes the first
// of the list, '1'.
test.each([
  ['known', banks, '2', '2'],
  ['no longer in the list', banks, '77', '77'],
  ['stored while the list is missing', [], '2', '2'],
  ['never stored', banks, '', '1'],
])("a customer's bank that is %s", (_what, bankList, openingBank, bank) => {
  const record = meter({ openingBank, bankAcct: '6222', notEnteredReason: '9' })
  const taskRecord = { userType: '1', recordList: [record] } as Customer
  const given = { tenantFlag, taskRecord, record, bankList, readConditionList: [normal] }
  // `fill` gets the same `record` object that `given.taskRecord` holds, so what it sets there is
  // what the entries are built from.
  for (const { templetDetailList } of getTaskRecordTemplatesDetailObjs(given)) fill(templetDetailList, record)
  const [entry] = readingEntries(given)
  expect(entry).toMatchObject({ openingBank: bank, bankAcct: '6222', notEnteredReason: '9' })
})

test('a corrected meter sends what was loaded or typed, and wipes nothing else', () => {
  // The empty list counts as never chosen and is dropped, while the empty string was typed and
  // must go out to clear the value.
  const typed = { meterId: 'M1', meterNo: 'A', gasDirection: [], guardCard: '' }
  expect(correctedMeter(meter({ meterSysData: typed }))).toEqual({
    taskRecordId: 1,
    meterId: 'M1',
    meterNo: 'A',
    guardCard: '',
  })
})
