/*
 * Builds the read-only view of a finished reading as a list of titled blocks. Form sections are
 * flattened into fields, filtered, and turned into rows with values from the customer's first
 * meter record. The tenant's flags decide whether the account section is among them, and a block
 * naming the reader closes the list.
 */
import { blockIcons } from '#shared'
import {
  flagOn,
  flattenUnits,
  previewRows,
  TemplateFieldType as Type,
  type PreviewItem,
  type PreviewSection,
  type TemplateField,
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

type IsWanted = (field: TemplateField) => boolean

const isShown: IsWanted = ({ viewHidden }) => viewHidden !== 1

/** A finished reading section by section, with who read it. */
export function lastReadingBlocks(customer: Customer, tenantFlag: TenantFlagMap): Block[] {
  // At least one record is needed, since the rows and the reader's name are read from the first.
  const [meter] = customer.recordList
  const given = formGiven({ taskRecord: customer, record: meter, tenantFlag, isPreview: true })
  const rowsOf = (rows: TemplateRow[], isWanted: IsWanted): PreviewItem[] => {
    // Nothing is filled in any more: no field waits for another one, and nobody rates the visit.
    const fields = flattenUnits(rows).map((field) => ({
      ...field,
      relationList: undefined,
      evaluateDataSourceList: undefined,
    }))
    // The server sends the text of a choice beside its code.
    const choices = fields.filter(({ type }) => type === Type.pickerField).map(({ enName }) => enName)
    // With thisReadCondition '02' and thisReadConditionStr '估抄', the row shows 估抄. A choice
    // without its text shows an empty value, not the bare code.
    return previewRows(fields, meter, isWanted).map((row) =>
      choices.includes(row.enName!) ? { ...row, value: meter[`${row.enName}Str`] ?? '' } : row,
    )
  }
  const block = ({ title, titleIcon: icon, templetDetailList }: FormSection, isWanted = isShown) => ({
    title,
    icon,
    dataSource: [{ dataSource: rowsOf(templetDetailList, isWanted) }],
  })
  const reader = [
    { title: '抄表员', value: meter.sysUserName ?? '', type: 0 },
    { title: '抄表员电话', value: meter.sysUserMobile ?? '', type: 0 },
  ]
  // The current reading is filtered out of the second section by its enName. The account section
  // passes a filter that accepts every field, so those with viewHidden 1 appear there too.
  return [
    ...getTaskPreviewTemplatesObjs().map((section) => block(section)),
    block(
      getTaskRecordTemplatesDetailObjs(given)[1],
      (field) => isShown(field) && field.enName !== 'thisMeterNum',
    ),
    ...(flagOn(tenantFlag, 'accountMaintenanceFlag') ? [block(getTaskRecordPart04(given), () => true)] : []),
    block(getTaskRecordPart05(given)),
    { title: '抄表员信息', icon: blockIcons.execution, dataSource: [{ dataSource: reader }] },
  ]
}
