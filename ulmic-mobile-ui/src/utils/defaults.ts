/*
 * Fills a form's value record with the defaults of its fields, or puts structured fields back to
 * their empty shape, writing into the record it is given. Times are set directly and card forms
 * are walked card by card; other defaults pass through resetTemplateData, which turns them into
 * the shape that is edited. Emptying does not look at defaults.
 */
import { formatTime, ULMBase } from '#framework'
import { timePattern } from '../components/timePicker/timeText'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../types'
import { cardFields, optionTypes, resetTemplateData } from './normalise'
import { isBlank } from './options'

const { deepCopy, getUUID, isEmpty } = ULMBase

/** These take their default in place of an empty value too; others only while the form lacks their key. */
const fillsWhenEmpty: number[] = [...optionTypes, Type.photoField, Type.switchField]

function write(field: TemplateField, form: TemplateValue, value: unknown) {
  // The form is edited in place, so it gets its own copy of an object or list; the field's default
  // must serve the next form or card unchanged.
  form[field.enName] = typeof value === 'object' ? deepCopy(value) : value
  resetTemplateData(field, form)
}

/** A field whose time is the moment at which its form shows it. */
const awaitsNow = (field: TemplateField, form: TemplateValue) =>
  field.type === Type.timeField && field.defaultValue === 'now' && isEmpty(form[field.enName])

function setDefaultTime(field: TemplateField, form: TemplateValue, shown: boolean) {
  const { enName, defaultValue, timeType } = field
  const hasFixedDefault = !isEmpty(defaultValue) && defaultValue !== 'now'
  // Only a missing key takes a fixed default: a time cleared to '' stays cleared.
  if (hasFixedDefault && form[enName] === undefined) form[enName] = defaultValue
  else if (!shown) form[enName] = ''
  else if (awaitsNow(field, form)) form[enName] = formatTime(Date.now(), timePattern(timeType))
  else form[enName] ||= ''
}

/** `shown` false empties a time field. */
export function setTemplateDefaultData(field: TemplateField, form: TemplateValue, shown = true) {
  const { enName, type, defaultValue, defaultEvaluateValue } = field
  const value = form[enName]
  if (type === Type.timeField) return setDefaultTime(field, form, shown)
  if (type === Type.cardFormField) {
    for (const card of value ?? []) setDefaults(cardFields(field), card)
    return
  }
  const hasDefault = !isEmpty(defaultValue)
  if (fillsWhenEmpty.includes(type)) {
    // Without a default, [] is just a start: for a switch, resetTemplateData turns it into one of
    // the options, or into an empty title and value when there are none.
    if (isBlank(value)) write(field, form, hasDefault ? defaultValue : [])
  } else if (hasDefault && value === undefined) {
    write(field, form, defaultValue)
  }
  if (type === Type.signatureField && !isEmpty(defaultEvaluateValue)) {
    if (form[`${enName}__evaluate`] !== undefined) return
    form[`${enName}__evaluate`] = defaultEvaluateValue
    // Fits the new evaluation to its option: "5" becomes 5 where the option holds the number.
    resetTemplateData(field, form)
  }
}

export function setDefaults(fields: TemplateField[], form: TemplateValue) {
  // Fields still waiting for "now" are skipped, in cards too; a direct call of
  // setTemplateDefaultData stamps them.
  for (const field of fields) if (!awaitsNow(field, form)) setTemplateDefaultData(field, form)
}

/** Gives a field with a structured value its empty shape; any other keeps its value. */
export function emptyTemplateData(field: TemplateField, form: TemplateValue) {
  const { enName, type } = field
  // Must come before the fillsWhenEmpty test, which also includes switches and would leave a list
  // here.
  if (type === Type.switchField) {
    form[enName] = { title: '', value: '' }
  } else if (type === Type.signatureField) {
    form[enName] = {}
    form[`${enName}__evaluate`] = ''
    form[`${enName}__rate`] = []
    form[`${enName}__replace`] = false
  } else if (type === Type.cardFormField) {
    const fields = cardFields(field)
    // A card form with fields keeps at least one card; existing cards stay and have their fields
    // emptied.
    if (fields.length && isBlank(form[enName])) form[enName] = [{ _uuid: getUUID() }]
    for (const card of form[enName] ?? []) for (const cardField of fields) emptyTemplateData(cardField, card)
  } else if (fillsWhenEmpty.includes(type) || type === Type.subTableField) {
    form[enName] = []
  }
}
