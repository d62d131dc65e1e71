import type { TemplateField, TemplateOption } from '#ui'

/** A picker's options, and what a tap does while there are none. */
export type Choices = Pick<TemplateField, 'dataSourceList' | 'withoutOptions'>

/** Rows of an answer as the options of a picker; what else they hold stays with them. */
export const asOptions = (rows: any[] | null | undefined, label: string, value: string): TemplateOption[] =>
  (rows ?? []).map((row) => ({ ...row, label: row[label], value: row[value] }))

/** What several chosen options hold, as one text. */
export const joinOptions = (chosen: TemplateOption[] | undefined, key: string) =>
  (chosen ?? []).map((option) => option[key]).join(',')
