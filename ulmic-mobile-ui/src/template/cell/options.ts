import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import { Utils } from '../../utils'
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

/** A popup takes these choices. */
const picked: number[] = [
  Type.pickerField,
  Type.multiPickerField,
  Type.cascadeField,
  Type.searchPickerField,
  Type.branchCascadeField,
]

/** A stored value waits for its options and then takes the shape that the pickers edit. */
export function readStored(field: TemplateField, form: TemplateValue) {
  const held = form[field.enName]
  if (isEmpty(held) || Array.isArray(held)) return
  if (picked.includes(field.type) && field.finishState === OptionState.done) {
    Utils.resetTemplateData(field, form)
  }
}

export function setUpOptions(field: TemplateField) {
  resetDataSourceList(field, toRaw(field).dataSourceList ?? [])
  if (!hasUrl(field) || !lacksOptions(field)) field.finishState = OptionState.done
  // A request that was under way ended with the cell that had sent it.
  else if (field.finishState !== OptionState.fieldMissing) field.finishState = OptionState.notAsked
}

/** Do the options hang on what the form holds? */
export const dependsOnForm = (field: TemplateField) =>
  readTemplateUrl(field.dataSourceUrl ?? '').items.some(({ parts }) => parts.length === 1)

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
    if (isEmpty(value) || (Array.isArray(value) && !value.length)) return undefined
    params[name] = queried(value)
  }
  return { url: path, params }
}
