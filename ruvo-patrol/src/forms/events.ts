import { TemplateFieldType } from '#ui'

/** Events are looked for by their names. */
export const eventSearch = [
  { name: '事件名称', enName: 'eventName', type: TemplateFieldType.textField, placeholder: '请输入事件名称' },
]
