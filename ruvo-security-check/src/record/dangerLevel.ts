import type { TagType } from 'vant'
import type { RowTag } from './rowTags'

const TYPES: Record<number, TagType> = { 1: 'danger', 2: 'warning', 3: 'primary' }

/** How bad a danger is; the worst comes first. */
export const dangerTag = (level?: number | string, text?: string): RowTag => ({
  text: text || '无',
  type: TYPES[Number(level)] ?? 'default',
})
