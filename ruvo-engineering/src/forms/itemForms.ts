import { datePair, TemplateFieldType as Type, ULMBaseUI, type TemplateField, type TemplateValue } from '#ui'

/** What a crew looks for among its project items. */
export const searchFields = (form: () => TemplateValue): TemplateField[] => [
  { enName: 'userName', name: '户名', type: Type.textField },
  { enName: 'address', name: '地址', type: Type.textField },
  { enName: 'telephone', name: '电话', type: Type.textField, checkFuncList: [ULMBaseUI.checkPhone] },
  ...datePair(
    form,
    { enName: 'startDispatchTime', name: '派单开始时间' },
    { enName: 'endDispatchTime', name: '派单截止时间' },
    { messages: ['开始时间不能大于截止时间', '截止时间不能小于开始时间'] },
  ),
]

/** Who is to take over the chosen items. */
export const transferFields = (): TemplateField[] => [
  {
    enName: 'acceptPersonId',
    name: '转派人',
    type: Type.pickerField,
    required: 1,
    dataSourceUrl: '/eng/mobile/organization/queryDealUserList',
  },
]

/** Why an item is given back. */
export const giveBackFields = (): TemplateField[] => [
  {
    enName: 'remark',
    name: '退单原因',
    type: Type.textareaField,
    required: 1,
    placeholder: '请输入退单原因',
  },
  { enName: 'photo', name: '拍照', type: Type.photoField },
]
