/*
 * Builds the form fields that dialogs about an order share: a general builder with defaults, and
 * on top of it the fields for choosing a worker and for giving a reason.
 */
import { TemplateFieldType as Type, type TemplateField } from '#ui'

/**
 * `more` is spread last, so it can replace the defaults, `addEdit` included.
 */
export const field = (
  name: string,
  enName: string,
  type: number = Type.textField,
  more: Partial<TemplateField> = {},
): TemplateField => ({ ...{ name, enName, type, addEdit: 1 }, ...more })

/**
 * One object stands in all dialogs that use it: copy it before changing anything in it.
 */
export const remark = field('备注', 'remark')

const picker = (name: string, enName: string, dataSourceUrl: string) =>
  field(name, enName, Type.pickerField, { required: 1, showSearchbar: true, dataSourceUrl })

/** Who is to do an order. With a group first, only its people are offered. */
export function workerFields(type: number, names: [group: string, person: string], hasGroup = true) {
  const groups = `/workorder/mobile/organization/selectDealGroup?type=${type}`
  const people = `/workorder/mobile/organization/queryDealUserList?type=${type}`
  // Without a group the address carries no `acceptGroupId`, so people are asked for by `type`
  // alone.
  if (!hasGroup) return [picker(names[1], 'acceptPersonId', people)]
  return [
    picker(names[0], 'acceptGroupId', groups),
    picker(names[1], 'acceptPersonId', `${people}&acceptGroupId`),
  ]
}

/** Why an order is given back. */
export const returnFields = () => [
  field('退单原因', 'reason', Type.cascadeField, { dataSourceUrl: '/datasource/returnReasonList' }),
  remark,
]
