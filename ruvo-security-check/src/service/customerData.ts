import { ulmic } from '#framework'
import { flagExtra, Utils, type TemplateField, type TenantFlagMap } from '#ui'
import { USER_DICT_TYPES } from '../constants'
import { getUserInfoTemplatesObj } from '../forms/customerForm'
import { getMeterInfoTemplatesObj, showsTags } from '../forms/meterForm'
import type { Id } from '../record/types'
import { customerFormFields } from './customerFields'
import { dictionaries, type Dictionaries } from './referenceData'
import { call } from './server'

/** Which fields the tenant lets an inspector correct; nothing when he may correct none. */
export function editableFields(tenantFlag: TenantFlagMap) {
  const { onOff, value } = tenantFlag.userEditFieldConfig ?? {}
  if (!onOff) return undefined
  const { userField = [], meterField = [] } = JSON.parse(value || '{}')
  return { userField, meterField } as { userField: string[]; meterField: string[] }
}

/** The forms for a customer and his meters, with the options of the customer's own type. */
export async function correctionForms(tenantFlag: TenantFlagMap, userType: unknown, isCasual: boolean) {
  const lists = await dictionaries(false, USER_DICT_TYPES).catch((failure): Dictionaries => {
    // What was not downloaded can't be asked for in the cellar: its codes stay, and the rest can be corrected.
    if (ulmic.store.state.ulmic.offline) return {}
    throw failure
  })
  const fields = await customerFormFields()
  const editable = editableFields(tenantFlag)
  const customer = getUserInfoTemplatesObj(tenantFlag, {
    fields,
    customerTypes: lists[6],
    subTypes: (lists[47] ?? []).filter(({ parentKey }) => String(parentKey) === String(userType)),
    editable: editable?.userField,
  })
  const meter = getMeterInfoTemplatesObj(tenantFlag, {
    meterTypes: lists[3],
    inletDirections: lists[13],
    materials: lists[50],
    editable: editable?.meterField,
    hasTags: isCasual || showsTags(tenantFlag),
  })
  return {
    customer: customer.templetDetailList as TemplateField[],
    meter: meter.templetDetailList,
    gasTypes: lists[2] ?? [],
  }
}

export type CorrectionForms = Awaited<ReturnType<typeof correctionForms>>

/** The customer's corrected data as they are sent: what he is charged by is not the inspector's to change. */
export function customerValues(tenantFlag: TenantFlagMap, fields: TemplateField[], form: object) {
  const values = Utils.getTemplatesData(fields, form)
  delete values.gasTypeDes
  delete values.userType
  if (!flagExtra(tenantFlag, 'userSubTypeOperFlag').subEdit) delete values.custSubType
  return values
}

interface Bound {
  meterId: Id
}

/** The other meters that carry this tag. */
export async function boundMeters(rfIds: string, meterId: Id) {
  const texts = { unanswered: '网络异常' }
  return (await call<Bound[] | null>('scatter/isRfIdRepeat', { rfIds, meterId }, { texts })).result ?? []
}

/** What a meter has been charged for. */
export type Figures = Record<string, { [figure: string]: unknown }>

interface Bought {
  totalBuygasQuantity?: Id
  meterMap?: Figures
}

/** What the customer has bought: in all, and by meter. */
export async function purchaseFigures(userNo: string, addressId?: Id) {
  const { result } = await call<Bought | null>('user/getMeterList', { userNo, addressId })
  return { total: result?.totalBuygasQuantity, figures: result?.meterMap ?? {} }
}

interface Charged {
  meterId: Id
  totalBuygasAmount: unknown
  lastBuyDate: unknown
  totalBuygasQuantity: unknown
  lastMeterReading: unknown
}

/** The same, from the billing side itself. */
export async function freshFigures(userNo: string): Promise<Figures> {
  const { result } = await call<Charged[] | null>('queryRealTimeMeterBuyGasQuantityFromPre', { userNo })
  return Object.fromEntries(
    (result ?? []).map(({ meterId, lastMeterReading, ...figures }) => [
      meterId,
      { ...figures, lastMeterreadNum: lastMeterReading },
    ]),
  )
}
