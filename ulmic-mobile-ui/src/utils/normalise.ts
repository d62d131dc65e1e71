import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import { flattenUnits } from '../template/fields'
import {
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateOption,
  type TemplateValue,
} from '../types'
import {
  findOptionIndex,
  findOptionPath,
  followPath,
  isBlank,
  matchLeafOptions,
  sameText,
  staysUnknown,
  typedEntry,
  UNKNOWN,
  unknownEntry,
} from './options'
import { hasForeignOptions } from './optionsQuery'

const { isEmpty } = ULMBase

const isRecord = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** A list, or the JSON text of one. */
function readList(value: unknown): any[] {
  const list = typeof value === 'string' ? ULMBase.tryGetJson(value) : value
  return Array.isArray(list) ? list : []
}

/** The values that a choice holds: a text joined by "|", an option, or a list of options or values. */
function partsOf(value: unknown): any[] {
  if (isEmpty(value)) return []
  if (Array.isArray(value)) return value.map((entry) => (isRecord(entry) ? entry.value : entry))
  if (isRecord(value)) return [value.value]
  return typeof value === 'string' ? value.split('|') : [value]
}

/** The options are still to come from the server; until then the stored value stays as it is. */
const awaitsOptions = (field: TemplateField, form: TemplateValue) =>
  !isEmpty(field.dataSourceUrl) && (!field.dataSourceList?.length || hasForeignOptions(field, form))

const entryOf = (held: unknown, code: unknown) =>
  Array.isArray(held) ? held.find((entry) => sameText(entry?.value, code)) : undefined

function readUnknown(options: TemplateOption[], held: unknown, codes: unknown[]) {
  return codes
    .filter((code) => staysUnknown(options, held, entryOf(held, code)))
    .map((code) => entryOf(held, code) ?? unknownEntry(code))
}

function readPicks(field: TemplateField, form: TemplateValue) {
  const value = form[field.enName]
  const options = field.dataSourceList ?? []
  const same = Array.isArray(value) && followPath(options, value)
  if (same) return same
  const isSingle = field.type === Type.pickerField
  const parts = partsOf(value)
  const ext = isSingle && form[`${field.enName}_ext`]
  const matching = matchLeafOptions(options, parts)
  const allowed = matching.filter((option) => !ext || option.ext === ext)
  // Where typing is allowed, an option of another kind stays as a typed value.
  const known = field.showInputbar ? allowed : matching
  const names = new Set(known.flatMap((option) => [String(option.value), String(option.label)]))
  const rest = parts.filter((part) => !names.has(String(part)))
  const picks = isSingle ? allowed.slice(0, 1) : allowed
  if (!field.showInputbar)
    return [...picks, ...readUnknown(options, value, rest)].slice(0, isSingle ? 1 : undefined)
  const typed = rest.join('|')
  if (isEmpty(typed)) return picks
  const entry = Array.isArray(value) && value.find((option) => option?.value === typed)
  return [...picks, entry || { label: typed, value: typed }]
}

function readChecked(field: TemplateField, value: unknown) {
  const checked: unknown[] = []
  const typed: unknown[] = []
  for (const part of partsOf(value)) {
    const option = field.dataSourceList?.[findOptionIndex(part, field.dataSourceList)]
    if (option) checked.push(option.value)
    else typed.push(part)
  }
  const text = typed.join('|')
  if (!field.showInputbar) return [...checked, ...typed]
  return isEmpty(text) ? checked : [...checked, text]
}

function readPath(field: TemplateField, value: any) {
  const options = field.dataSourceList ?? []
  const same = Array.isArray(value) && followPath(options, value)
  if (same) return same
  const last = Array.isArray(value) ? value[value.length - 1] : value
  const sought = isRecord(last) ? last.value : last
  const path = findOptionPath(options, sought)
  if (path.length || isBlank(sought)) return path
  if (field.showInputbar) return [isRecord(last) ? last : typedEntry(sought)]
  if (!staysUnknown(options, value, last)) return []
  return Array.isArray(value) ? value : [unknownEntry(sought)]
}

function readSwitch(field: TemplateField, value: any) {
  const options = field.dataSourceList
  if (!options?.length) return { title: '', value: '' }
  // An option whose value is empty can be the one that was chosen.
  const isChosen = isRecord(value) && !isEmpty(value.title)
  const held = isRecord(value) ? value.value : value
  const sought = isBlank(held) && !isChosen && !isEmpty(field.defaultValue) ? field.defaultValue : held
  const at = findOptionIndex(sought, options)
  if (at < 0 && !isBlank(sought)) return { title: UNKNOWN, value: sought }
  return ULMBase.deepCopy(options[Math.max(at, 0)])
}

const readPhotos = (value: unknown) =>
  readList(value).map((photo) => (isRecord(photo) ? photo : { photoUrl: photo }))

function readSignature(value: unknown) {
  if (isEmpty(value)) return {}
  return typeof value === 'string' && value !== 'false' ? { photoUrl: value } : value
}

function resetSignatureCompanions(field: TemplateField, form: TemplateValue) {
  const { enName, evaluateDataSourceList, rateDataSourceList } = field
  const evaluation =
    evaluateDataSourceList?.[findOptionIndex(form[`${enName}__evaluate`], evaluateDataSourceList)]
  if (evaluation) form[`${enName}__evaluate`] = evaluation.value
  if (isEmpty(form[`${enName}__replace`])) form[`${enName}__replace`] = false
  const ratings = readList(form[`${enName}__rate`])
  form[`${enName}__rate`] = (rateDataSourceList ?? []).map(({ value: key, label }) => {
    const given = ratings.find((rating) => sameText(rating?.key, key))
    return { key, rate: given?.rate ?? 0, text: given?.text ?? label }
  })
}

/** The fields of one card; those in rows of several belong to it like the others. */
export const cardFields = (field: TemplateField) => flattenUnits(field.dataSourceList)

function readCards(field: TemplateField, value: unknown) {
  const fields = cardFields(field)
  if (!fields.length) return value
  const cards = readList(value)
  if (!cards.length) cards.push({ _uuid: ULMBase.getUUID() })
  for (const card of cards) for (const cardField of fields) resetTemplateData(cardField, card)
  return cards
}

function inMemory(field: TemplateField, form: TemplateValue) {
  const value = form[field.enName]
  switch (field.type) {
    case Type.pickerField:
    case Type.searchPickerField:
    case Type.multiPickerField:
      return readPicks(field, form)
    case Type.checkboxField:
      return readChecked(field, value)
    case Type.cascadeField:
    case Type.branchCascadeField:
      return readPath(field, value)
    case Type.radioField:
      return field.dataSourceList?.[findOptionIndex(value, field.dataSourceList)]?.value ?? value
    case Type.photoField:
      return readPhotos(value)
    case Type.signatureField:
      return readSignature(value)
    case Type.switchField:
      return readSwitch(field, value)
    case Type.cardFormField:
      return readCards(field, value)
    case Type.subTableField:
      return value || []
    default:
      return value
  }
}

/** Their options may come from the server. */
export const optionTypes: number[] = [
  Type.pickerField,
  Type.checkboxField,
  Type.multiPickerField,
  Type.cascadeField,
  Type.searchPickerField,
  Type.branchCascadeField,
]

const isSameList = (a: unknown, b: unknown) =>
  Array.isArray(a) &&
  Array.isArray(b) &&
  a.length === b.length &&
  a.every((entry, index) => toRaw(entry) === toRaw(b[index]))

/** Turns a stored value into the shape that the form's components edit. A value in that shape stays. */
export function resetTemplateData(template: TemplateField, form: TemplateValue) {
  // Trees of some thousand options are searched here, many times faster without their reactive wrapping.
  const field = toRaw(template)
  const held = form[field.enName]
  if (optionTypes.includes(field.type) && awaitsOptions(field, form) && !isBlank(held)) return
  const value = inMemory(field, form)
  // Whoever watches the field would take the same list, written again, for a new choice.
  if (value !== held && !isSameList(value, held)) form[field.enName] = value
  if (field.type === Type.signatureField) resetSignatureCompanions(field, form)
}

/** What stays is the empty shape of the field's type. */
export function clearTemplateData(field: TemplateField, form: TemplateValue) {
  form[field.enName] = ''
  resetTemplateData(field, form)
}
