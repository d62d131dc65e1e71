import { TemplateFieldType as Type, ULMBaseUI, type TemplateField } from '#ui'

/** What a crew looks for among the households of a project. */
export const userSearchFields = (): TemplateField[] => [
  { enName: 'userName', name: '用户名称', type: Type.textField },
  { enName: 'address', name: '用户地址', type: Type.textField },
  { enName: 'telephone', name: '联系电话', type: Type.textField, checkFuncList: [ULMBaseUI.checkPhone] },
  { enName: 'meterNo', name: '表号', type: Type.textField },
  {
    // Spelt so by the server.
    enName: 'opratorStatus',
    name: '我的任务',
    type: Type.checkboxField,
    dataSourceList: [{ label: '是', value: 1 }],
  },
]
