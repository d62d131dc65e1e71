import type { TemplateOption } from '#ui'
import { listOf } from './questions'

/** Rows of an answer as the options of a picker; what else they hold stays with them. */
export const asOptions = (rows: any[] | null | undefined, label: string, value: string): TemplateOption[] =>
  (rows ?? []).map((row) => ({ ...row, label: row[label], value: row[value] }))

export const staffOptions = async () => asOptions(await listOf('/app/staffList'), 'staffName', 'staffId')

/** What several chosen options hold, as one text. */
export const joinOptions = (chosen: TemplateOption[] | undefined, key: string) =>
  (chosen ?? []).map((option) => option[key]).join(',')
