import type { TagType } from 'vant'
import { dangerTag } from './dangerLevel'
import type { Repair } from './followUpTypes'
import type { RowTag } from './rowTags'

/** A household's row, or the inspector's draft in its place. */
export type ListedRepair = Repair & {
  isCache?: boolean
  isValidate?: boolean
  planName?: string
  sysUserId?: string
}

const REJECTED = 3

/** `isSms`: rows are being ticked for a message. */
export function repairTags(row: ListedRepair, isSms: boolean, isDone: boolean): RowTag[] {
  const tags: [isShown: unknown, text: string, type: TagType][] = [
    [!isDone && Number(row.auditState) === REJECTED, '驳回', 'danger'],
    [isSms && !row.mobile, '无号码', 'danger'],
    [row.isCache, '已暂存', 'success'],
    [row.isCache && row.isValidate === false, '信息不全', 'danger'],
  ]
  const shown = tags.filter(([isShown]) => isShown).map(([, text, type]) => ({ text, type }))
  return [dangerTag(row.maxHiddenDangerLevelKey, row.maxHandleLevelVal), ...shown]
}
