/*
 * Checks the record's rules from stored rows to the form's messages. Small templates and rows are
 * built by helpers, turned into models by the builders, and then read back as the rows that would
 * be collected. The cases cover answer patterns, repetitions, items hidden by answers, questions
 * shared by a danger and a device, and what each final state demands. The models are changed in
 * place, so each test builds its own.
 */
import { expect, test } from 'vitest'
import { addRepetition, controllingAnswers, followAnswers } from '#shared'
import type { ItemAround } from '../forms/itemNode'
import { getTaskRecordTemObj } from '../forms/recordForm'
import { collectionDataSource, problemDataSource } from './answered'
import { resetDeviceCollectionRecordList, resetProblemList } from './buildItems'
import { resetProAndCollList } from './combinedItems'
import type { CollectionRecord, ObjectGroup, ProblemRecord } from './itemTypes'
import { allBut, chosen, typed } from './patterns'
import { applyStateRules } from './stateRules'
import type { WorkingRecord } from './workingRecord'

// Answers joined by "|" are matched by whole ids: "3|1" contains 1, but "11" does not. The last
// row shows that an empty answer does not count as something other than 10.
test.each([
  [chosen(['1']), '11', false],
  [chosen(['1']), '3|1', true],
  [typed(['1', '2']), '1|2', false],
  [typed(['1', '2']), '12', true],
  [allBut(['10']), '11', true],
  [allBut(['10']), '10', false],
  [allBut(['10']), '', false],
])('the pattern %s with the answer "%s": %s', (pattern, answer, matches) => {
  expect(new RegExp(pattern).test(answer)).toBe(matches)
})

/**
 * A neutral setting without photo counts or levels; only the tenant's flags vary between tests.
 */
const around = (tenantFlag = {}): ItemAround => ({
  tenantFlag,
  changeWayList: [],
  hiddenDangerLevelList: [],
  photoCountsObj: {},
  hasSecurityCheck: false,
  record: { scStatus: 0 },
})

const options = (...ids: string[]) => ids.map((subId) => ({ subId, subName: `选项${subId}` }))
const danger = (objectId: string, more = {}) => ({
  objectId,
  objectName: `问题${objectId}`,
  editType: 1,
  ...more,
})
const stove = (...items: ReturnType<typeof danger>[]): ObjectGroup => ({
  objectId: '1',
  objectName: '灶具',
  multiFlag: true,
  childNodeList: items,
})
/**
 * The problem id is made from both numbers, so item 11 in repetition 0 gets "P110" and stays
 * distinct from repetition 2.
 */
const found = (objectId: string, sortNo: number, objectValue: string) =>
  ({ objectId, sortNo, objectValue, problemId: `P${objectId}${sortNo}` }) as ProblemRecord

test('each repetition keeps its own answers; a group of two gas types stands there once', () => {
  const templates = { 1: [stove(danger('11'), danger('12'))], 2: [stove(danger('11'), danger('12'))] }
  // Repetition 1 has no stored answer and is not invented: only 0 and 2 are built. Both gas types
  // bring the same group, which must not double the titles.
  const model = resetProblemList(templates, [1, 2], [found('11', 0, '漏'), found('11', 2, '锈')], around())
  expect(model.parentGroupList.map(({ title }) => title)).toEqual(['灶具', '灶具 新增2'])
  expect(problemDataSource({ problemList: model }).map(({ key }) => key)).toEqual(['11-0', '11-2'])
  // The new number follows the highest one, 2, instead of filling the gap at 1.
  expect(addRepetition(model, model.parentGroupList[0])?.title).toBe('灶具 新增3')
})

const device = (collectionId: string, more = {}) => ({
  collectionId,
  parentId: '2',
  collectionName: `采集${collectionId}`,
  editType: 1,
  ...more,
})
/**
 * Item 21 controls the others: the answer 无 hides 22 and 旧 hides 23.
 */
const DEVICES = {
  0: [
    {
      collectionId: '2',
      collectionName: '灶具',
      multiFlag: true,
      childNodeList: [
        device('21', { hiddenRelatedCollectIds: { 无: '22', 旧: '23' } }),
        device('22'),
        device('23'),
      ],
    },
  ],
}
const written = (collectionId: string, sortNo: number, collectionValue: string) =>
  ({ collectionId, sortNo, collectionValue }) as CollectionRecord

test('an answer hides others in its own repetition alone, and what was not asked is not cleared', () => {
  const rows = [written('21', 0, '无'), written('22', 1, '方正')]
  // Item 99 is in no template, so its stored value has to drop out of the original; otherwise it
  // would look like an answer that was cleared.
  const original = { '21-0': '无', '22-1': '方正', '99-0': '停用的项' }
  const model = resetDeviceCollectionRecordList(DEVICES, {}, rows, original, around())
  expect(model.original).toEqual({ '21-0': '无', '22-1': '方正' })
  // In repetition 1 item 21 is unanswered and hides nothing; its flag may be absent there, hence
  // the conversion to a boolean.
  expect([model.value['22-0'].hidden, !!model.value['22-1'].hidden]).toEqual([true, false])

  // The answers must be taken before the change below, since following them needs both the old and
  // the new state.
  const before = controllingAnswers(model)
  model.value['21-0']['21'] = '旧'
  // Going from 无 to 旧 shows 22 again and hides 23, in repetition 0 only; 23-1 stays visible.
  followAnswers(model, controllingAnswers(model), before)
  expect(['21-0', '22-0', '23-0', '23-1'].map((key) => !!model.value[key].hidden)).toEqual([
    false,
    false,
    true,
    false,
  ])
  expect(collectionDataSource({ deviceCollectionRecordList: model }).map(({ key }) => key)).toContain('22-1')
})

// Both templates use id 11, so the danger answers "1|3" and the device answer "7" meet in one
// field as three choices, and are separated again into one row for each side.
test('one question for a danger and a device holds the answers of both', () => {
  const problemTemplates = { 0: [stove(danger('11', { editType: 4, subList: options('1', '3') }))] }
  const items = [device('11', { editType: 4, subList: options('7') })]
  const collectionTemplates = { 0: [{ collectionId: '1', collectionName: '灶具', childNodeList: items }] }
  const given = { problemTemplates, collectionTemplates, gasTypes: [1], original: {} }
  const answers = { problems: [found('11', 0, '1|3')], collections: [written('11', 0, '7')] }
  const proAndCollList = resetProAndCollList({ ...given, ...answers }, around())
  expect(proAndCollList.value['11-0']['11'].map(({ value }: { value: string }) => value)).toEqual([
    '1',
    '3',
    '7',
  ])
  const record = { proAndCollList }
  expect([problemDataSource(record).length, collectionDataSource(record).length]).toEqual([1, 1])
})

/**
 * Returns, in this order: problem list hidden, its message, signature hidden, signature required,
 * message of the state field.
 */
const faultsOf = (state: string, problems: ProblemRecord[], tenantFlag = {}) => {
  const form = getTaskRecordTemObj(tenantFlag)
  const problemList = resetProblemList({ 0: [stove(danger('11'))] }, [1], problems, around(tenantFlag))
  const record: WorkingRecord = { safecheckState: state, problemList }
  // The rules write into the form, so its fields are read only afterwards.
  applyStateRules({ form, record, tenantFlag, isEditable: true })
  const { problemList: list, signature, safecheckState } = form
  // Runs the checks with empty arguments and keeps the first message that is not empty; a field
  // without checks gives "".
  const check = (field = list) => (field?.checkFuncList ?? []).map((run) => run?.('', '')).find(Boolean) ?? ''
  return [!!list!.addHidden, check(), !!signature.addHidden, !!signature.required, check(safecheckState)]
}
/**
 * Lists states 1 and 5, yet state 5 below expects the signature hidden and not required.
 */
const signs = { userSignatureConfig: { onOff: true, value: '1,5' } }

// State 2 needs a problem that is still open: an empty list and one already put right give
// different messages. State 3 accepts the latter, and in state 4 an open problem is reported at
// the state field.
test.each([
  ['1', [], signs, [false, '', false, true, '']],
  ['2', [], {}, [false, '请录入问题项', false, false, '']],
  ['2', [{ ...found('11', 0, '漏'), finishState: 2 }], {}, [false, '请录入未处理的问题项', false, false, '']],
  ['3', [{ ...found('11', 0, '漏'), finishState: 2 }], {}, [false, '', false, false, '']],
  ['4', [found('11', 0, '漏')], {}, [true, '', false, false, '存在问题项，请选择正确的执行状态']],
  ['5', [], signs, [true, '', true, false, '']],
])('a household left in state %s with %j', (state, problems, flags, faults) => {
  expect(faultsOf(state, problems, flags)).toEqual(faults)
})
