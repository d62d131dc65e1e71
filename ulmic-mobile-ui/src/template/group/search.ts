import type { TemplateField, TemplateRow, TemplateValue } from '../../types'
import { getTemplateData } from '../../utils/submission'
import { readTemplateUrl } from '../url'

export interface SearchAsked {
  /** The field that was typed into. */
  key: string
  value: any
  url: string
}

/** "k=v" sends a text, "k=" the value of the field k, and an item without "=" names the typed value. */
export function searchRequest({ key, value, url }: SearchAsked, rows: TemplateRow[], form: TemplateValue) {
  const { path, items } = readTemplateUrl(url)
  const params: Record<string, any> = {}
  let typedName = key
  for (const { parts } of items) {
    const [name, text] = parts
    if (parts.length !== 2) typedName = name
    else if (text) params[name] = text
    else {
      const field = rows.find((row): row is TemplateField => !Array.isArray(row) && row.enName === name)
      if (field) params[name] = getTemplateData(field, form)[name]
    }
  }
  params[typedName] = value
  return { url: path, params }
}

/** The chosen leaf of a list, the value of a record, or the value itself. */
function idOf(held: any) {
  const last = Array.isArray(held) ? held[held.length - 1] : held
  return last?.value ?? last ?? ''
}

/** Tells whether the options of an address must be asked for anew: the values that its query takes from the form. */
export function queriedValues(url: string, form: TemplateValue): string {
  const names = readTemplateUrl(url).items.filter(({ parts }) => parts.length === 1)
  return JSON.stringify(names.map(({ text }) => String(idOf(form[text.split('--')[0]]))))
}
