/*
 * Builds two fields for telling others about an entry: a switch between "0" and "1", and a picker
 * of receivers. To show the picker only at "1", a form passes its name to the switch, as in
 * `notifySwitch('receiverIds')`.
 */
import { TemplateFieldType, type TemplateField } from '#ui'
import type { Choices } from './options'

const { multiPickerField, switchField } = TemplateFieldType

/** Whether others are told: at "1" the fields named are shown. */
export const notifySwitch = (...names: string[]): TemplateField => ({
  name: '发送消息通知',
  enName: 'pushState',
  type: switchField,
  dataSourceList: [
    { title: '', value: '0', color: '#c8ccd2' },
    { title: '', value: '1', color: '#1a8f57' },
  ],
  relationList: [{ relationValue: '1', enNameList: names.map((relationEnName) => ({ relationEnName })) }],
})

export const receivers = (staff: Choices): TemplateField => ({
  name: '接收人',
  enName: 'receiverIds',
  type: multiPickerField,
  showSearchbar: true,
  ...staff,
})
