/*
 * Tests the rules that surround a record: who may change it, when its draft expires, how a draft
 * is laid over the server's data, what the address says about the customer, how tags settle and
 * what stops a submit. Most cases are tables whose rows give only what differs from a harmless
 * default, so a row shows which value tips the result.
 */
import { expect, test } from 'vitest'
import type { RecordItemModel } from '#shared'
import { accessLevel, isExpired } from './access'
import { findFault } from './completeness'
import { layDraft } from './draftMerge'
import { visitorOf } from './entry'
import { settleTags } from './tags'
import type { WorkingRecord } from './workingRecord'

/**
 * Defaults under which nothing bars the record; each row overrides only what it is about.
 */
const around = { tenantFlag: {}, isAbandoned: false, fromScatteredHistory: false, isExpired: false }
/**
 * With this flag a record that the server bars can be opened for change again.
 */
const repeatable = { submitnItervalFlag: { onOff: true, extra: { isSameStatus: 1 } } }

// The columns are the case, the record, what differs in its surroundings and the expected level: 0
// for nothing loaded, 1 where changes are allowed, 2 where they aren't.
test.each([
  ['nothing is loaded', {}, {}, 0],
  ['it was not sent yet', { scStatus: 0 }, {}, 1],
  ['it was sent and may still be changed', { scStatus: 1, editFlag: true }, {}, 1],
  ['it was sent for good', { scStatus: 1, editFlag: false }, {}, 2],
  ['the server bars it', { scStatus: 0, operationFlag: 0 }, {}, 2],
  ['it is barred, yet may be repeated', { scStatus: 0, operationFlag: 0 }, { tenantFlag: repeatable }, 1],
  ['its plan was given up', { scStatus: 0 }, { isAbandoned: true }, 2],
  ['its draft was too old', { scStatus: 0 }, { isExpired: true }, 2],
])('access when %s', (_when, record, more, level) => {
  // The id is added only to records that have content, because the first row needs one that is
  // truly empty.
  const given = Object.keys(record).length ? { taskRecordId: 1, ...record } : {}
  expect(accessLevel(given, { ...around, ...more })).toBe(level)
})

test('a draft expires by the hour, where the tenant wants that', () => {
  const flags = { dataTemporaryExpireConfig: { onOff: true, extra: '2' } }
  // At 2.1 hours this draft is just past the limit of 2 hours. The same draft stays valid where
  // the flag is absent.
  const old = { cacheTime: Date.now() - 2.1 * 3_600_000 }
  expect([isExpired(flags, old), isExpired({}, old), isExpired(flags, { cacheTime: Date.now() })]).toEqual([
    true,
    false,
    false,
  ])
})

/**
 * The title shows which side a template came from, and the answer is optional, so that a model can
 * stand for a fresh record or for a filled draft.
 */
const items = (name: string, answer?: string) =>
  ({
    value: answer ? { '11-0': { 11: answer } } : { '11-0': {} },
    templatesMap: { 11: { key: 11, title: name, dataSource: [] } },
    parentGroupList: [
      { key: 1, sortNo: 0, title: '', dataSourceObjs: [{ key: 11, title: name, dataSource: [] }] },
    ],
  }) as RecordItemModel

test('a draft brings its answers; access, templates and what was paid are the server’s', () => {
  // Both sides differ in each field they share, so the merged value tells which one won.
  const built: WorkingRecord = {
    taskRecordId: 1,
    operationFlag: 0,
    remark: '',
    problemList: items('今日'),
    stuffOrder: { payState: 2 } as any,
  }
  const draft: WorkingRecord = {
    operationFlag: 1,
    remark: '已换',
    problemList: items('昨日', '漏气'),
    proAndCollList: items('旧'),
    stuffOrder: { payState: 0 } as any,
  }
  const merged = layDraft(built, draft)
  expect(merged).toMatchObject({ operationFlag: 0, remark: '已换', stuffOrder: { payState: 2 } })
  // The built record has no such list, so the one in the draft is dropped instead of being brought
  // back.
  expect(merged.proAndCollList).toBeUndefined()
  // The answer comes from the draft, while the title checked next is that of today's template.
  expect(merged.problemList!.value['11-0']).toEqual({ 11: '漏气' })
  expect(merged.problemList!.parentGroupList[0].dataSourceObjs[0].title).toBe('今日')
})

/**
 * The parameters stand before the hash, outside the route.
 */
const ADDRESS = 'http://app/?userNo=1&productCode=P0203&relateId=9&relateIdType=2#/scTaskRecord'

test('the address names the customer only while no list has opened the record', () => {
  expect(visitorOf({}, ADDRESS)).toMatchObject({
    userNo: '1',
    otherData: { relateId: '9', relateIdType: '2' },
  })
  // The address is the same as above; the list of record ids alone makes the difference.
  expect(visitorOf({ taskRecordIdList: [5] }, ADDRESS)).toBeUndefined()
})

// After the record come the tags the server knows, the ones expected to be ticked and what is left
// in offlineTagIds. An empty text there still means that all were removed offline, while undefined
// means nothing is left to settle.
test.each([
  ['chosen offline', { offlineTagIds: '2', offlineTags: '养狗' }, '1', ['2'], '2'],
  ['all taken away offline', { offlineTagIds: '', offlineTags: '' }, '1', [], ''],
  ['known to the server by now', { offlineTagIds: '1', offlineTags: '独居' }, '1', ['1'], undefined],
])('tags %s', (_what, record: WorkingRecord, tagIds, ticked, left) => {
  expect(settleTags(record, { tagIds }, false)).toEqual(ticked)
  // settleTags changes the record it is given, so the record is checked after the call.
  expect(record.offlineTagIds).toBe(left)
})

const strict = { meterBalanceNotNull: true, showMeterBalanceQuantity: true }
const metered = { meterList: [{} as any] }

// The columns are the flags, the record, its state, whether the form is valid and the expected
// message; an empty message lets the submit pass. The third and second rows differ only in the
// state, 5 instead of 1.
test.each([
  ['half-entered balances', strict, { safeMeterBalanceQuantityStatus: 1 }, 1, true, '请检查表余量信息'],
  ['balances are missing', strict, metered, 1, true, '请检查表余量信息'],
  ['nobody was at home', strict, metered, 5, true, ''],
  ['nothing to balance', strict, { ...metered, safeMeterBalanceQuantityStatus: 3 }, 1, true, ''],
  ['a field is missing', {}, {}, 1, false, '请检查必填信息'],
  [
    'materials are not paid',
    { safecheckMaterialFlowFlag: { onOff: true, extra: { payFlag: true } } },
    { stuffOrder: { payState: 1 } as any },
    1,
    true,
    '请先支付材料订单',
  ],
])('before a submit: %s', (_what, flags, record: WorkingRecord, state, isValid, fault) => {
  expect(findFault(flags, record, state, isValid)).toBe(fault)
})
