/*
 * Builds the form for following up a household's dangers, in one of two variants chosen by
 * isInspect: the repair itself, or a supervisor's look at it. Both begin with the customer's data
 * and end with photos and a remark; the middle differs, and only the repair asks for a signature.
 * The repair form has four groups and the supervisor's has three, because the latter keeps its
 * danger list inside the outcome group. Code that picks groups by position must allow for that.
 */
import { blockIcons } from '#shared'
import { flagOn, TemplateFieldType, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'
import { CUSTOMER_TITLE, type FormGroup } from './recordForm'
import customerIcon from './icons/customer.svg'
import { editable, hidden, photoRules, signsOutside, voiceInput } from './switches'

const {
  clickField,
  phoneField,
  photoField,
  pickerField,
  signatureField,
  textareaField,
  textField,
  timeField,
} = TemplateFieldType

const MOST_PHOTOS = 10
const LONGEST_REMARK = 200

/** What a supervisor's visit is described with; the server names the fields. */
export interface RectificationEnum {
  statusDesc?: string
  wayDesc?: string
  resultDesc?: string
  statusList?: TemplateOption[]
  wayList?: TemplateOption[]
  resultList?: TemplateOption[]
}

export interface RepairFormOptions {
  tenantFlag?: TenantFlagMap
  commonTenantFlag?: TenantFlagMap
  photoOtherData?: Record<string, any>
  photoCountsObj?: Record<string, number>
  /** A supervisor looks at how the dangers were followed up. */
  isInspect?: boolean
  /**
   * Read only when isInspect is set; if it is left out, the built-in names and empty option lists
   * are used.
   */
  rectificationEnum?: RectificationEnum
}

/**
 * The values are strings, and the default '1' in rectification has to match one of them.
 */
const processStates: TemplateOption[] = [
  { label: '已整改', value: '1' },
  { label: '未按照要求完成整改', value: '2' },
  { label: '无法入户', value: '3' },
  { label: '拒绝整改', value: '4' },
]

/**
 * Background data about the customer, closed to editing in each row.
 */
const customer = (): TemplateField[] => {
  const rows: [string, string, number][] = [
    ['userNo', '用户号', clickField],
    ['userName', '用户名', clickField],
    ['mobile', '户主电话', phoneField],
    ['contactTel', '联系电话', phoneField],
    ['time', '上次安检时间', textField],
    ['addressDesc', '地址', textareaField],
    ['execPhotoList', '执行拍照', photoField],
  ]
  // Cells of type clickField pass a third 0 to editable, whereas the other kinds pass two.
  return rows.map(([enName, name, type]) => ({
    enName,
    name,
    type,
    ...(type === clickField ? editable(0, 0, 0) : editable(0, 0)),
  }))
}

/**
 * Both variants use the same field name problemList and differ in the label, so the list can be
 * found by one name in either form.
 */
const problemField = (name: string): TemplateField => ({
  enName: 'problemList',
  name,
  type: clickField,
  required: 0,
  ...editable(1, 1, 1),
  ...hidden(false),
})

/**
 * Starts from the outcome '1', put right, with the date for a next visit set to hidden(false).
 */
const rectification = (): TemplateField[] => [
  {
    enName: 'processState',
    name: '整改情况',
    type: pickerField,
    clearable: false,
    defaultValue: '1',
    dataSourceList: processStates,
  },
  { enName: 'nextRectDate', name: '下次整改时间', type: timeField, timeMin: 'now', ...hidden(false) },
]

/**
 * The rest of the argument after the three descriptions is gathered in lists. A description that
 * is empty, not just missing, falls back to the built-in label, because || is used.
 */
function supervision({ statusDesc, wayDesc, resultDesc, ...lists }: RectificationEnum): TemplateField[] {
  const choice = { type: pickerField, clearable: false }
  return [
    {
      ...choice,
      enName: 'inspectStatus',
      name: statusDesc || '督查情况',
      defaultValue: '1',
      dataSourceList: lists.statusList ?? [],
    },
    {
      ...choice,
      enName: 'problemRectificationWay',
      name: wayDesc || '督查方式',
      dataSourceList: lists.wayList ?? [],
    },
    {
      ...choice,
      enName: 'problemRectificationProcessResult',
      name: resultDesc || '督查结果',
      dataSourceList: lists.resultList ?? [],
      required: 0,
      ...hidden(false),
    },
    problemField('隐患督查'),
  ]
}

/**
 * The photo limit comes from rectificationList, or is 10 when no limit was given. Photos can be
 * required by the tenant's flag for a repair, but for a supervisor required is 0 whatever the flag
 * says.
 */
function evidence(options: RepairFormOptions): TemplateField[] {
  const { tenantFlag = {}, commonTenantFlag, isInspect, photoCountsObj, photoOtherData } = options
  const fields: TemplateField[] = [
    {
      enName: 'photoList',
      name: isInspect ? '督查拍照' : '整改拍照',
      type: photoField,
      fieldLength: photoCountsObj?.rectificationList ?? MOST_PHOTOS,
      required: Number(!isInspect && flagOn(tenantFlag, 'handlePhotoNumConfig')),
      ...photoRules(tenantFlag),
      otherData: photoOtherData,
    },
    {
      enName: 'remark',
      name: '备注',
      type: textareaField,
      placeholder: '请输入备注',
      fieldLength: LONGEST_REMARK,
      voice: voiceInput(commonTenantFlag),
    },
  ]
  // A supervisor's form ends here, before the signature is added.
  if (isInspect) return fields
  return [
    ...fields,
    {
      enName: 'signature',
      name: '签名',
      type: signatureField,
      proxyFlag: true,
      refuseFlag: !flagOn(tenantFlag, 'closeRefuseSignatureFlag'),
      externalSignature: signsOutside(commonTenantFlag),
    },
  ]
}

/** The form of a household whose dangers are put right, or looked at by a supervisor; its first group is not sent. */
export function getRepairTemplatesObjs(options: RepairFormOptions = {}): FormGroup[] {
  // The icon is shared by both variants; the title is added to a copy.
  const outcome = { titleIcon: blockIcons.execution }
  const groups: FormGroup[] = options.isInspect
    ? [{ ...outcome, title: '督查情况', templetDetailList: supervision(options.rectificationEnum ?? {}) }]
    : [
        { ...outcome, title: '整改情况', templetDetailList: rectification() },
        { templetDetailList: [problemField('问题整改')] },
      ]
  // The customer group has to stay first, since it is the one left out of what is sent.
  return [
    { title: CUSTOMER_TITLE, titleIcon: customerIcon, templetDetailList: customer() },
    ...groups,
    { templetDetailList: evidence(options) },
  ]
}
