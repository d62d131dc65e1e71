/*
 * Assembles the closing part of an inspection form: photos, paper numbers, remark, helpers,
 * signature and time. Helper functions build the groups that depend on tenant flags, and
 * `evidenceFields` joins them in display order. Some fields start hidden but are in the list from
 * the beginning, so they can be revealed without rebuilding it.
 */
import { flagExtra, flagOn, flagValue, TemplateFieldType, type TemplateField, type TenantFlagMap } from '#ui'
import { evaluateDataSourceList } from '../constants'
import type { RecordFormOptions } from './recordForm'
import { editable, hidden, photoRules, signsOutside, voiceInput } from './switches'

const { clickField, multiPickerField, photoField, signatureField, textareaField, textField } =
  TemplateFieldType

const MOST_PHOTOS = 15
const LONGEST_NUMBER = 50
const LONGEST_REMARK = 200

/**
 * Despite its name the field is free text, limited to 50 characters, so a number may hold letters
 * or leading zeros.
 */
const numberField = (enName: string, name: string, isRequired: boolean): TemplateField => ({
  enName,
  name,
  type: textField,
  placeholder: `请输入${name}`,
  fieldLength: LONGEST_NUMBER,
  required: Number(isRequired),
})

/**
 * Both lists share the limit and the photo rules, and differ in visibility and in the data sent
 * along. A configured count of 0 stays 0, because `??` falls back to 15 only when the count is
 * missing.
 */
function photoFields(tenantFlag: TenantFlagMap, options: RecordFormOptions): TemplateField[] {
  const rules = {
    type: photoField,
    required: 0,
    fieldLength: options.photoCountsObj?.executeList ?? MOST_PHOTOS,
    ...photoRules(tenantFlag),
  }
  return [
    {
      enName: 'responsiblePhotoList',
      name: '责任拍照',
      ...rules,
      ...hidden(true),
      otherData: options.responsibleData,
    },
    { enName: 'photoList', name: '执行拍照', ...rules, ...hidden(false), otherData: options.otherData },
  ]
}

/**
 * Showing and requiring are separate settings: a number that is required but not shown gets no
 * field, so it can't block the form.
 */
function numberFields(tenantFlag: TenantFlagMap): TemplateField[] {
  const rules = flagExtra(tenantFlag, 'taskrecordNumberRequired')
  const fields: TemplateField[] = []
  if (rules.taskrecordNumberShow) {
    fields.push(numberField('taskrecordNumber', '安检单序号', rules.taskrecordNumberRequired))
  }
  if (rules.problemReactNumberShow) {
    const field = numberField('problemReactNumber', '整改单号', rules.problemReactNumberRequired)
    // Present but hidden at first, unlike the inspection number above.
    fields.push({ ...field, ...hidden(true) })
  }
  return fields
}

/**
 * Built anew for each form. The satisfaction '1' is preselected only with the tenant's flag;
 * otherwise the customer has to choose one. `required` is 0 here, so this definition doesn't
 * demand a signature.
 */
const signature = (tenantFlag: TenantFlagMap, options: RecordFormOptions): TemplateField => ({
  enName: 'signature',
  name: '签名',
  type: signatureField,
  title: '对本次安检数据信息确认签字',
  proxyFlag: true,
  refuseFlag: !flagOn(tenantFlag, 'closeRefuseSignatureFlag'),
  externalSignature: signsOutside(options.commonTenantFlag),
  rateDataSourceList: options.rateDataSourceList,
  evaluateDataSourceList,
  defaultEvaluateValue: flagOn(tenantFlag, 'satisfactionDefaultVal') ? '1' : '',
  tip: flagValue(tenantFlag, 'signPrompt') || textOf(tenantFlag.signPrompt),
  ...hidden(false),
  required: 0,
})

/**
 * The signature's tip falls back to the raw flag through this: a string passes, an object or
 * undefined gives ''. It may stand below its use because `signature` runs only when a form is
 * built.
 */
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** What proves the visit: photos, numbers on paper, remark, helpers, the customer's signature. */
export function evidenceFields(tenantFlag: TenantFlagMap, options: RecordFormOptions): TemplateField[] {
  const remark: TemplateField = {
    enName: 'remark',
    name: '备注',
    type: textareaField,
    placeholder: '请输入备注',
    fieldLength: LONGEST_REMARK,
    voice: voiceInput(options.commonTenantFlag),
  }
  const helpers: TemplateField = {
    enName: 'coordinatIds',
    name: '协助人',
    type: multiPickerField,
    dataSourceList: options.coordinatIdList ?? [],
    showSearchbar: true,
    ...editable(1, 1),
  }
  // Read-only and hidden while the form is filled in; `viewHidden` is set apart from that.
  const execTime: TemplateField = {
    enName: 'execTime',
    name: '安检时间',
    type: clickField,
    ...editable(0, 0),
    ...hidden(true),
    viewHidden: 0,
  }
  // The order here is the order of the fields; without the tenant's flag the helpers are left out
  // entirely.
  return [
    ...photoFields(tenantFlag, options),
    ...numberFields(tenantFlag),
    remark,
    ...(flagOn(tenantFlag, 'taskRecordCoordinator') ? [helpers] : []),
    signature(tenantFlag, options),
    execTime,
  ]
}
