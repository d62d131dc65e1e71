import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import { readTemplateUrl } from '../template/url'
import type { TemplateField, TemplateValue } from '../types'
import { isBlank } from './options'

/** The fields whose values go into the query for options. */
const namedFields = ({ dataSourceUrl }: TemplateField) =>
  readTemplateUrl(dataSourceUrl ?? '')
    .items.filter(({ parts }) => parts.length === 1)
    .map(({ text }) => text.split('--')[0])

/** Do the options hang on what the form holds? */
export const dependsOnForm = (field: TemplateField) => namedFields(field).length > 0

/** What a query sends of a value: the last choice of a list, the choice of a record, or the value itself. */
function queried(value: any) {
  if (Array.isArray(value)) return value[value.length - 1].value
  return ULMBase.isObject(value) ? (value.value ?? '') : value
}

/**
 * The request for a field's options: "k=v" sends a text, "k" the form's value of k, and "k--name" that value under
 * another name. Nothing when one of these fields is still empty.
 */
export function optionsRequest(url: string, form: TemplateValue) {
  const { path, items } = readTemplateUrl(url)
  const params: Record<string, any> = {}
  for (const { text, parts } of items) {
    if (parts.length > 1) {
      params[parts[0]] = parts[1]
      continue
    }
    const [enName, name = enName] = text.split('--')
    const value = form[enName]
    if (isBlank(value)) return undefined
    params[name] = queried(value)
  }
  return { url: path, params }
}

/** What options that hang on the form are asked for with, as one text. */
export function askedWith(field: TemplateField, form: TemplateValue): string | undefined {
  const request = dependsOnForm(field) ? optionsRequest(field.dataSourceUrl!, form) : undefined
  return request && String(new URLSearchParams(request.params))
}

/** Forms, cards and records that follow one another share their fields: the options may be those of another one. */
export const hasForeignOptions = (field: TemplateField, form: TemplateValue) =>
  field.optionsQuery !== undefined && field.optionsQuery !== askedWith(field, form)

/** A query for options, and what the form held then. */
export interface OptionsQuery {
  asked?: string
  form: TemplateValue
  /** The field's own value, and those that the query names. */
  held: unknown
  named: unknown[]
}

export const optionsQuery = (field: TemplateField, form: TemplateValue): OptionsQuery => ({
  asked: askedWith(field, form),
  form: toRaw(form),
  held: toRaw(form[field.enName]),
  named: namedFields(field).map((name) => toRaw(form[name])),
})

/**
 * Was the choice that the field holds made among the options of the former query? One that has come together with
 * the new query belongs to it, and a stored value that is only read into its options is no new query.
 */
export function isOutdated(now: OptionsQuery, former: OptionsQuery) {
  const isRead = now.named.some((value, at) => Array.isArray(value) && typeof former.named[at] === 'string')
  return former.asked !== undefined && now.form === former.form && now.held === former.held && !isRead
}
