import { flagOn, type TenantFlagMap } from '#ui'
import type { TagType } from 'vant'
import type { RecordRow } from './types'

/** A household's row, or the inspector's draft in its place. */
export type ListedRecord = RecordRow & {
  isCache?: boolean
  isValidate?: boolean
  isOverdueData?: boolean
  cacheTime?: number
}

export interface RowTag {
  text: string
  type: TagType
}

const REJECTED = 3
const VISITED = '3'

/** The state, and how often the customer was called on in vain. */
function stateText(row: ListedRecord, flags: TenantFlagMap) {
  const { safecheckStateName = '', safecheckStateVisitNum: visits = 0 } = row
  if (String(row.safecheckState) === VISITED || !(visits > 0)) return safecheckStateName
  const counted = flagOn(flags, 'finishSafecheckRecordByEffectiveAudit')
    ? `(有效${row.effectiveSafecheckStateVisitNum || 0}次)`
    : ''
  return `${safecheckStateName}${visits}次${counted}`
}

/** The server bars work for now, unless the tenant only spaces out visits of one state. */
function isBarred({ operationFlag }: ListedRecord, { submitnItervalFlag: interval }: TenantFlagMap) {
  if (operationFlag !== 0) return false
  return !interval || (!!interval.onOff && !!interval.extra && interval.extra.isSameStatus !== 1)
}

interface Shown {
  /** Rows are being ticked for an SMS. */
  isSms?: boolean
  appointment?: boolean
  barred?: boolean
  overdue?: boolean
}

/** What a list tells beside a household's name. */
export function recordTags(row: ListedRecord, flags: TenantFlagMap, shown: Shown = {}): RowTag[] {
  const { isSms, appointment, barred, overdue = true } = shown
  const { isCache } = row
  const tags: [text: string | undefined | false, type: TagType][] = [
    [row.abandonReason || stateText(row, flags), 'primary'],
    [row.auditState === REJECTED && '驳回', 'danger'],
    [isSms && !row.mobile && '无号码', 'danger'],
    [appointment && row.appointmentTime && `预约${row.appointmentTime}`, 'primary'],
    [isCache && '已暂存', 'success'],
    [isCache && !row.isValidate && '信息不全', 'danger'],
    [overdue && isCache && row.isOverdueData && '过期数据', 'danger'],
    [barred && isBarred(row, flags) && '不可操作', 'default'],
  ]
  return tags.flatMap(([text, type]) => (text ? [{ text, type }] : []))
}
