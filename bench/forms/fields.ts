/*
 * Builds 200 form fields whose four types alternate by place; every third is required, starting
 * with the first, and only pickers get an option.
 */
import { TemplateFieldType as Type, type TemplateField } from '#ui'

const TYPES = [Type.textField, Type.numberField, Type.pickerField, Type.textareaField]

/** As many fields as the longest forms have. */
export const fields: TemplateField[] = Array.from({ length: 200 }, (_, place) => ({
  enName: `field${place}`,
  name: `项目${place}`,
  type: TYPES[place % TYPES.length],
  required: place % 3 ? 0 : 1,
  dataSourceList: TYPES[place % TYPES.length] === Type.pickerField ? [{ label: '正常', value: '1' }] : [],
}))
