/*
 * Lists the fields that describe a customer, in a fixed order, for a form that mostly shows and
 * doesn't edit. Each row is a short tuple; tenant flags decide whether some are present, hidden or
 * clickable, and the last line turns the tuples into fields.
 */
import { flagExtra, flagOn, TemplateFieldType, type TemplateField, type TenantFlagMap } from '#ui'
import { editable, hidden } from './switches'

const { annexField, clickField, phoneField, scanField, textareaField, textField } = TemplateFieldType

/**
 * `rest` is spread last when the field is made, so it adds to the three fixed parts.
 */
type Row = [enName: string, name: string, type: number, rest?: Partial<TemplateField>]

/**
 * Shared between rows and calls; they are spread into new objects and not handed out themselves.
 */
const shown = hidden(false)
const away = hidden(true)

/** Who the customer is. What starts out hidden is shown once its text has been found out. */
export function customerFields(tenantFlag: TenantFlagMap): TemplateField[] {
  const isOn = (name: string) => flagOn(tenantFlag, name)
  // Either flag makes the last inspection a field to click on; without both it is closed text.
  const hasEarlier = isOn('showLastRecordFlag') || isOn('showBaseRecordListConfig')
  const hasMaterials = !!flagExtra(tenantFlag, 'materialBindAndScanInspectFlag').inspectMode
  const readOnly = editable(0, 0)
  const closed = editable(0, 0, 0)
  const open = editable(1, 1, 1)

  // A switched-off doorplate is `false` here and filtered out below, so its field is absent,
  // whereas the `away` fields exist and can be shown later.
  const rows: (Row | false)[] = [
    ['userNo', '用户号', clickField, closed],
    ['userName', '用户名', clickField, closed],
    ['insuranceState', '保单状态', textField, { addEdit: 0, ...away }],
    ['mobile', '户主电话', phoneField, readOnly],
    ['contactTel', '联系电话', phoneField, readOnly],
    ['arrearsInfo', '欠费信息', clickField, { ...closed, ...away }],
    [
      'commonMaterialBindInfo',
      '物料绑定信息',
      textareaField,
      { ...closed, ...hidden(!hasMaterials), valueClass: 'common-material-bind' },
    ],
    [
      'lastSafecheckInfo',
      '上次安检信息',
      hasEarlier ? clickField : textareaField,
      { ...(hasEarlier ? open : closed), ...shown, required: 0 },
    ],
    ['addressDesc', '地址', textareaField, readOnly],
    ['updateRemark', '备注', textareaField, readOnly],
    isOn('digitalDoorplateFlag') && [
      'digitalDoorplate',
      '数字门牌',
      scanField,
      { ...editable(1, 1), required: Number(!!flagExtra(tenantFlag, 'digitalDoorplateFlag').required) },
    ],
    ['addrResidentialTypeDesc', '居住性质', textField, readOnly],
    ['insuranceBeginDate', '保险购买日期', textField, { ...readOnly, ...away }],
    ['insuranceEndDate', '保险到期日期', textField, { ...readOnly, ...away }],
    ['netHallBindValue', '是否绑定网厅', textField, { ...readOnly, ...hidden(!isOn('netHallBindFlag')) }],
    ['firstFireDateValue', '表具开始使用日期', textField, { ...readOnly, ...away }],
    ['attachmentList', '附件', annexField, { ...readOnly, ...away }],
  ]
  return rows.filter((row) => !!row).map(([enName, name, type, rest]) => ({ enName, name, type, ...rest }))
}
