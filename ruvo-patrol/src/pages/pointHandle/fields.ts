/*
 * Lists the inputs that tell where the user is: an address with `addEdit: 0`, and a description
 * and a photo that are both required.
 */
import { TemplateFieldType, type TemplateField } from '#ui'

const { photoField, textareaField, textField } = TemplateFieldType

export const checkFields: TemplateField[] = [
  { name: '我的位置', enName: 'staffAddress', type: textField, addEdit: 0 },
  {
    name: '位置描述',
    enName: 'staffAddressRemark',
    type: textareaField,
    required: 1,
    placeholder: '请输入',
  },
  { name: '拍照', enName: 'photoUrl', type: photoField, required: 1, enforce: true },
]
