/*
 * Builds the customer's section as one ordered list of rows, in which tenant switches, the
 * supplement mode and the customer's own data decide what appears. The phone fields and the period
 * rows come from helpers whose results are spread into their places. Conditional entries turn into
 * false when they don't apply and are filtered out at the end, so the order in the list is the
 * order on the card. Some fields are always present but hidden in all modes.
 */
import { flagExtra, flagOn, TemplateFieldType as Type, type TemplateRow } from '#ui'
import userIcon from './icons/user.svg'
import { edit, field, hidden, type FormGiven, type FormSection } from './types'

/**
 * Says nothing of the done mode, where the form's own setting stays; LOCKED sets that mode to 0 as
 * well.
 */
const READ_ONLY = edit(0, 0)
const LOCKED = edit(0, 0, 0)
const ALWAYS = edit(1, 1, 1)

/**
 * The two numbers follow different rules: a supplement locks contactPhone, while mobile depends on
 * userAddEditFlag alone.
 */
const phones = ({ tenantFlag, isSupplement }: FormGiven) => {
  const { editContactPhone } = tenantFlag
  const mobile = flagOn(tenantFlag, 'userAddEditFlag') ? ALWAYS : LOCKED
  // Compared as text, so 1 and '1' both open the field; a value such as 0 or 2 keeps it locked.
  const contact = String(editContactPhone) === '1' && !isSupplement ? ALWAYS : LOCKED
  return [
    field('手机号', 'mobile', Type.phoneField, mobile, { fieldLength: 15 }),
    field('联系电话', 'contactPhone', Type.phoneField, contact, hidden(editContactPhone === ''), {
      fieldLength: 15,
    }),
  ]
}

/** The period beside the account, or the figures that a tenant wants who lets the reading set its condition. */
function periodRows({ taskRecord, tenantFlag }: FormGiven): TemplateRow[] {
  const click = (name: string, enName: string, more = {}) =>
    field(name, enName, Type.clickField, READ_ONLY, more)
  // Checked first, so with this switch on even a customer with isMultiUserNo gets the three
  // figures, and last month's usage is not added.
  if (flagOn(tenantFlag, 'checkMeterConditionFlag')) {
    return [
      [
        click('月份', 'meterreadPeriod', { style: { whiteSpace: 'nowrap' } }),
        click('余额', 'accountBalance'),
        click('年用量', 'totalBuygasQuantity'),
      ],
    ]
  }
  // Here the period stands alone: neither the balance nor the time of its update is shown.
  if (taskRecord.isMultiUserNo) return [[click('抄表期间', 'meterreadPeriod')]]
  const rows: TemplateRow[] = [
    [click('抄表期间', 'meterreadPeriod'), click('帐户余额', 'accountBalance')],
    field('帐户余额更新时间', 'accountBalanceTime', Type.scanField, READ_ONLY),
  ]
  // Reached only in the ordinary case, after both early returns above.
  if (flagOn(tenantFlag, 'lastMonthUsedQuantityShowFlag'))
    rows.push([click('上月用量', 'lastMonthUsedQuantity')])
  return rows
}

/** Who the customer is and how he stands with the utility. */
export function getTaskRecordPart01(given: FormGiven): FormSection {
  const { taskRecord, tenantFlag, isSupplement } = given
  // In a supplement each switch asked through this counts as off, whatever the tenant has set;
  // phones asks flagOn directly and so escapes this rule.
  const isOn = (name: string) => !isSupplement && flagOn(tenantFlag, name)
  // A new conditional row must yield false, not undefined, to fit this type, hence the double
  // negation before inspectMode. The last row looks at the first meter only and needs its
  // recordState to be the number 0.
  const rows: (TemplateRow | false)[] = [
    isOn('showBillFlag') && field('账户详情', 'showBill', Type.clickField, ALWAYS),
    field('用户名', 'userName', Type.clickField, READ_ONLY),
    field('保单状态', 'insuranceState', Type.textField, { addEdit: 0 }, hidden(true)),
    ...phones(given),
    field('地址', 'addressDesc', Type.textareaField, READ_ONLY),
    isOn('materialBindAndScanInspectFlag') &&
      !!flagExtra(tenantFlag, 'materialBindAndScanInspectFlag').inspectMode &&
      field('物料绑定信息', 'commonMaterialBindInfo', Type.textareaField, LOCKED, {
        valueClass: 'common-material-bind',
      }),
    isOn('appProblemProcessInspectFlag') &&
      field('上次入户安检信息', 'lastSafeCheckInspectInfo', Type.textareaField, LOCKED),
    isOn('appProblemProcessInspectFlag') &&
      field('上次督改情况', 'lastSafeCheckInspectResult', Type.textareaField, LOCKED),
    ...(isSupplement ? [] : periodRows(given)),
    isOn('canSafecheckVerifyFlag') && field('是否可安检', 'isCanSafecheckInfo', Type.clickField, LOCKED),
    isOn('showLastSafecheckFlag') && field('上次安检信息', 'lastSafecheckInfo', Type.clickField, ALWAYS),
    isOn('showLastSafecheckFlag') && field('最后安检操作', 'finalSafecheckInfo', Type.clickField, LOCKED),
    field('使用性质', 'consumpattrAndPrice', Type.clickField, LOCKED, hidden(true), { required: 0 }),
    field('上次缴费日期', 'lastPaymentDate', Type.textField, READ_ONLY, hidden(true), { style: { flex: 7 } }),
    field('是否代扣', 'withholdRelation', Type.textField, READ_ONLY, hidden(true)),
    field('地址备注', 'addressRemark', Type.textField, LOCKED, { autosize: true }),
    isOn('showNotEnteredReasonFlag') &&
      field('未入户原因', 'notEnteredReason', Type.pickerField, {
        clearable: true,
        dataSourceList: [],
      }),
    !taskRecord.isMultiUserNo &&
      !isSupplement &&
      field('欠费信息', 'userArrearageInfo', Type.clickField, ALWAYS),
    field('用气性质', 'proName', Type.clickField, READ_ONLY, hidden(true)),
    isOn('outSpanMultiCycFlag') && field('最后欠费时间', 'costProduceDate', Type.textField, READ_ONLY),
    isOn('outSpanMultiCycFlag') &&
      taskRecord.recordList?.[0]?.recordState === 0 &&
      field('是否跨周期抄表', 'spanMutiCyc11', Type.clickField, READ_ONLY),
  ]
  return { title: '用户信息', titleIcon: userIcon, templetDetailList: rows.filter((row) => !!row) }
}
