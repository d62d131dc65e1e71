import { billTypes, CASH, payMethod, payMethods, type PayMethod } from '#shared'

export const PayState = { open: 0, paid: 2, closed: 3, refunded: 4 } as const

const STATES = ['去缴费', '去缴费', '已缴费', '已关闭', '退款']

export const payStateText = (state: unknown) => STATES[Number(state ?? -1)] ?? '未缴费'

/** Nothing can only be paid in cash. */
export function offeredMethods(allowed: unknown, amount: unknown): PayMethod[] {
  const isNothing = String(amount ?? '') !== '' && Number(amount) === 0
  return isNothing ? [payMethod(CASH, billTypes[CASH])] : payMethods(allowed, billTypes)
}

/** A pay request has made an order, or has settled it at once. */
export interface PayInfo {
  resultCode: string
  /** The code's text; for WeChat's own payment its parameters. */
  prepayCode: string
  transactionId: string
  mchOrderNo: string
}

/** An order keeps the way in which it is paid, whatever is chosen later. */
export interface PayOrder extends PayInfo {
  payType: string
}

export const isMade = ({ resultCode }: PayInfo) => resultCode === 'SUCCESS'
