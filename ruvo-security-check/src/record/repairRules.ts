import { formatTime } from '#framework'
import { findField, flagOn, Utils, type TemplateField, type TenantFlagMap } from '#ui'
import { hidden } from '../forms/switches'
import { nextRectDay } from '../forms/subFields'
import { hasOpenDanger } from './repairModel'
import type { WorkingRepair } from './workingRepair'

const ALL_DONE = 1
const NOT_AS_DEMANDED = 2
const NO_INSPECTION = '2'
const FINISHED = '1'

const codeOf = (field: TemplateField, record: WorkingRepair) =>
  String(Utils.getTemplateData(field, record)[field.enName] ?? '')

interface Ruled {
  /** All fields that are sent. */
  fields: TemplateField[]
  /** Read anew by each check: dangers are marked in another form. */
  record: () => WorkingRepair
  tenantFlag: TenantFlagMap
  /** The day that the server has sent. */
  loadedDate?: string
}

/** Fits the form to how the rectification went; answers the next date, which the rules set by themselves. */
export function applyRepairRules({ fields, record, tenantFlag, loadedDate = '' }: Ruled) {
  const state = findField(fields, 'processState')!
  const date = findField(fields, 'nextRectDate')!
  const code = parseInt(codeOf(state, record()))
  const isAgain = code === NOT_AS_DEMANDED
  state.checkFuncList =
    code === ALL_DONE ? [() => (hasOpenDanger(record().problemList) ? '未完成所有整改项' : '')] : []
  Object.assign(date, hidden(!isAgain), { required: Number(isAgain) })
  const isFixed = flagOn(tenantFlag, 'nextCorrectTimeFlag') && !!tenantFlag.nextCorrectTime
  if (isFixed) return nextRectDay(tenantFlag)
  const today = formatTime()
  const shown = record().nextRectDate || ''
  if (!isAgain) return loadedDate
  return shown && shown < today ? today : shown
}

/** Fits the form to what the supervisor has found. */
export function applyInspectRules({ fields, record }: Pick<Ruled, 'fields' | 'record'>) {
  const status = codeOf(findField(fields, 'inspectStatus')!, record())
  const result = findField(fields, 'problemRectificationProcessResult')!
  const isInspected = status !== NO_INSPECTION
  const isFinished = isInspected && codeOf(result, record()) === FINISHED
  Object.assign(result, hidden(!isInspected), { required: Number(isInspected) })
  findField(fields, 'problemList')!.required = Number(isFinished)
  result.checkFuncList = isFinished
    ? [() => (hasOpenDanger(record().problemList) ? '未完成所有隐患' : '')]
    : []
}
