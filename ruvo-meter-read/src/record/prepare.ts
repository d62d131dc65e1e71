/*
 * Turns a customer as the server sends him into the shape the reading form works with, changing
 * the given object in place. prepareCustomer first settles what holds for the customer as a whole,
 * then runs each meter through meterFields, which unpacks the JSON in `extend` and adds card,
 * account and signature fields as the tenant's flags ask. The address remark goes to the first
 * meter at the end.
 */
import { ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import { Access, isCanDoTask } from './access'
import { parseExtras } from './extras'
import { insuranceNow } from './insurance'
import type { Customer, MeterRecord } from './types'

/**
 * Zero counts as known: a balance of 0 in `extend` reaches the form as 0, not as an empty text.
 */
const isPresent = (value: unknown) => !ULMBase.isEmpty(value)

/** Who signed for a record. */
const Signed = { byCustomer: 0, refused: 1, bySomebody: 2 } as const

/** A line that is shown only when the server knows something. */
const line = (name: string, value: unknown, isWanted = true) => {
  // Both keys come back even when nothing is known, so a text the meter already held under that
  // name is overwritten with ''.
  const isShown = isWanted && isPresent(value)
  return { [name]: isShown ? value : '', [`${name}Show`]: isShown }
}

function accountFields(meter: MeterRecord) {
  const {
    insurance,
    beginDate = '',
    endDate = '',
    contactPhone = '',
    insuranceMode = '',
  } = parseExtras(meter)
  // Worked out afresh from the end date at each load; without an end date it is '0'.
  return { insurance: insuranceNow(insurance, endDate), beginDate, endDate, contactPhone, insuranceMode }
}

/** A card that was never asked about holds nothing. */
function cardFields({ meterModelFlag, valveControlMode, cardResidualQuantity, magcardBalance }: MeterRecord) {
  // The flag may come as 1 or "1", but the mode is compared as text.
  if (Number(meterModelFlag) !== 1) return {}
  if (valveControlMode === '2') return { cardResidualQuantity: cardResidualQuantity || 0 }
  return valveControlMode === '1' ? { magcardBalance: magcardBalance || 0 } : {}
}

/** Where a reader may still choose the date, the form offers today's; a finished record must not be given one. */
const manualDate = (manualMeterReadTime: string | undefined, isEditable: boolean) =>
  manualMeterReadTime || !isEditable ? { manualMeterReadTime: manualMeterReadTime ?? '' } : {}

/**
 * The order of the spread matters: accountFields comes after the plain contactPhone, so under
 * accountMaintenanceFlag the key is set even without a number.
 */
function meterFields(meter: MeterRecord, customer: Customer, flags: TenantFlagMap, isEditable: boolean) {
  const extras = parseExtras(meter)
  const hasBalance = isPresent(extras.balance)
  const { signatureType } = customer
  return {
    accountBalance: hasBalance ? extras.balance : '',
    accountBalanceTime: hasBalance ? customer.createTime : '',
    ...(isPresent(extras.contactPhone) ? { contactPhone: extras.contactPhone } : {}),
    ...line('changeRemark', extras.remark),
    ...line('meterRemark', extras.meterRemark),
    ...manualDate(extras.manualMeterReadTime, isEditable),
    ...line('priceDesc', extras.userPriceDesc, !flagOn(flags, 'hideUserPriceDescFlag')),
    ...(flagOn(flags, 'accountMaintenanceFlag') ? accountFields(meter) : {}),
    ...line('meterCount', extras.meterCount),
    isMeterBox: isPresent(extras.isMeterBox) ? String(extras.isMeterBox) : '',
    ...cardFields(meter),
    overrangeFlag: !!meter.overrangeFlag,
    signature: meter.signature || (signatureType === Signed.refused ? 'false' : ''),
    signature__replace: signatureType === Signed.bySomebody,
    signature__evaluate: meter.commentLevel,
  }
}

/** Spreads what the server knows of a customer over the fields of the form. */
export function prepareCustomer(customer: Customer, flags: TenantFlagMap) {
  const isEditable = isCanDoTask(customer) === Access.edit
  const isMultiUserNo = new Set(customer.recordList.map(({ userNo }) => userNo)).size > 1
  customer.isMultiUserNo = isMultiUserNo
  for (const meter of customer.recordList) {
    Object.assign(meter, meterFields(meter, customer, flags, isEditable), { isMultiUserNo, spanMutiCyc: 0 })
    // The correction starts from the present number in a field of its own, so meterNo keeps the
    // server's value.
    if (flagOn(flags, 'meterNoEditFlag')) meter.meterNoTemp = meter.meterNo
  }
  const [first] = customer.recordList
  if (first) first.addressRemark = customer.addressRemark
  return customer
}
