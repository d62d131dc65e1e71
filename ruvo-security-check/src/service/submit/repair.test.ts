/*
 * Checks what a rectification or a supervisor's visit sends, and how the rules of its form react
 * to the chosen state. `household` builds the form's fields and a repair filled through them, with
 * its list of dangers. The tests then change that repair, and either read the body or the rows
 * made from it, or apply the rules to the fields and look at what has become of them.
 */
import { formatTime } from '#framework'
import { Utils } from '#ui'
import { expect, test } from 'vitest'
import { getRepairTemplatesObjs } from '../../forms/repairForm'
import type { RepairGroup, RepairProblem } from '../../record/followUpTypes'
import { getRepairProblemListData, repairRows } from '../../record/repairModel'
import { applyInspectRules, applyRepairRules } from '../../record/repairRules'
import type { WorkingRepair } from '../../record/workingRepair'
import { repairBody } from './repair'

/**
 * Each hose has the same `objectId`, so only `problemId` tells two of them apart. It starts with
 * `finishState` 1, not yet put right; 2 means done.
 */
const hose = (problemId: string, more: Partial<RepairProblem> = {}): RepairProblem => ({
  objectId: '1101',
  parentId: '11',
  problemId,
  objectSubVal: '老化开裂',
  descString: '灶具连接管',
  editType: 2,
  finishState: 1,
  ...more,
})
/**
 * Both dangers hang under one group; in the problem list the second is found under the key
 * '1101-1'.
 */
const stoves: RepairGroup[] = [
  { objectId: '11', objectName: '灶具', childNodeList: [hose('P1'), hose('P2')] },
]

/**
 * The fields and the repair belong together: rules that are applied to these fields read the
 * values of this repair.
 */
function household(values: object, isInspect = false, groups = stoves) {
  const resultList = [{ label: '全部整改', value: '1' }]
  const statusList = ['1', '2'].map((value) => ({ label: value, value }))
  // The first group of templates is left out, just as `repairBody` does, so both work with the
  // same fields.
  const fields = getRepairTemplatesObjs({ isInspect, rectificationEnum: { resultList, statusList } })
    .slice(1)
    .flatMap(({ templetDetailList }) => templetDetailList)
  const repair = { taskRecordId: 7, processId: 8, ...values } as WorkingRepair
  Utils.resetTemplatesData(fields, repair)
  Utils.setTemplatesDefaultData(fields, repair)
  const around = { tenantFlag: {}, changeWayList: [], problemTemplates: [], isInspect }
  repair.problemList = getRepairProblemListData(groups, around)
  return { fields, repair }
}

// Only the second danger is marked as done, as an option with the value 2. The body must carry the
// plain number, and the first danger must keep its 1.
test('two stoves with the same danger are put right one by one', () => {
  const { repair } = household({ processState: '1' })
  repair.problemList!.value['1101-1'].finishState = { value: 2 }
  const { problemList } = repairBody({ tenantFlag: {}, repair })
  expect(problemList).toMatchObject([
    { objectId: '1101', problemId: 'P1', finishState: 1 },
    { objectId: '1101', problemId: 'P2', finishState: 2 },
  ])
})

// A next date survives only in state '2'; in state '1' it is sent empty although one was typed.
// Likewise the result '1' of a supervisor's visit is emptied when `inspectStatus` is '2'. Only the
// fields named in the last column are compared.
test.each([
  ['all is put right', { processState: '1', nextRectDate: '2030-01-02' }, false, { nextRectDate: '' }],
  ['it goes on', { processState: '2', nextRectDate: '2030-01-02' }, false, { nextRectDate: '2030-01-02' }],
  ['the customer refuses to sign', { signature: 'false' }, false, { signatureType: 1 }],
  [
    'nobody could look',
    { inspectStatus: '2', problemRectificationProcessResult: '1' },
    true,
    { problemRectificationProcessResult: '' },
  ],
])('what is sent when %s', (_when, values, isInspect, sent) => {
  const { repair } = household(values, isInspect)
  expect(repairBody({ tenantFlag: {}, repair, isInspect })).toMatchObject(sent)
})

// Two ways are on offer through '1,2'. Without a choice an empty text must go out, not the first
// way offered.
test.each([
  ['nobody has chosen a way', {}, ''],
  ['a way was chosen', { changedWay2: '2' }, '2'],
])('%s to put a danger right: that is what is sent', (_what, chosen, changedWay2) => {
  const ways = ['1', '2'].map((dictId) => ({ dictId, dictName: dictId }))
  const group = { ...stoves[0], childNodeList: [hose('P1', { changedWay: '1,2', ...chosen } as object)] }
  const around = { tenantFlag: {}, changeWayList: ways, problemTemplates: [] }
  expect(repairRows(getRepairProblemListData([group], around))).toMatchObject([{ changedWay2 }])
})

const today = formatTime()

// Only state '2' asks for a date: there one that has passed moves up to today, while a later one
// stays. The other states leave even a past date alone.
test.each([
  // state, date on screen, switches, next date, asked for
  ['1', '2020-01-01', {}, '2020-01-01', 0],
  ['2', '2020-01-01', {}, today, 1],
  ['2', '2040-01-01', {}, '2040-01-01', 1],
  ['3', '2040-01-01', { nextCorrectTimeFlag: true, nextCorrectTime: 0 }, '2040-01-01', 0],
])('in state %s the next date %s becomes another', (processState, date, tenantFlag, next, required) => {
  const { fields, repair } = household({ processState, nextRectDate: date })
  expect(applyRepairRules({ fields, record: () => repair, tenantFlag, loadedDate: date })).toBe(next)
  // The field is hidden exactly when it is not required, hence `1 - required`.
  expect(fields.find(({ enName }) => enName === 'nextRectDate')).toMatchObject({
    required,
    addHidden: 1 - required,
  })
})

// The rules are applied once, and the same check is called before and after the dangers are done:
// it must read the repair at the time of the call, not keep what it saw at first.
test('a household is done only when each danger is', () => {
  const { fields, repair } = household({ processState: '1' })
  applyRepairRules({ fields, record: () => repair, tenantFlag: {} })
  const [check] = fields.find(({ enName }) => enName === 'processState')!.checkFuncList!
  expect(check!('', '')).toBe('未完成所有整改项')
  for (const held of Object.values(repair.problemList!.value)) held.finishState = { value: 2 }
  expect(check!('', '')).toBe('')
})

// With status '1' the result '1' is refused while dangers are open. After the change to status '2'
// the rules must run again, since they alter the field itself: it is then hidden, not required and
// has no checks left.
test('a supervisor who finds all done has looked at each danger', () => {
  const { fields, repair } = household({ inspectStatus: '1', problemRectificationProcessResult: '1' }, true)
  applyInspectRules({ fields, record: () => repair })
  const result = fields.find(({ enName }) => enName === 'problemRectificationProcessResult')!
  expect(result.checkFuncList?.[0]?.('', '')).toBe('未完成所有隐患')
  repair.inspectStatus = [{ label: '', value: '2' }]
  applyInspectRules({ fields, record: () => repair })
  expect(result).toMatchObject({ required: 0, addHidden: 1, checkFuncList: [] })
})
