import { askServer } from '#framework'
import type { OrderService } from '#shared'
import { PayState } from '../record/stuffOrder'
import type { Id, StuffOrder } from '../record/types'

const call = async <T>(path: string, params: Record<string, any>) => {
  const url = `/safecheck/mobile/pay/handleStuff/${path}`
  const { result } = await askServer<T>({ url, params, prefixName: 'safechecknew', force: true })
  return result
}

/** Paid in advance for a work order, not for this visit. */
const inAdvance = (isTurn: boolean) => (isTurn ? { stuffType: 1 } : {})

export const currentOrder = (taskRecordId: Id, isTurn: boolean) =>
  call<StuffOrder | null>('getPayOrderDetail', { taskRecordId, ...inAdvance(isTurn) })

export function buildOrder(taskRecordId: Id, order: StuffOrder, isTurn: boolean) {
  const { remark, photoList, totalMoney, suffList } = order
  const money = { totalMoney, payableMoney: totalMoney, couponMoney: 0 }
  const body = { taskRecordId, remark, photoList, ...money, suffList, ...inAdvance(isTurn) }
  return call<Id>('buildStuffOrder', { reqJson: JSON.stringify(body) })
}

interface CodeOrder {
  transactionId: string
  prepayCode: string
}

interface PayAnswer {
  payState: number
  payInfo?: CodeOrder
}

export const startPayment = (payType: string, stuffOrderId: Id) =>
  call<PayAnswer>('pay', { payType, stuffOrderId })

/** The server holds a record's order, and the next charge asks for it, also after the end of the app. */
export const codeOrders: OrderService<CodeOrder> = {
  every: 1,
  async ask({ transactionId }) {
    const { payId, payState } = await call<{ payId: string; payState: number }>('getPayState', {
      transactionId,
    })
    const isOpen = payState === PayState.created || payState === PayState.paying
    return payId === transactionId && !isOpen ? payState : undefined
  },
}

export const closeOrder = (transactionId?: string) => call('closePayOrder', { transactionId })

export const deleteOrder = (stuffOrderId: Id) => call('delStuffOrder', { stuffOrderId })
