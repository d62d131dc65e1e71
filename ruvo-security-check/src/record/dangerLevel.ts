import type { TagType } from 'vant'
import type { DangerProblem } from './followUpTypes'
import type { RowTag } from './rowTags'

const TYPES: Record<number, TagType> = { 1: 'danger', 2: 'warning', 3: 'primary' }

/** How bad a danger is; the worst comes first. */
export const dangerTag = (level?: number | string, text?: string): RowTag => ({
  text: text || '无',
  type: TYPES[Number(level)] ?? 'default',
})

/** A danger with its number, its finding, and whether it has become a work order. */
export function dangerName({ objectName, sortNo, editType, objectSubName, turnFlag }: DangerProblem) {
  const number = Number(sortNo) ? `(${sortNo})` : ''
  const finding = Number(editType) ? `【${objectSubName}】` : ''
  return `${objectName}${number}${finding}${turnFlag ? '(已转单)' : ''}`
}
