import { toRaw } from 'vue'
import type { TemplateField, TemplateValue } from '../../types'
import { namedFields, optionsRequest } from '../cell/options'

/** What the server is asked for the options of a field, and what the form held then. */
export interface OptionQuery {
  /** Nothing while a field that the address names is empty. */
  sent?: string
  form: TemplateValue
  /** The field's own value, and those of the fields that the address names. */
  held: unknown
  named: unknown[]
}

export function optionQuery({ enName, dataSourceUrl }: TemplateField, value: TemplateValue): OptionQuery {
  const request = optionsRequest(dataSourceUrl!, value)
  return {
    sent: request && String(new URLSearchParams(request.params)),
    form: toRaw(value),
    held: toRaw(value[enName]),
    named: namedFields(dataSourceUrl!).map((name) => toRaw(value[name])),
  }
}

/**
 * Was the choice that the field holds made among the options of the former query? One that has come together with
 * the new query belongs to it, and a stored value that is only read into its options is no new query.
 */
export function isOutdated(now: OptionQuery, former: OptionQuery) {
  const isRead = now.named.some((value, at) => Array.isArray(value) && typeof former.named[at] === 'string')
  return former.sent !== undefined && now.form === former.form && now.held === former.held && !isRead
}
