/*
 * Carries a record's order for materials through its life: build it, start the payment, ask how it
 * went, close or delete it. All requests share one path prefix and yield the bare result. Reading
 * and building take `isTurn`, and both must get the same value to mean the same kind of order.
 */
import type { OrderService } from '#shared'
import { PayState } from '../record/stuffOrder'
import type { Id, StuffOrder } from '../record/types'
import { call } from './server'

const handle = async <T>(path: string, params: object) =>
  (await call<T>(`pay/handleStuff/${path}`, params)).result

/** Paid in advance for a work order, not for this visit. */
const inAdvance = (isTurn: boolean) => (isTurn ? { stuffType: 1 } : {})

export const currentOrder = (taskRecordId: Id, isTurn: boolean) =>
  handle<StuffOrder | null>('getPayOrderDetail', { taskRecordId, ...inAdvance(isTurn) })

/**
 * Without coupons the payable sum equals the total: an order of 30 goes out as total 30, payable
 * 30, coupon 0. The body travels as one JSON text.
 */
export function buildOrder(taskRecordId: Id, order: StuffOrder, isTurn: boolean) {
  const { remark, photoList, totalMoney, suffList } = order
  const money = { totalMoney, payableMoney: totalMoney, couponMoney: 0 }
  const body = { taskRecordId, remark, photoList, ...money, suffList, ...inAdvance(isTurn) }
  return handle<Id>('buildStuffOrder', { reqJson: JSON.stringify(body) })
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
  handle<PayAnswer>('pay', { payType, stuffOrderId })

/** The server holds a record's order, and the next charge asks for it, also after the end of the app. */
export const codeOrders: OrderService<CodeOrder> = {
  every: 1,
  async ask({ transactionId }) {
    const { payId, payState } = await handle<{ payId: string; payState: number }>('getPayState', {
      transactionId,
    })
    // Created and paying are still undecided and give undefined, as does an answer about another
    // transaction.
    const isOpen = payState === PayState.created || payState === PayState.paying
    return payId === transactionId && !isOpen ? payState : undefined
  },
}

export const closeOrder = (transactionId?: string) => handle('closePayOrder', { transactionId })

export const deleteOrder = (stuffOrderId: Id) => handle('delStuffOrder', { stuffOrderId })
