/*
 * Builds the household inspection form as ordered groups, together with direct handles to the
 * fields that later rules change. The tenant's flags decide which fields exist, and the options
 * supply their choices and photo data. Once the groups are assembled, they are searched for the
 * names in HANDLES. A handle is the very object that sits in its group, so a change made through
 * it shows in the form; replacing the object in the group would break that link.
 */
import { blockIcons } from '#shared'
import { flagOn, TemplateFieldType, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'
import { customerFields } from './customerFields'
import { evidenceFields } from './evidenceFields'
import customerIcon from './icons/customer.svg'
import { nextRectDay } from './subFields'
import { editable, hidden } from './switches'

const { clickField, multiPickerField, pickerField, timeField } = TemplateFieldType

export interface FormGroup {
  title?: string
  titleIcon?: string
  templetDetailList: TemplateField[]
}

/** What the form needs beside the tenant's switches; a submit reads the values of a form without any of it. */
export interface RecordFormOptions {
  commonTenantFlag?: TenantFlagMap
  safecheckStateList?: TemplateOption[]
  /** Goes along with execution photos, and with those of the responsible. */
  otherData?: Record<string, any>
  responsibleData?: Record<string, any>
  rateDataSourceList?: TemplateOption[]
  coordinatIdList?: TemplateOption[]
  businessSceneList?: TemplateOption[]
  photoCountsObj?: Record<string, number>
}

/** Fields that the rules of the chosen state change in place; some exist only under their switch. */
const HANDLES = [
  'safecheckState',
  'nextRectDate',
  'gasSceneIds',
  'problemList',
  'deviceCollectionRecordList',
  'proAndCollList',
  'responsiblePhotoList',
  'photoList',
  'problemReactNumber',
  'signature',
  'execTime',
  'stuffOrder',
] as const

/**
 * Names that the type promises to be present. The other names of HANDLES are optional in
 * RecordForm, so code that uses them has to allow for undefined.
 */
type Always =
  'safecheckState' | 'responsiblePhotoList' | 'photoList' | 'signature' | 'execTime' | 'stuffOrder'

export type RecordForm = { templatesObjs: FormGroup[] } & Record<Always, TemplateField> &
  Partial<Record<(typeof HANDLES)[number], TemplateField>>

export const CUSTOMER_TITLE = '用户信息'
const OUTCOME_TITLE = '安检情况'

/**
 * One date for the whole record. It starts hidden(false) and not required, and its default comes
 * from the same nextRectDay that dates a single danger.
 */
const nextRectDate = (tenantFlag: TenantFlagMap): TemplateField => ({
  enName: 'nextRectDate',
  name: '下次整改时间',
  type: timeField,
  required: 0,
  clearable: false,
  ...hidden(false),
  timeMin: 'now',
  defaultValue: nextRectDay(tenantFlag),
})

function outcomeFields(tenantFlag: TenantFlagMap, options: RecordFormOptions) {
  // A form built without options still gets the state field, with an empty list.
  const states = options.safecheckStateList ?? []
  const fields: TemplateField[] = [
    {
      enName: 'safecheckState',
      name: '执行情况',
      type: pickerField,
      dataSourceList: states,
      clearable: false,
      defaultValue: states.length > 1 ? states[0].value : '',
    },
  ]
  // With this flag on, each danger carries its own date through dangerSubFields, so the record
  // must not ask for a common one as well.
  const isDatedByProblem = flagOn(tenantFlag, 'estimateRectificationDateFlag')
  if (flagOn(tenantFlag, 'problemProcessFlag') && !isDatedByProblem) fields.push(nextRectDate(tenantFlag))
  if (flagOn(tenantFlag, 'deviceCollectionRequiredByGasLocation')) {
    fields.push({
      enName: 'gasSceneIds',
      name: '用气场景',
      type: multiPickerField,
      required: 0,
      dataSourceList: options.businessSceneList ?? [],
      ...hidden(true),
    })
  }
  return fields
}

/** A cell that opens the editor of a list. */
const listField = (enName: string, name: string): TemplateField => ({
  enName,
  name,
  type: clickField,
  required: 0,
  checkFuncList: [],
  ...editable(1, 1, 1),
  ...hidden(false),
})

/**
 * Tenants that record dangers and devices together get one list cell; the others get two. Only one
 * of the two sets has handles in a given form.
 */
const listFields = (tenantFlag: TenantFlagMap) =>
  flagOn(tenantFlag, 'safeObjectAndCollectionFlag')
    ? [listField('proAndCollList', '信息采集')]
    : [listField('problemList', '问题登记'), listField('deviceCollectionRecordList', '信息采集')]

/** The form of a household's inspection, in five groups; its second to fourth are what is sent. */
export function getTaskRecordTemObj(tenantFlag: TenantFlagMap, options: RecordFormOptions = {}): RecordForm {
  // Present in every form but started with hidden(true), so its handle always exists for the rules
  // to work on.
  const stuffOrder: TemplateField = {
    enName: 'stuffOrder',
    name: '收费',
    type: clickField,
    ...hidden(true),
  }
  // The order matters to code that picks groups by position: customer, outcome, lists, evidence,
  // charge.
  const templatesObjs: FormGroup[] = [
    { title: CUSTOMER_TITLE, titleIcon: customerIcon, templetDetailList: customerFields(tenantFlag) },
    {
      title: OUTCOME_TITLE,
      titleIcon: blockIcons.execution,
      templetDetailList: outcomeFields(tenantFlag, options),
    },
    { templetDetailList: listFields(tenantFlag) },
    { templetDetailList: evidenceFields(tenantFlag, options) },
    { templetDetailList: [stuffOrder] },
  ]
  // The customer group is skipped so that a field there with the same name as a handle cannot be
  // found first.
  const fields = templatesObjs.slice(1).flatMap(({ templetDetailList }) => templetDetailList)
  // A name whose field was left out by its switch still gets an entry, with undefined as its
  // value.
  const handles = HANDLES.map((name) => [name, fields.find(({ enName }) => enName === name)])
  // The result of Object.fromEntries is untyped here, so the compiler does not check that the
  // names in Always were found. Renaming such a field means changing HANDLES and Always too.
  return { templatesObjs, ...Object.fromEntries(handles) }
}
