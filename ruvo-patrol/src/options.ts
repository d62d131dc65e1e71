import { askServer, type RequestOptions } from '#framework'
import type { TemplateOption } from '#ui'
import { ask } from './ask'

/** Rows of an answer as the options of a picker; what else they hold stays with them. */
export const asOptions = (rows: any[] | null | undefined, label: string, value: string): TemplateOption[] =>
  (rows ?? []).map((row) => ({ ...row, label: row[label], value: row[value] }))

/** The options that a form can't do without: rejects when they don't come. */
export const loadOptions = async (
  url: string,
  label: string,
  value: string,
  method: RequestOptions['method'] = 'get',
) => asOptions((await askServer<object[] | null>({ url, method })).result, label, value)

export const loadStaff = () => loadOptions('/app/staffList', 'staffName', 'staffId')

export const staffOptions = async () =>
  asOptions(await ask<object[]>('/app/staffList', {}, []), 'staffName', 'staffId')

/** What several chosen options hold, as one text. */
export const joinOptions = (chosen: TemplateOption[] | undefined, key: string) =>
  (chosen ?? []).map((option) => option[key]).join(',')
