import { askServer } from '#framework'
import type { Id, Stuff, StuffOrder } from '../record/types'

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

const call = async <T>(path: string, params: Record<string, any> = {}) => {
  const options = { url: `/safecheck/mobile/pay/${path}`, params, prefixName: 'safechecknew' }
  return (await askServer<T | null>(options)).result
}

export const loadPrepayments = async (taskRecordId: Id, userNo?: string) =>
  (await call<Prepayments>('prePay/queryPrePayCostType', { taskRecordId, userNo })) ?? {}

export const payTypes = async () => (await call<string[]>('getPayTypeList')) ?? []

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
