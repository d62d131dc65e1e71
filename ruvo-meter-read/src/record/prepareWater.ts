/*
 * Shapes a water customer's record for the form, in place. prepareWater first completes each meter
 * from the customer's meterInfoList, then lays the account's totals, balance and signature over
 * the first meter. The object it returns is the one it was given.
 */
import { ULMBase } from '#framework'
import type { Customer, Id } from './types'
import { surplusText } from './waterCharge'

type Account = Customer & Record<string, any>

const REFUSED = 1
const BY_SOMEBODY = 2

/** What the form shows of the account stands with the first meter. */
function accountOf(customer: Account) {
  // An empty cashSurplus falls back to the raw balance, not to the 0 that accountBalance gets.
  const { accountBalance, cashSurplus, signatureType, recordList } = customer
  // Of several signed meters the last one's signature is shown.
  const signed = recordList.filter(({ signature }) => signature).at(-1)
  const figures = ['totalPrice', 'totalUsedQuantity', 'totalUsedPrice', 'totalSewagePrice', 'feesTotal']
  const facts = ['billDateStr', 'mobile', 'remark', 'lastMeterreadDate']
  return {
    ...ULMBase.pick(customer, ...figures, ...facts),
    accountBalance: accountBalance || 0,
    cashSurplus: ULMBase.isEmpty(cashSurplus) ? accountBalance : cashSurplus,
    currYearUseTotal: surplusText(customer.currYearUseTotal),
    signature: signed?.signature ?? (signatureType === REFUSED ? 'false' : ''),
    signature__replace: signatureType === BY_SOMEBODY,
  }
}

/** Spreads what the server knows of a customer and his meters over the fields of the form. */
export function prepareWater(customer: Account): Account {
  const { recordList } = customer
  const isMultiUserNo = new Set(recordList.map(({ userNo }) => userNo)).size > 1
  const known: { meterId: Id; readCondition?: Id; installPosition?: string }[] = customer.meterInfoList ?? []
  recordList.forEach((meter, mIndex) => {
    // Ids come as numbers or texts, so 7 and "7" have to match.
    const own = known.find(({ meterId }) => String(meterId) === String(meter.meterId))
    if (own) Object.assign(meter, ULMBase.pick(own, 'readCondition', 'installPosition'))
    Object.assign(meter, { isMultiUserNo, mIndex, overrangeFlag: false })
    meter.usedQuantity ??= ''
  })
  // Needs at least one meter, as Object.assign throws on an undefined target.
  Object.assign(recordList[0], accountOf(customer))
  return Object.assign(customer, { isMultiUserNo, needUpdateUserMeter: false })
}
