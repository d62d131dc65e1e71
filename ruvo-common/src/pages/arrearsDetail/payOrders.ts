import { askServer, type RequestOptions } from '#framework'
import type { OrderService } from '#shared'
import { CLOSED, PAID, type PayInfo } from '../../record/payment'

/** The server holds the question until it knows. */
const ANSWERS_WITHIN = 80_000

/** WeChat's orders end without asking the customer. */
const WECHAT = '0103'

/** An order keeps the way in which it is paid, whatever is chosen later. */
export interface PayOrderInfo extends PayInfo {
  payType: string
}

const charge = (call: string, { transactionId }: PayInfo, more: RequestOptions) =>
  askServer({ url: `/tolvar/payCharge/${call}`, prefixName: 'tolvar', params: { transactionId }, ...more })

export const payOrders: OrderService<PayOrderInfo> = {
  async ask(order) {
    const { result } = await charge('getPayState', order, { timeout: ANSWERS_WITHIN })
    const state = Number(result?.payState)
    const isKnown = String(result?.payId) === String(order.transactionId)
    return isKnown && (state === PAID || state === CLOSED) ? state : undefined
  },
  /** Also when its screen has been left: nobody may pay it later. */
  async close(order) {
    await charge('closePayOrder', order, { unfiltered: true, outlivesPage: true })
    return CLOSED
  },
  asksFirst: ({ payType }) => payType !== WECHAT,
}
