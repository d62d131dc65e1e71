import type { UserAddrInfo } from '../customer'
import { ULMBase } from '#framework'
import { billTypes } from '#shared'

export const PAID = 2
/** The order ended unpaid. */
export const CLOSED = 3

export interface FeeRecord {
  feeId: string
  feeTypeDes: string
  billDate: string
  feeTotal: number | string
  costTotal?: number | string
}

/** What a customer owes, or how he has paid it. */
export interface ArrearsInfo {
  feeRecordList?: FeeRecord[] | null
  feesTotal?: number | string | null
  payState?: number | string
  payType?: string
  payTime?: string
  payMoney?: number | string
}

/** Of the pay order; the customer's app reads `prepayCode`. */
export interface PayInfo {
  resultCode?: string
  prepayCode: string
  transactionId: string
}

const OFFERED = ['0000', '0103', '0203', '0501', '0502', '0503', '0504', '0505', '0506']

/** The ways to pay that this screen can carry out. */
export const knownTypes: Record<string, string> = Object.fromEntries(
  OFFERED.map((code) => [code, billTypes[code]]),
)

export const belowDue = (amount: unknown, due: unknown) => Number(amount || 0) < Number(due || 0)

export const TOO_LITTLE = '充值金额不能小于应付金额'

/** What the customer pays when the field is left empty: all that is due. */
export const amountOf = (amount: string, { feesTotal }: ArrearsInfo) =>
  Number(ULMBase.isEmpty(amount) ? feesTotal : amount)

/** Why this can't be paid, or the empty text. */
export function payProblem(payType: string, amount: string, arrears: ArrearsInfo) {
  if (!payType) return '请选择支付方式'
  const money = amountOf(amount, arrears)
  if (!money) return '请选择支付金额'
  return belowDue(money, arrears.feesTotal) ? TOO_LITTLE : ''
}

export const payRequest = (
  { userNo, custName, addrDes, contactPhone }: UserAddrInfo,
  payType: string,
  amount: number,
  { feesTotal, feeRecordList }: ArrearsInfo,
) => ({
  payableMoney: amount,
  feesTotal,
  totalMoney: amount,
  userNo,
  userName: custName || '',
  addressDesc: addrDes || '',
  contactPhone: contactPhone || '',
  payType,
  feeIdList: (feeRecordList ?? []).map(({ feeId }) => feeId),
})
