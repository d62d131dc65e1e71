import type { TemplateRow, TemplateValue } from '../../types'
import { getTemplateData } from '../../utils/submission'
import { findField } from '../fields'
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
      const field = findField(rows, name)
      if (field) params[name] = getTemplateData(field, form)[name]
    }
  }
  params[typedName] = value
  return { url: path, params }
}
