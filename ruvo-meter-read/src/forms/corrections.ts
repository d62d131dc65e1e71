import { TemplateFieldType as Type, type TemplateField, type TemplateOption } from '#ui'
import { edit, field, hidden } from './types'

const EDITABLE = edit(1, 1)

/** What can be corrected about a customer. */
export const getUserInfoTemplatesObj = (): { templetDetailList: TemplateField[] } => ({
  templetDetailList: [
    field('抄表期间', 'meterreadPeriod', Type.textField, hidden(true)),
    field('用户号', 'userNo', Type.textField, { modifyEdit: 0 }),
    field('表ID', 'meterId', Type.textField, hidden(true)),
    field('手机号码', 'mobile', Type.phoneField, EDITABLE, { fieldLength: 15 }),
    field('联系电话', 'contactPhone', Type.phoneField, EDITABLE, { fieldLength: 15 }),
  ],
})

/** What can be corrected about a meter. */
export const getMeterInfoTemplatesObj = (): { templetDetailList: TemplateField[] } => ({
  templetDetailList: [
    field('表ID', 'meterId', Type.textField, { modifyEdit: 0 }, hidden(true)),
    field('表号', 'meterNo', Type.textField, EDITABLE),
    field('表具描述', 'meterDes', Type.textField, EDITABLE),
    field('进气方向', 'gasDirection', Type.pickerField, EDITABLE, {
      clearable: false,
      dataSourceList: [
        { label: '左', value: '1' },
        { label: '右', value: '2' },
        { label: '不确定', value: '9' },
      ],
    }),
    field('防盗卡号', 'guardCard', Type.textField, EDITABLE),
  ],
})

/** A work order for a meter that can't be read as it is. */
export function getTurnWorkorderTemplate(
  departments: TemplateOption[],
  orderTypes: TemplateOption[],
): TemplateField[] {
  const [firstType] = orderTypes
  return [
    field('维修部门', 'handlerGroupId', Type.pickerField, {
      clearable: false,
      required: 1,
      dataSourceList: departments,
      defaultValue: departments[0]?.value ?? '',
    }),
    field('工单类型', 'subTypeId', Type.cascadeField, {
      clearable: false,
      required: 1,
      dataSourceList: orderTypes,
      defaultValue: (firstType?.children?.[0] ?? firstType)?.value ?? '',
    }),
    field('工单内容', 'content', Type.textareaField, {
      required: 1,
      placeholder: '请在60字内描述工单内容',
    }),
  ]
}
