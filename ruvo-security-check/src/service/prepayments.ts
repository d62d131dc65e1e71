import type { Id, Stuff, StuffOrder } from '../record/types'
import { call } from './server'

/** What was paid in advance for a work order. */
export interface Prepayment extends StuffOrder {
  ppaId: Id
  /** "2": a work order can be bound to it. */
  preRecordStatus: Id
  preRecordStatusDes: string
  payStateDes: string
  payTypeDes: string
}

export type FeeItem = Stuff & { outOctId: Id }

export interface Prepayments {
  /** "0": something can be paid now; "1": one is chosen. */
  prePayStatus?: Id
  stuffConfigList?: FeeItem[]
  stuffOrderList?: Prepayment[]
}

export const loadPrepayments = async (taskRecordId: Id, userNo?: string) =>
  (await call<Prepayments | null>('pay/prePay/queryPrePayCostType', { taskRecordId, userNo })).result ?? {}

export const payTypes = async () => (await call<string[] | null>('pay/getPayTypeList')).result ?? []

const PAID = 2
const USABLE = '2'

export const isUsable = ({ payState, preRecordStatus }: Prepayment) =>
  Number(payState) === PAID && String(preRecordStatus) === USABLE

/** An order over a fee that is paid in advance. */
export function feeOrder({ outOctId, stuffId, stuffName, price, priceUnit }: FeeItem): StuffOrder {
  const money = { totalMoney: price || 0, payableMoney: price || 0, couponMoney: 0 }
  const line = { count: 1, price, priceUnit, stuffId, stuffName, outOctId, ...money }
  return { stuffOrderId: '', suffList: [line], ...money, photoList: [], remark: '', transactionId: '' }
}
