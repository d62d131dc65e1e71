import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import {
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateRow,
  type TemplateValue,
} from '../../types'
import { Utils } from '../../utils'
import { optionTypes } from '../../utils/normalise'
import { prepareBranches } from '../../utils/options'
import { hasForeignOptions } from '../../utils/optionsQuery'

const { isEmpty } = ULMBase

/** `finishState`: how far the options of a field are. */
export const OptionState = { notAsked: 0, loading: 1, done: 2, fieldMissing: 3 } as const

const hasUrl = (field: TemplateField) => !isEmpty(field.dataSourceUrl)

export const isLoadingOptions = (field: TemplateField) =>
  hasUrl(field) && !field.dataSourceList?.length && field.finishState === OptionState.loading

/** Nobody knows the options, which is not the same as having none. */
export const lacksOptions = (field: TemplateField) =>
  hasUrl(field) &&
  !field.dataSourceList?.length &&
  field.finishState === OptionState.done &&
  !!field.isOptionsLost

export const needsOptions = (field: TemplateField) =>
  hasUrl(field) && field.finishState === OptionState.notAsked

/** New options, or none: then the field's cell asks the server for them. */
export function setOptions(field: TemplateField, options: any[], optionsQuery?: string) {
  // Every branch gets an entry by which it can be chosen itself.
  field.dataSourceList = field.type === Type.branchCascadeField ? prepareBranches(toRaw(options)) : options
  field.optionsQuery = optionsQuery
  field.finishState = options.length || !hasUrl(field) ? OptionState.done : OptionState.notAsked
}

export function setUpOptions(field: TemplateField, form: TemplateValue) {
  if (hasForeignOptions(field, form)) setOptions(field, [])
  else setOptions(field, field.dataSourceList ?? [], field.optionsQuery)
}

/** Options that the server sent are the screen's, too: it may come back without a network. */
export function shareOptions({ enName, dataSourceList, optionsQuery }: TemplateField, rows: TemplateRow[]) {
  for (const row of rows) {
    if (Array.isArray(row) || row.enName !== enName) continue
    row.dataSourceList = ULMBase.deepCopy(dataSourceList)
    row.optionsQuery = optionsQuery
  }
}

/** Is it in another shape than the one that the field's cell edits? Albums and switches need theirs when empty, too. */
export function isStored({ type }: TemplateField, held: unknown): boolean {
  if (type === Type.photoField) return !Array.isArray(held)
  if (type === Type.switchField) return !ULMBase.isObject(held)
  return optionTypes.includes(type) && !isEmpty(held) && !Array.isArray(held)
}

/** A stored value waits for its options, whether the server sends them or the screen. */
export function readStored(field: TemplateField, form: TemplateValue) {
  const { type, finishState, dataSourceList, showInputbar } = field
  const isReadable = type === Type.photoField || dataSourceList?.length || showInputbar
  if (finishState !== OptionState.done || !isReadable || !isStored(field, form[field.enName])) return
  Utils.resetTemplateData(field, form)
}
