/*
 * Puts together the search fields of the task list: the given ones first, then the order type and
 * the appointment filter where they apply. The result is a function of the form getter, because
 * the paired date fields need the form's current values.
 */
import {
  datePair,
  flagOn,
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateValue,
  type TenantFlagMap,
} from '#ui'
import { field } from '../../lists/actionFields'
import { withPairs } from '../../lists/searchFields'

/**
 * Shared by the relation and the date pair below, which must name the same two fields.
 */
const START = 'appointTimeStart'
const END = 'appointTimeEnd'

const appointments = (form: () => TemplateValue): TemplateField[] => [
  field('是否预约', 'appointFlag', Type.radioField, {
    dataSourceList: [
      { label: '是', value: '1' },
      { label: '否', value: '0' },
    ],
    relationList: [{ relationValue: '1', enNameList: [{ relationEnName: START }, { relationEnName: END }] }],
  }),
  ...datePair(
    form,
    { enName: START, name: '开始时间：', showToday: true },
    { enName: END, name: '截止时间：', showToday: true },
    { messages: ['预约开始时间不能大于预约截止时间', '预约截止时间不能小于预约开始时间'] },
  ),
]

/** By what a worker finds his orders: the server's own fields, and those that the tenant has switched on. */
export const taskFields = (fields: TemplateField[], flags: TenantFlagMap, hasTypes: boolean) => {
  // Made once per call of taskFields and reused each time the returned function runs.
  const types = field('工单类型：', 'typeId', Type.cascadeField, {
    dataSourceUrl: '/datasource/workorderTypeList1',
  })
  return (form: () => TemplateValue): TemplateField[] => [
    ...withPairs(fields)(form),
    ...(hasTypes ? [types] : []),
    ...(flagOn(flags, 'appAppointQueryTaskFlag') ? appointments(form) : []),
  ]
}
