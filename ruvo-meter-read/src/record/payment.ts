import { billTypes, CASH, payMethod, payMethods, type PayMethod } from '#shared'
import { findField, flagOn } from '#ui'
import { tenantFlags } from '../state'
import { isAllDone } from './access'
import { fieldsOf, show, type Reading } from './reading'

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

/** Both the customer and his utility take payments here. */
export function canPay({ item }: Reading) {
  const { payTypeList } = tenantFlags()
  return (
    !!item.payFlag && flagOn(tenantFlags(), 'payFlag') && Array.isArray(payTypeList) && payTypeList.length > 0
  )
}

/** The form leads to the payment once all meters are done. */
export function offerPayment(reading: Reading) {
  show(findField(fieldsOf(reading), 'toPayPage'), canPay(reading) && isAllDone(reading.item))
}

/** The account as the screens for payments and receipts take it. */
export function accountOf({ item }: Reading) {
  const { taskId, innerUserNo, userName, userNo, addressDesc, address } = item as any
  const { taskRecordId, accountBalance } = item.recordList[0]
  return {
    taskId,
    taskRecordId,
    innerUserNo,
    userInfo: { userName, userNo, address: addressDesc || address, accountBalance },
  }
}
