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
export interface PayOrderInfo extends PayInfo {
  payType: string
}

export interface PayAnswer {
  payState: number
  payInfo?: PayInfo | null
}

/** The order that the customer is still to pay, or whether he has paid. Cash is paid once its order is made. */
export function orderOf(payType: string, answer: PayAnswer | null): PayOrderInfo | 'paid' | 'failed' {
  const { payState, payInfo } = answer ?? {}
  const isCash = payType === CASH
  if (payInfo?.resultCode !== 'SUCCESS' || Number(payState) > (isCash ? PayState.paid : 1)) return 'failed'
  return isCash ? 'paid' : { ...payInfo, payType }
}
