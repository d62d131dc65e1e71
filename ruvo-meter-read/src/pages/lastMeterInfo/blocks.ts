import { blockIcons } from '#shared'
import {
  flagOn,
  previewRows,
  TemplateFieldType as Type,
  type PreviewItem,
  type PreviewSection,
  type TemplateRow,
  type TenantFlagMap,
} from '#ui'
import { getTaskRecordPart04, getTaskRecordPart05 } from '../../forms/customerSections'
import { getTaskPreviewTemplatesObjs, getTaskRecordTemplatesDetailObjs } from '../../forms/sections'
import { formGiven, type FormSection } from '../../forms/types'
import type { Customer } from '../../record/types'

export interface Block {
  title?: string
  icon?: string
  dataSource: PreviewSection[]
}

/** The server sends the text of a choice beside its code. */
const choices = (rows: TemplateRow[]) =>
  new Set(rows.flat().flatMap(({ type, enName }) => (type === Type.pickerField ? [enName] : [])))

/** A finished reading section by section, with who read it. */
export function lastReadingBlocks(customer: Customer, tenantFlag: TenantFlagMap): Block[] {
  const [meter] = customer.recordList
  const given = formGiven({ taskRecord: customer, record: meter, tenantFlag, isPreview: true })
  const rowsOf = (fields: TemplateRow[], isWanted?: (enName: string) => boolean): PreviewItem[] => {
    const chosen = choices(fields)
    return previewRows(
      fields,
      meter,
      ({ enName, viewHidden }) => (isWanted?.(enName) ?? true) && viewHidden !== 1,
    ).map((row) => (chosen.has(row.enName) ? { ...row, value: meter[`${row.enName}Str`] ?? '' } : row))
  }
  const block = (
    { title, titleIcon: icon, templetDetailList }: FormSection,
    isWanted?: (name: string) => boolean,
  ) => ({
    title,
    icon,
    dataSource: [{ dataSource: rowsOf(templetDetailList, isWanted) }],
  })
  const reader = [
    { title: '抄表员', value: meter.sysUserName ?? '', type: 0 },
    { title: '抄表员电话', value: meter.sysUserMobile ?? '', type: 0 },
  ]
  return [
    ...getTaskPreviewTemplatesObjs().map((section) => block(section)),
    block(getTaskRecordTemplatesDetailObjs(given)[1], (enName) => enName !== 'thisMeterNum'),
    ...(flagOn(tenantFlag, 'accountMaintenanceFlag') ? [block(getTaskRecordPart04(given))] : []),
    block(getTaskRecordPart05(given)),
    { title: '抄表员信息', icon: blockIcons.execution, dataSource: [{ dataSource: reader }] },
  ]
}
