import { answersOf, splitChoice, type Answer } from './answers'
import type { WorkingRecord } from '../../record/workingRecord'

const PUT_RIGHT = '2'
const DANGER = 1
const BOTH = 3
/** Only in these states are dangers written down: open ones, and those put right on the spot. */
const STATES_WITH_DANGERS = ['2', '3']

function rowOf({ id, sortNo, rest, held }: Answer, objectValue: any) {
  const row: Record<string, any> = {
    ...rest,
    objectId: id,
    sortNo,
    objectValue,
    problemId: held.problemId ?? '',
  }
  if (String(row.finishState) === PUT_RIGHT) delete row.nextRectDate
  return row
}

function combinedRows(record: WorkingRecord) {
  return answersOf(record.proAndCollList).flatMap((answer) => {
    if (answer.main === '') return []
    if (answer.entry._templateType === DANGER) return rowOf(answer, answer.main)
    const { danger } = splitChoice(answer)
    return answer.entry._templateType === BOTH && danger ? rowOf(answer, danger) : []
  })
}

/** The dangers of a visit. A safety check that was done reports every item, also those without a finding. */
export function problemRows(record: WorkingRecord, safecheckState: string) {
  const isChecked = !!record.securityCheckDone
  if (!isChecked && !STATES_WITH_DANGERS.includes(safecheckState)) return []
  if (record.proAndCollList) return combinedRows(record)
  const answers = answersOf(record.problemList).filter(({ main }) => isChecked || main !== '')
  return answers.map((answer) => {
    const row = rowOf(answer, answer.main)
    return isChecked ? { ...row, remark: row.remark || '已检查' } : row
  })
}
