import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import { Utils } from '../../utils'
import { isBlank, optionTypes } from '../../utils/normalise'
import { prepareBranches } from '../../utils/options'
import { readTemplateUrl } from '../url'

const { isEmpty } = ULMBase

/** `finishState`: how far the options of a field are. */
export const OptionState = { notAsked: 0, loading: 1, done: 2, fieldMissing: 3 } as const

const lacksOptions = (field: TemplateField) => !field.dataSourceList?.length

const hasUrl = (field: TemplateField) => !isEmpty(field.dataSourceUrl)

export const isLoadingOptions = (field: TemplateField) =>
  hasUrl(field) && lacksOptions(field) && field.finishState === OptionState.loading

export const needsOptions = (field: TemplateField) =>
  hasUrl(field) && field.finishState === OptionState.notAsked

/** Every branch of a `branchCascadeField` gets an entry by which it can be chosen itself. */
export const resetDataSourceList = (field: TemplateField, list: any[]) =>
  field.type === Type.branchCascadeField ? prepareBranches(list) : list

/** Is it in another shape than the one that the field's cell edits? Albums and switches need theirs when empty, too. */
export function isStored({ type }: TemplateField, held: unknown): boolean {
  if (type === Type.photoField) return !Array.isArray(held)
  if (type === Type.switchField) return !ULMBase.isObject(held)
  return optionTypes.includes(type) && !isEmpty(held) && !Array.isArray(held)
}

/** A stored value waits for its options. */
export function readStored(field: TemplateField, form: TemplateValue) {
  if (field.finishState !== OptionState.done || !isStored(field, form[field.enName])) return
  Utils.resetTemplateData(field, form)
}

export function setUpOptions(field: TemplateField) {
  resetDataSourceList(field, toRaw(field).dataSourceList ?? [])
  if (!hasUrl(field) || !lacksOptions(field)) field.finishState = OptionState.done
  // A request that was under way ended with the cell that had sent it.
  else if (field.finishState !== OptionState.fieldMissing) field.finishState = OptionState.notAsked
}

/** The fields whose values go into the query for options. */
export const namedFields = (url: string) =>
  readTemplateUrl(url)
    .items.filter(({ parts }) => parts.length === 1)
    .map(({ text }) => text.split('--')[0])

/** Do the options hang on what the form holds? */
export const dependsOnForm = ({ dataSourceUrl }: TemplateField) => namedFields(dataSourceUrl ?? '').length > 0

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
