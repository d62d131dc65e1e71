import { deliver, type Attempt } from '#framework'
import type { OrderService } from '#shared'
import { PayState, type PayAnswer, type PayOrderInfo } from '../record/payment'
import type { CollTaskRecord, Id, PayDetail } from '../record/types'
import { call } from './server'

/** The account that is paid. */
export interface Account {
  taskId: Id
  innerUserNo: string
  userNo: string
}

/** An order with the bill that it pays: the same customer may have others. */
export interface BillOrder extends PayOrderInfo {
  account: Account
}

export const isSameBill = (a: Account, b: Account) =>
  String(a.taskId) === String(b.taskId) && a.userNo === b.userNo

/** The server holds the question until the customer has paid. */
const HOLDS = 80_000

export const payDetail = async (account: Account) =>
  (await call<PayDetail | null>('taskUser/payDetail', account)).result

export const requestPayment = async (
  account: Account,
  payType: string,
  feesTotal: Id,
  payMoney: Id,
): Promise<PayAnswer | null> =>
  (await call<PayAnswer | null>('taskUser/pay', { ...account, payType, feesTotal, payMoney })).result

/** WeChat's orders end without asking the customer. */
const WECHAT = ['0103', '0109']

export const billOrders = {
  async ask({ transactionId }) {
    const { result } = await call<{ transactionId: string; payState: number } | null>(
      'taskUser/getPayState',
      { transactionId },
      { timeout: HOLDS },
    )
    const state = Number(result?.payState)
    const hasEnded = state === PayState.paid || state === PayState.closed
    return hasEnded && result?.transactionId === transactionId ? state : undefined
  },
  /** Also when its screen has been left: nobody may pay it later. */
  async close({ transactionId, mchOrderNo, payType }) {
    const params = { transactionId, mchOrderNo, payType }
    const more = { unfiltered: true, outlivesPage: true }
    const { result } = await call<{ state: string } | null>('taskUser/closeOrder', params, more)
    return String(result?.state) === '0' ? PayState.closed : undefined
  },
  asksFirst: ({ payType }) => !WECHAT.includes(payType),
} satisfies OrderService<BillOrder>

export const sendPaySuccessSms = (account: Account) =>
  call('taskUser/sendPaySuccessSms', account, { outlivesPage: true })

/** A visit to a customer who owes. */
export interface Visit {
  userNo: string
  collTaskId: Id
  collRecordId: Id
  /** What came of it: the result, and photos. */
  collParams: Record<string, any>
}

async function isRecorded({ userNo, collTaskId }: Visit) {
  const params = {
    startNum: 0,
    pageSize: 10,
    collState: 1,
    collTaskId,
    userName: '',
    userNo,
    addressDesc: '',
  }
  const { result } = await call<CollTaskRecord[] | null>('collTaskRecord/queryCollRecordList', params)
  return !!result?.some((record) => record.userNo === userNo)
}

export async function recordVisit(visit: Visit, attempt: Attempt) {
  const { collTaskId, collRecordId, collParams } = visit
  const params = { ...collParams, collTaskId, collRecordId, collType: '0' }
  await deliver<unknown, object>({
    attempt,
    content: params,
    send: () => call('collTaskRecord/syncCollRecord', params, { unfiltered: true }),
    find: () => isRecorded(visit),
    // Told otherwise, it is another visit.
    correct: () => {},
  })
}
