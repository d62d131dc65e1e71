import { ULMBase } from '#framework'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import { Utils } from '../../utils'

const withColon: number[] = [
  Type.numberField,
  Type.textField,
  Type.textareaField,
  Type.searchField,
  Type.scanField,
  Type.phoneField,
  Type.nfcField,
  Type.recordField,
  Type.addressField,
  Type.queryField,
]

/** Keeps the height and the place of a label that has no text. */
const IDEOGRAPHIC_SPACE = '\u3000'

export function labelOf(field: TemplateField, form: TemplateValue, isDisabled: boolean): string {
  const { type, name, enName } = field
  if (type === Type.clickField || type === Type.rawClickField) {
    return name + (ULMBase.isEmpty(form[enName]) ? IDEOGRAPHIC_SPACE : '：')
  }
  if (withColon.includes(type) || (type === Type.pickerField && isDisabled)) {
    return name ? `${name}：` : IDEOGRAPHIC_SPACE
  }
  return name
}

/** What a cell shows of a value that can't be typed into. */
export function textFilter(field: TemplateField, form: TemplateValue, isDisabled: boolean): any {
  const text = Utils.getTemplateShowData(field, form)
  if (ULMBase.isEmpty(text)) return isDisabled ? '暂无' : ''
  // The filter of a time field chooses the columns of its picker.
  return field.filter && field.type !== Type.timeField ? field.filter(text) : text
}
