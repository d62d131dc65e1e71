/*
 * Turns the value a form holds for one field into what a read-only view shows. getTemplateShowData
 * answers '' for undefined and otherwise picks by field type: options give their labels, paths go
 * through pathText, signatures through signatureText. It only reads the form, with one exception:
 * a branch path that ends in a head entry loses that entry in the form itself.
 */
import { ULMBase } from '#framework'
import { ULMBaseUI } from '../baseUI'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../types'

const { isEmpty } = ULMBase

const joinTexts = (texts: unknown[]) =>
  texts.reduce<string>((joined, text) => (isEmpty(joined) ? `${text}` : `${joined}|${text}`), '')

/**
 * A value that no option has is shown as it is, so a typed text stays readable.
 */
const labelOf = (field: TemplateField, value: unknown) =>
  field.dataSourceList?.find((option) => option.value === value)?.label ?? value

function pathText(field: TemplateField, path: any) {
  if (!Array.isArray(path)) return path?.label ?? ''
  const labels = path.map((node) => node.label)
  // With labels 根 and 枝, a cascadeJoin of '' gives 枝 alone; one that is not set gives "根,枝".
  return field.cascadeJoin === '' ? (labels[labels.length - 1] ?? '') : labels.join(field.cascadeJoin ?? ',')
}

/** A branch chosen by the head entry of its own list stands twice at the end of the path. */
function dropHeadEntry(path: any) {
  // A path of one node leaves `last` undefined and stays whole. The pop shortens the array that
  // the form holds.
  const [node, last] = Array.isArray(path) ? path.slice(-2) : []
  if (last && node.value === last.value) path.pop()
}

function signatureText({ enName, proxyFlag }: TemplateField, form: TemplateValue) {
  const value = form[enName]
  const isRecord = typeof value === 'object'
  // An empty record counts as unsigned. The isEmpty check must come first, since null is an object
  // too and Object.keys would throw on it.
  if (isEmpty(value) || (isRecord && !Object.keys(value).length)) return ''
  let text = form[`${enName}__replace`] ? '代签' : proxyFlag ? '自签' : '已签名'
  // Runs after the line above, so that a refusal wins over the proxy texts.
  if (typeof value === 'boolean' || value === 'false') text = '拒签'
  if (isRecord && !ULMBaseUI.imgSrc(value)) text = ''
  const isRated = form[`${enName}__rate`]?.some?.((rating: any) => rating.rate > 0)
  return `${text}${form[`${enName}__evaluate`] ? '|已评价' : ''}${isRated ? '|已评分' : ''}`
}

/** The text that a read-only cell, a table or a list shows; lists of photos, cards and rows stay lists. */
export function getTemplateShowData(field: TemplateField, form: TemplateValue): any {
  const value = form[field.enName]
  if (value === undefined) return ''
  const list = Array.isArray(value) ? value : undefined
  switch (field.type) {
    case Type.numberField:
    case Type.textField:
    case Type.textareaField:
    case Type.timeField:
    case Type.searchField:
    case Type.scanField:
    case Type.phoneField:
    case Type.nfcField:
      return isEmpty(value) ? '' : value
    case Type.branchCascadeField:
      dropHeadEntry(value)
      return pathText(field, value)
    case Type.pickerField:
    case Type.searchPickerField:
    case Type.cascadeField:
      return pathText(field, value)
    case Type.checkboxField:
      return joinTexts((list ?? []).map((entry) => labelOf(field, entry)))
    case Type.multiPickerField:
      return list ? joinTexts(list.map((option) => option.label)) : (value?.label ?? '')
    case Type.radioField:
      return isEmpty(value) ? '' : labelOf(field, value)
    case Type.photoField:
      return value || []
    case Type.clickField:
      return typeof value === 'string' || typeof value === 'number' ? value : ''
    case Type.signatureField:
      return signatureText(field, form)
    case Type.switchField:
      return value?.title || ''
    case Type.recordField:
      return value ? '已录入' : ''
    default:
      return value
  }
}
