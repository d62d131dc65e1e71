import { TemplateFieldType, type TemplateField, type TemplateOption, type TemplateValue } from '#ui'
import { notifySwitch, receivers } from '../../forms/notice'
import type { Choices } from '../../forms/options'

const { photoField, pickerField, textField } = TemplateFieldType

/** The options of a danger's pickers, as far as they have come. */
export interface DangerLists {
  priorities: TemplateOption[]
  kinds: TemplateOption[]
  staff: Choices
}

export const placeFields: TemplateField[] = [
  { name: '隐患位置', enName: 'address', type: textField, addEdit: 0 },
  { name: '位置描述', enName: 'coordDesc', type: textField, required: 1, placeholder: '请输入' },
]

/** `hasOwnTitle`: the kind says too little to be the title. */
export const dangerFields = (lists: DangerLists, hasOwnTitle: boolean): TemplateField[] => [
  { name: '优先级', enName: 'priority', type: pickerField, required: 1, dataSourceList: lists.priorities },
  {
    name: '隐患项',
    enName: 'issueCategory',
    type: pickerField,
    required: 1,
    showSearchbar: true,
    dataSourceList: lists.kinds,
  },
  {
    name: '隐患标题',
    enName: 'issueName',
    type: textField,
    required: 1,
    placeholder: '请输入',
    ...(!hasOwnTitle && { addEdit: 0 }),
  },
  { name: '隐患描述', enName: 'issueDesc', type: textField, required: 1, placeholder: '请输入' },
  { name: '拍照', enName: 'photoUrl', type: photoField, required: 1, enforce: true },
  notifySwitch('receiverIds', 'copyPerson'),
  receivers(lists.staff),
  { name: '抄送人', enName: 'copyPerson', type: textField, addEdit: 0 },
]

/** Of this kind are dangers that need a title of their own. */
const OTHER = 20

export const fieldsOfDanger = (lists: DangerLists, { issueCategory }: TemplateValue) =>
  dangerFields(lists, Number(issueCategory?.[0]?.value) === OTHER)
