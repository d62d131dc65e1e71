import { ULMBase } from '#framework'
import {
  flagExtra,
  flagOn,
  TemplateFieldType as Type,
  Utils,
  type Choice,
  type TemplateField,
  type TemplateGroup,
  type TemplateOption,
  type TemplateValue,
  type TenantFlagMap,
} from '#ui'
import { TEMPLATE } from '../../constants'
import { regexChecks } from '../../record/formRules'
import type { Id } from '../../record/types'

/** How the server knows an order that was created as one, and no complaint or enquiry. */
const ORDER = 1

export const SUSPEND_ONCE = 'tp_SuspendWoFlag'

/** A switch counts as set even if its entry is off: only its absence says no. */
export const isSet = (flags: TenantFlagMap, name: string) => !!flags[name]

export const creationTemplate = (flags: TenantFlagMap, operation?: string) =>
  operation === 'RELATION' && isSet(flags, 'supportSuspendOrderFlag')
    ? TEMPLATE.createRelated
    : TEMPLATE.create

interface Drawing {
  flags: TenantFlagMap
  isView: boolean
  /** The type of the order is chosen above the form. */
  hasKind: boolean
}

/** The form with what the tenant adds to the server's description. */
export function creationForm(groups: TemplateGroup[], { flags, isView, hasKind }: Drawing): TemplateGroup[] {
  const photoFlag = 'woMobileProcessingPhotoOriginFlag'
  const sources = (flagOn(flags, photoFlag) && flags[photoFlag].extra) || 'album,camera'
  const prepare = (field: TemplateField): TemplateField => {
    const more: Partial<TemplateField> = {}
    if (field.enName === 'channelUserId') more.type = Type.searchPickerField
    if (field.type === Type.photoField) more.origin = String(sources).split(',')
    if (field.enName === 'typeId' && hasKind) more.addEdit = 0
    if (field.regexList?.length) more.checkFuncList = regexChecks(field)
    if (isView && field.type === Type.searchField) more.type = Type.textField
    return { ...field, ...more }
  }
  return groups.map((group) => ({
    ...group,
    templetDetailList: group.templetDetailList.map((row) =>
      Array.isArray(row) ? (row.map(prepare) as unknown as TemplateField) : prepare(row),
    ),
  }))
}

/** What the screen before knows of the customer, under the names of the form. */
export function knownValues(params: Record<string, any>): TemplateValue {
  const { workorderId, relationId, userName, userNo, residentType, extraParams } = params
  const given = {
    currentWoId: workorderId,
    relationId,
    userName,
    userNo,
    residentType,
    userAddress: params.userAddress || params.addressDesc,
    userPhone: params.userPhone || params.mobile,
  }
  const known = Object.entries(given).filter(([, value]) => !ULMBase.isEmpty(value))
  return { ...Object.fromEntries(known), ...extraParams }
}

/** Which of the known values belong to the customer. */
export const customerValues = (known: TemplateValue) =>
  ['userName', 'userNo', 'residentType', 'userAddress', 'userPhone'].filter((key) => key in known)

/** The first field that this tenant can't do without, and that is empty. */
export function missingField(
  flags: TenantFlagMap,
  template: number,
  fields: TemplateField[],
  form: TemplateValue,
) {
  const flag = 'templetObjectCannotEditAndMustFlag'
  const names: string = (flagOn(flags, flag) && flagExtra(flags, flag)[template]) || ''
  const isEmpty = (value: unknown) => (Array.isArray(value) ? !value.length : ULMBase.isEmpty(value))
  return names
    .split(',')
    .map((name) => fields.find(({ enName }) => enName === name))
    .find((field) => field?.name && isEmpty(form[field.enName]))
}

/** Whether orders of this type are bound to what the customer has paid in advance. */
export function needsPrepayment(flags: TenantFlagMap, typeId: unknown) {
  const flag = 'supportPrePayWithCISFlag'
  const types = flagOn(flags, flag) ? String(flagExtra(flags, flag).prePayTypeIds ?? '') : ''
  return !ULMBase.isEmpty(typeId) && types.split(',').includes(String(typeId))
}

/** The order as the server takes it: the form's fields, and all else that the form carries, as it is. */
export function orderToPost(fields: TemplateField[], form: TemplateValue, data: Record<string, any>) {
  const names = new Set(fields.map(({ enName }) => enName))
  const others = Object.entries(form).filter(([key]) => !names.has(key))
  return { ...Object.fromEntries(others), ...data, orderType: ORDER }
}

/** A customer who was found, in the shapes of the form. Of `former`, the keys of the one before, nothing stays. */
export function filledIn(
  fields: TemplateField[],
  customer: Record<string, any>,
  former: string[],
): TemplateValue {
  const values = { ...Object.fromEntries(former.map((key) => [key, ''])), ...customer }
  const shaped = { ...values }
  Utils.resetTemplatesData(fields, shaped)
  return ULMBase.pick(shaped, ...Object.keys(values))
}

/** Stands for the option above it. */
const ANY = '请选择'

export type Kind = TemplateOption & { templetCode?: Id }

/** Every type that has others below it can be chosen itself. */
export const withAny = (kinds: Kind[]): Kind[] =>
  kinds.map((kind) =>
    kind.children?.length
      ? { ...kind, children: [{ label: ANY, value: kind.value }, ...withAny(kind.children)] }
      : kind,
  )

export const realPath = (path: TemplateOption[]) => path.filter(({ label }) => label !== ANY)

/** What a customer has paid in advance for an order. */
export interface PrePayAcceptRecord {
  ppaId: Id
  payTime: string
  acceptType: Id
  payableAmt: Id
  payStaffName: string
  recordStatus: Id
}

const FREE = '2'

export const isFree = ({ recordStatus }: PrePayAcceptRecord) => String(recordStatus) === FREE

const NO_TEXT_SEARCH = ['meterStatus', 'changeBellows', 'residentType', 'otherDeptFlag']

/** By what customers are looked for; a tenant can have further marks. */
export function customerKeys(flags: TenantFlagMap): Choice[] {
  const flag = 'woQueryUserParamFlag'
  const extra = flagOn(flags, flag) ? ULMBase.tryGetJson(String(flags[flag].extra)) : undefined
  const more = (Array.isArray(extra) ? extra : [])
    .filter(({ value }) => !NO_TEXT_SEARCH.includes(value) && !String(value).includes(','))
    .map(({ label, value }) => ({ text: label, value }))
  const keys = [
    { text: '用户名', value: 'userName' },
    { text: '用户号', value: 'userNo' },
    { text: '手机号', value: 'telephone' },
    { text: '用户地址', value: 'address' },
    ...more,
  ]
  return keys.filter(({ text }, at) => keys.findIndex((key) => key.text === text) === at)
}
