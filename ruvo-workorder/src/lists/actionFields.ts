import { TemplateFieldType as Type, type TemplateField } from '#ui'

const picker = (enName: string, name: string, dataSourceUrl: string): TemplateField => ({
  enName,
  name,
  type: Type.pickerField,
  required: 1,
  showSearchbar: true,
  dataSourceUrl,
})

export const remark: TemplateField = { enName: 'remark', name: '备注', type: Type.textField }

/** Who is to do an order. With a group first, only its people are offered. */
export const workerFields = (type: number, names: [group: string, person: string], hasGroup = true) => {
  const people = `/workorder/mobile/organization/queryDealUserList?type=${type}`
  const group = picker(
    'acceptGroupId',
    names[0],
    `/workorder/mobile/organization/selectDealGroup?type=${type}`,
  )
  const person = picker('acceptPersonId', names[1], hasGroup ? `${people}&acceptGroupId` : people)
  return hasGroup ? [group, person] : [person]
}

/** Why an order is given back. */
export const returnFields = (): TemplateField[] => [
  {
    enName: 'reason',
    name: '退单原因',
    type: Type.cascadeField,
    dataSourceUrl: '/datasource/returnReasonList',
  },
  remark,
]
