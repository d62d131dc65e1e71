/*
 * Asks the server for an item's fees and their lines, and takes a payment through its steps:
 * loadPayTypes gives the ways to pay, startPayment opens the payment, and isPaid asks whether it
 * has gone through. Lists that come as null turn into empty arrays, so callers can loop over them
 * at once.
 */
import { askServer } from '#framework'
import type { Fee, FeeLine, Id } from '../record/types'

export async function loadFees(projectItemId: Id) {
  const { result } = await askServer<Fee[] | null>({
    url: '/eng/mobile/fee/selectList',
    params: { projectItemId, pageNum: 1, pageSize: 100 },
  })
  return result ?? []
}

export async function loadLines(projectItemId: Id, feeId: Id) {
  const { result } = await askServer<FeeLine[] | null>({
    url: '/eng/mobile/fee/selectDetail',
    params: { projectItemId, feeId, pageNum: 1, pageSize: 100 },
  })
  return result ?? []
}

interface Accepted {
  /** 1 paid, 0 waiting for the customer. */
  payState: number
  payInfo?: { prepayCode: string }
}

interface Payment {
  resultCode: string
  resultMessage?: string
  result?: Accepted
}

const SUCCESS = '100000'

/** The answer has an envelope of its own: the server may have taken the question, but not the payment. */
export async function startPayment(id: Id, chargeType: string, amountPay: string) {
  const params = { id, chargeType, amountPay }
  const { result } = await askServer<Payment>({ url: '/eng/mobile/pay/payment', params })
  // A refusal is thrown with the server's own message. Getting past this line still doesn't mean
  // paid: the result may carry payState 0.
  if (result.resultCode !== SUCCESS) throw new Error(result.resultMessage)
  return result.result
}

export async function isPaid(id: Id) {
  const { result } = await askServer<{ payState: number }>({
    url: '/eng/mobile/pay/getPayState',
    params: { id },
  })
  // A missing result counts as unpaid.
  return result?.payState === 1
}

export async function loadPayTypes() {
  const { result } = await askServer<{ value: string }[] | null>({ url: '/eng/mobile/pay/payTypeList' })
  return (result ?? []).map(({ value }) => value)
}
