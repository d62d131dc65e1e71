/*
 * Builds what a form sends out of what it holds. submissionOf merges the part that getTemplateData
 * gives for each field, and only then empties the hidden ones. Card forms go back through
 * submissionOf, card by card, so the relation rules of a card see only that card's own fields.
 */
import { ULMBase } from '#framework'
import { ULMBaseUI } from '../baseUI'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../types'
import { cardFields } from './normalise'
import { hiddenNames } from './relations'

const { isEmpty } = ULMBase

export interface SubmitOptions {
  /** Send the times of photos too. */
  isSaveTime?: boolean
}

type Submission = Record<string, any>

function photosSent(photos: any[], isSaveTime?: boolean) {
  return photos.map(({ photoKey, photoUrl, time }) =>
    isSaveTime && time ? { photoKey, photoUrl, time } : { photoKey, photoUrl },
  )
}

function signatureSent(value: any) {
  if (isEmpty(value)) return ''
  return typeof value === 'object' ? ULMBaseUI.imgSrc(value) : value
}

/** A choice that is still a text waits for its options and goes back as it came. */
function valueSent(field: TemplateField, value: any, options: SubmitOptions) {
  const list = Array.isArray(value) ? value : undefined
  switch (field.type) {
    case Type.numberField:
      // Tests with isEmpty, because `|| ''` as in the cases below would lose a 0.
      return isEmpty(value) ? '' : value
    case Type.pickerField:
    case Type.searchPickerField:
      return (list ? list[0]?.value : value) || ''
    case Type.checkboxField:
      return (list ? list.join('|') : value) || ''
    case Type.multiPickerField:
      return (list ? list.map((option) => option.value).join('|') : value) || ''
    case Type.cascadeField:
    case Type.branchCascadeField:
      // The whole path is held, but only its last node is sent: 根, 枝, 叶 goes out as '111'.
      return (list ? list[list.length - 1]?.value : value) ?? ''
    case Type.photoField:
      return photosSent(list ?? [], options.isSaveTime)
    case Type.signatureField:
      return signatureSent(value)
    case Type.switchField:
      return value?.value || ''
    case Type.subTableField:
      return value || []
    default:
      return value || ''
  }
}

export function getTemplateData(
  field: TemplateField,
  form: TemplateValue,
  options: SubmitOptions = {},
): Submission {
  const { enName, type } = field
  const value = form[enName]
  if (type === Type.cardFormField) {
    const fields = cardFields(field)
    // Leaves the name out altogether, unlike other empty fields, which go out as '' or [].
    if (!fields.length || !value?.length) return {}
    // The options are not handed on, so photos in cards go without their times.
    return { [enName]: value.map((card: TemplateValue) => submissionOf(fields, card)) }
  }
  const sent: Submission = { [enName]: valueSent(field, value, options) }
  if (type === Type.signatureField) {
    sent[`${enName}__evaluate`] = form[`${enName}__evaluate`] || ''
    sent[`${enName}__rate`] = form[`${enName}__rate`] || ''
    sent[`${enName}__replace`] = form[`${enName}__replace`] || false
  }
  const point = form[`${enName}_lnglat`]
  // A point goes along only while there is an address text to go with it.
  if (type === Type.addressField && sent[enName] && point) sent[`${enName}_lnglat`] = point
  return sent
}

/** What a form sends. Fields that a linked-field rule hides go out empty. */
export function submissionOf(
  fields: TemplateField[],
  form: TemplateValue,
  options?: SubmitOptions,
): Submission {
  const submission: Submission = {}
  for (const field of fields) Object.assign(submission, getTemplateData(field, form, options))
  // Has to follow the loop: the rules are checked against the values as sent, such as 'b', not
  // against held lists such as [B].
  for (const name of hiddenNames(fields, submission)) submission[name] = ''
  return submission
}
