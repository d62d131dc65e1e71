import { ULMBase } from '#framework'
import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '../../types'
import { Utils } from '../../utils'

/** What a cell shows of a value that can't be typed into. */
export function textFilter(field: TemplateField, form: TemplateValue, isDisabled: boolean): any {
  const text = Utils.getTemplateShowData(field, form)
  if (ULMBase.isEmpty(text)) return isDisabled ? '暂无' : ''
  // The filter of a time field chooses the columns of its picker.
  return field.filter && field.type !== Type.timeField ? field.filter(text) : text
}
