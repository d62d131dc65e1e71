/*
 * Follows a repeatable group of questions from the server's records through the form and back to
 * records. `open` builds the model with `buildForm`, and the tests then edit answers, add or
 * remove copies, and compare what `collectedRecords` hands back. Edits that should hide or show
 * other questions must go through `change`.
 */
import {
  addRepetition,
  controllingAnswers,
  followAnswers,
  joinKey,
  removeRepetition,
  type CollectionGroup,
  type CollectionItem,
  type CollectionRecord,
} from '#shared'
import { expect, test } from 'vitest'
import { asEarlier, buildForm, clearAnswers, hasProblem } from './form'
import { collectedRecords } from './records'

/**
 * The answer 'none' takes brand away and 'old' takes state away; 'x' or 'gas' takes nothing.
 * Emptying the answer takes both.
 */
const device: CollectionItem = {
  collectionId: 'kind',
  collectionName: '类型',
  editType: 1,
  hiddenRelatedCollectIds: { none: 'brand', old: 'state' },
}
const brand: CollectionItem = {
  collectionId: 'brand',
  collectionName: '品牌',
  editType: 1,
  defaultVal: 'A',
  required: true,
}
const state: CollectionItem = { collectionId: 'state', collectionName: '状态', editType: 0, photoFlag: true }
const fixed: CollectionItem = {
  collectionId: 'fixed',
  collectionName: '户名',
  editType: 1,
  readOnly: true,
  defaultVal: '沈',
}
const group: CollectionGroup = {
  collectionId: 'devices',
  collectionName: '器具',
  multiFlag: true,
  childNodeList: [device, brand, state, fixed],
}

const record = (
  collectionId: string,
  sortNo: string,
  collectionValue: string,
  more = {},
): CollectionRecord => ({
  collectionId,
  sortNo,
  collectionValue,
  collectionRecordId: `${collectionId}${sortNo}`,
  ...more,
})

const open = (records: CollectionRecord[]) => {
  const model = buildForm([group], records, { requiredIds: [], origin: [] })
  const change = (act: () => void) => {
    // `followAnswers` compares the controlling answers of both moments, so these must be read
    // before `act` alters the model.
    const before = controllingAnswers(model)
    act()
    followAnswers(model, controllingAnswers(model), before)
  }
  // `section` is a place in the list, not a `sortNo`: in the first test, section 1 has number 2.
  const answer = (section: number, { collectionId }: CollectionItem) =>
    model.value[joinKey(collectionId, model.parentGroupList[section].sortNo)]
  // `join` writes undefined as an empty text, so a removal, which carries no `editFlag`, shows a
  // gap there.
  const handedBack = () =>
    collectedRecords(model, { earlier: records }).map(
      ({ collectionId, sortNo, collectionValue, collectionRecordId, editFlag, oldCollectionValue }) =>
        [collectionId, sortNo, collectionValue, collectionRecordId, editFlag, oldCollectionValue].join(),
    )
  return { model, change, answer, handedBack }
}

test('each copy of a group keeps its own answers, ids and questions taken away', () => {
  const { model, change, answer, handedBack } = open(
    asEarlier([record('kind', '0', 'none'), record('kind', '2', 'x'), record('state', '2', '异常')]),
  )
  expect(model.parentGroupList.map(({ title }) => title)).toEqual(['器具', '器具 新增2'])
  expect([answer(0, brand).hidden, !!answer(1, brand).hidden]).toEqual([true, false])
  expect(hasProblem(model, model.parentGroupList[0])).toBe(false)
  // A loaded copy starts without defaults, so its brand is missing.
  expect(hasProblem(model, model.parentGroupList[1])).toBe(true)

  change(() => (answer(0, device).kind = 'gas'))
  expect(answer(0, brand)).toMatchObject({ hidden: false, brand: 'A' })
  expect(addRepetition(model, model.parentGroupList[0])?.title).toBe('器具 新增3')
  // The new copy gets the number after the highest, 3; the unused 1 isn't filled.
  expect(model.parentGroupList.map(({ sortNo }) => sortNo)).toEqual([0, 2, 3])
  // Unanswered questions are left out, such as state in copy 0. Only kind in copy 0 counts as
  // edited, since 'gas' differs from the server's 'none'. Copy 3 was never on the server, so its
  // ids are empty.
  expect(handedBack()).toEqual([
    'kind,0,gas,kind0,true,none',
    'brand,0,A,,false,',
    'fixed,0,沈,,false,',
    'kind,2,x,kind2,false,x',
    'state,2,异常,state2,false,异常',
    'brand,3,A,,false,',
    'fixed,3,沈,,false,',
  ])
})

test('an emptied answer takes away what any answer would; clearing leaves what is read-only', () => {
  const { model, change, answer } = open([record('kind', '0', 'x'), record('state', '0', '异常')])
  change(() => clearAnswers(model))
  // `clearAnswers` skips fields without `modifyEdit`, which is why the read-only name survives.
  expect([brand, state, fixed].map((item) => !!answer(0, item).hidden)).toEqual([true, true, false])
  expect(answer(0, fixed).fixed).toBe('沈')
  change(() => (answer(0, device).kind = 'old'))
  expect([brand, state].map((item) => !!answer(0, item).hidden)).toEqual([false, true])
})

test('an answer taken back reaches the server, also after another look at the form', () => {
  const { answer, model, handedBack } = open(
    asEarlier([record('brand', '0', 'B'), record('state', '0', '异常'), record('kind', '1', 'x')]),
  )
  answer(0, brand).brand = ''
  // The title remains, but the empty value counts as no answer.
  answer(0, state).state = { title: '正常', value: '' }
  removeRepetition(model, model.parentGroupList[1])
  // Removals follow the given answers, in the order of the earlier records, each with its old id
  // and old value.
  const gone = ['brand,0,,brand0,,B', 'state,0,,state0,,异常', 'kind,1,,kind1,,x']
  expect(handedBack()).toEqual(['fixed,0,沈,,false,', ...gone])

  // Only id, number and old value are read back; the empty `collectionValue` beside an old value
  // makes each record a removal.
  const again = open(
    gone
      .map((text) => text.split(','))
      .map(([id, sortNo, , , , old]) => record(id, sortNo, '', { oldCollectionValue: old })),
  )
  expect(again.model.parentGroupList).toHaveLength(1)
  // The default 'A' stays away, because `buildForm` puts an empty answer where one was taken back.
  expect(again.answer(0, brand).brand).toBeFalsy()
  expect(again.handedBack()).toEqual(['fixed,0,沈,,false,', ...gone])
})
