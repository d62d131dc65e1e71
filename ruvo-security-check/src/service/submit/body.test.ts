/*
 * Checks the body of a submit against small hand-made records. The builders make fields, items and
 * models with just enough in them. The constants hold one set of dangers and one of devices, and
 * each test varies the state, the tenant's flags or the lists. The expected rows show which
 * answers are sent and which are dropped.
 */
import { TemplateFieldType, type TemplateField } from '#ui'
import { expect, test } from 'vitest'
import type { ItemEntry, RecordItemModel } from '#shared'
import type { WorkingRecord } from '../../record/workingRecord'
import { recordBody } from './body'

const field = (enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  enName,
  name: enName,
  type: TemplateFieldType.textField,
  ...more,
})
const item = (key: string, more: Partial<ItemEntry> = {}): ItemEntry => ({
  key,
  title: key,
  dataSource: [field(key, { type: TemplateFieldType.numberField }), field('remark')],
  ...more,
})
/**
 * Keys of `value` and `original` join an id and a repetition, so '11-1' is the second answer to
 * item 11.
 */
const model = (items: ItemEntry[], value: object, original?: Record<string, string>) =>
  ({
    value,
    templatesMap: Object.fromEntries(items.map((entry) => [entry.key, entry])),
    parentGroupList: [],
    original,
  }) as RecordItemModel

/**
 * Item 11 is answered twice, the second time with 0, which must count as an answer. Item 12 is
 * blank, so state 2 sends two rows.
 */
const DANGERS = model([item('11'), item('12')], {
  '11-0': { '11': '老化', remark: '客厅', problemId: 'P1' },
  '11-1': { '11': 0 },
  '12-0': { '12': '' },
})
/**
 * Item 22 wraps two fields, and each answered field becomes a row under its own id: 221 is sent,
 * the blank 222 is not. Item 23 has an old value but no answer, and goes out with an empty one.
 */
const DEVICES = model(
  [
    item('21'),
    item('22', {
      isWrap: true,
      dataSource: [field('221'), field('222')],
      collectionRecordIdObjs: { '221-1': 'C2' },
    }),
  ],
  { '21-0': { '21': '嵌入式', collectionRecordId: 'C1' }, '22-1': { '221': '已装', '222': '' } },
  { '21-0': '台式', '221-1': '未装', '23-0': '旧表' },
)

const record = (more: WorkingRecord = {}): WorkingRecord => ({
  taskRecordId: 7,
  time: 'v1',
  safecheckState: '2',
  problemList: DANGERS,
  deviceCollectionRecordList: DEVICES,
  signature: { photoUrl: '/sign.png' } as any,
  signature__rate: [{ key: '1', text: '态度', rate: 5 }],
  ...more,
})

test('dangers and devices go out as flat lists with the ids of their own rows; a second try sends the same', () => {
  const given = record()
  const body = recordBody({}, given)
  expect(body.problemList).toMatchObject([
    { objectId: '11', sortNo: 0, objectValue: '老化', problemId: 'P1', remark: '客厅' },
    { objectId: '11', sortNo: 1, objectValue: 0, problemId: '' },
  ])
  expect(body.deviceCollectionRecordList).toMatchObject([
    { collectionId: '21', collectionValue: '嵌入式', collectionRecordId: 'C1', oldCollectionValue: '台式' },
    {
      collectionId: '221',
      sortNo: 1,
      collectionValue: '已装',
      collectionRecordId: 'C2',
      oldCollectionValue: '未装',
    },
    { collectionId: '23', sortNo: 0, collectionValue: '', oldCollectionValue: '旧表' },
  ])
  expect(body).toMatchObject({
    signature: '/sign.png',
    signatureType: 0,
    safeSatisfactionDetailReqs: [{ detailId: '1', detailLevel: 5 }],
  })
  // The same record object goes in twice, so a first call that changed it would show here.
  expect(recordBody({}, given)).toEqual(body)
})

/**
 * The entry under 5 turns devices on for that state alone.
 */
const kept = { collectableWhenVisitNotMeetOrReject: { onOff: true, extra: { 5: { show: true } } } }

// Three dangers after a safety check include the blank item 12, which state 2 leaves out.
test.each([
  ['4 has no dangers', '4', {}, {}, 0, 3, true],
  ['4 after a safety check has all items', '4', {}, { securityCheckDone: true }, 3, 3, true],
  ['5 has nothing', '5', {}, {}, 0, 0, false],
  ['5 has devices where the tenant wants them', '5', kept, {}, 0, 3, false],
])('state %s', (_what, safecheckState, flags, more, dangers, devices, isSigned) => {
  const body = recordBody(flags, record({ safecheckState, ...more }))
  expect(body.problemList).toHaveLength(dangers)
  expect(body.deviceCollectionRecordList).toHaveLength(devices)
  // Looks for the key itself, since a signature set to undefined would still be there.
  expect('signature' in body).toBe(isSigned)
})

test('an answer that is both a danger and a device is sent as each of them', () => {
  const options = [
    { label: '老化', value: 'a', _subType: 1 },
    { label: '软管', value: 'b', _subType: 2 },
  ]
  const choice = field('31', { type: TemplateFieldType.checkboxField, dataSourceList: options })
  const both = item('31', { _templateType: 3, dataSource: [choice] })
  const proAndCollList = model([both], { '31-0': { '31': ['a', 'b'] } })
  // Both plain lists are emptied, so the rows can come from the combined list alone.
  const given = record({ proAndCollList, problemList: undefined, deviceCollectionRecordList: undefined })
  const body = recordBody({ safeObjectAndCollectionFlag: true }, given)
  expect(body.problemList).toMatchObject([{ objectId: '31', objectValue: 'a' }])
  expect(body.deviceCollectionRecordList).toMatchObject([{ collectionId: '31', collectionValue: 'b' }])
})
