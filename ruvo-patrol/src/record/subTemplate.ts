import { ULMBase } from '#framework'
import { ownTitles } from './groups'
import type { PatrolRecord, SubTemplate, TemplateItem } from './types'

/** A form within a template, as a picker shows it. The chosen one is the launch value `pickTemplateRow`. */
export interface PickRow {
  text: string
  value: string
  obj: SubTemplate
  /** Titles of its groups by their keys. */
  groupObj?: Record<string, string>
}

export const pickColumns = (templates: SubTemplate[]): PickRow[] =>
  templates.map((obj) => ({ text: obj.tempName, value: obj.tempNameEn, obj }))

export const isRejected = ({ auditStatus }: Partial<PatrolRecord>) => Number(auditStatus) === 2

/** Is there still something to fill in, in a form that is free to choose? Rows of to-do lists have no status. */
export const isFresh = (record?: Partial<PatrolRecord>) =>
  !record || (Number(record.status ?? 1) < 3 && !isRejected(record))

/** What the user has picked, else the first for a fresh record, and for any other the form that it was made with. */
export const chooseRow = (record: Partial<PatrolRecord> | undefined, rows: PickRow[], picked?: PickRow) =>
  picked ?? (isFresh(record) ? rows[0] : rows.find(({ value }) => value === record?.tempNameEn))

export function withGroupObj(row: PickRow): PickRow {
  const items = ULMBase.tryGetJson(row.obj.content) as TemplateItem[] | string
  return { ...row, groupObj: Array.isArray(items) ? ownTitles(items.flat()) : {} }
}
