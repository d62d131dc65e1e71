import { decimal, ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { FeeItem, Id } from '../record/types'

const FREE = '0000'
const BY_PREPAYMENT = 'EXPP'
export const PROJECT = 3

/** What is sent with a charge that is no ordinary one. */
const FeeType = { free: 1, withPrepayment: 7 }

/** What the worker has chosen, and what he may choose from. */
export interface ChargeChoice {
  flags: TenantFlagMap
  /** The amount of the fee order. */
  orderAmount: number | string
  /** What is left of the money that was paid in advance. */
  prePayAmount: number
  usesPrepayment: boolean
  isFree: boolean
  discount: number | string
  /** The amount as it was typed, where the tenant allows it. */
  typed?: string
  payCode: string
}

export interface Charge {
  /** Covered by the prepayment, and what is left to pay after it. */
  deduction: number
  rest: number
  discount: number
  /** What the customer pays now; NaN for what was typed and is no amount. */
  amount: number
  isEditable: boolean
  offersFree: boolean
  offersDiscount: boolean
  offersMethods: boolean
  /** Nobody scans a code: the charge is recorded as paid. */
  isAtOnce: boolean
  params: Record<string, unknown>
}

/** Booked as paid, without a code that the customer scans. */
export const isPaidAtOnce = (payCode: string) => /^(00|EX)/.test(payCode)

const AMOUNT = /^\d+(\.\d{1,2})?$/

/** Everything that hangs on the amount: what is to be paid, what the screen offers, and what the server is told. */
export function chargeOf(choice: ChargeChoice): Charge {
  const { flags, prePayAmount, usesPrepayment, isFree, payCode, typed } = choice
  const on = (name: string) => flagOn(flags, name)
  const orderAmount = decimal.round(choice.orderAmount) || 0
  const deduction = usesPrepayment ? Math.min(prePayAmount, orderAmount) : 0
  const rest = usesPrepayment ? decimal.round(decimal.minus(orderAmount, deduction)) : 0
  const base = usesPrepayment ? rest : orderAmount
  const isCovered = deduction > 0 && rest === 0
  const isEditable = on('allowModifyPaidAmount') && !isFree && !isCovered
  const offersDiscount = on('openDiscountAmountFlag') && !isFree && !isCovered && !on('allowModifyPaidAmount')
  const wanted = Math.max(0, Number(choice.discount) || 0)
  const discount = offersDiscount ? Math.min(decimal.round(wanted), base) : 0
  const asked = isFree ? 0 : decimal.round(decimal.minus(base, discount))
  const amount = isEditable && typed !== undefined ? (AMOUNT.test(typed) ? Number(typed) : NaN) : asked
  const isAtOnce = isFree || isCovered || isPaidAtOnce(payCode)

  const params: Record<string, unknown> = { payCode }
  if (on('allowModifyPaidAmount')) params.amountPay = amount
  if (on('openDiscountAmountFlag')) params.discountAmount = discount
  if (isCovered) params.payCode = BY_PREPAYMENT
  else if (isFree) Object.assign(params, { feeType: FeeType.free, payCode: FREE, amountPay: 0 })
  if (usesPrepayment) Object.assign(params, { feeType: FeeType.withPrepayment, amountPay: amount })

  return {
    ...{ deduction, rest, discount, amount, isEditable, offersDiscount, isAtOnce, params },
    offersFree: !prePayAmount && on('freeOfChargeFlag'),
    offersMethods: !isFree && !isCovered,
  }
}

/** One kind of material by who pays for it. */
export interface FeedType {
  key: Id
  desc: string
  noCharge?: boolean
  /** It need not come from the stock. */
  noNeedToCollect?: boolean
}

export function feedTypes(flags: TenantFlagMap): FeedType[] {
  const extra = flagOn(flags, 'stuffFeedTypeFlag') ? flags.stuffFeedTypeFlag?.extra : undefined
  const types = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  return Array.isArray(types) ? types : []
}

/** The cart names the kind of a material by its text. */
export const feedTypeOf = ({ feedType = '' }: Pick<FeeItem, 'feedType'>, types: FeedType[]) =>
  types.find(({ key, desc }) => [String(key), desc].includes(String(feedType)))

/** The materials of an order that cost the customer nothing, told in one line; the empty text without any. */
export function freeNote(items: FeeItem[], types: FeedType[]) {
  const typeOf = (item: FeeItem) => feedTypeOf(item, types)
  const sum = (list: FeeItem[]) =>
    decimal.fixed(decimal.sum(...list.map((item) => decimal.times(item.price, item.quantity))))
  const free = items.filter((item) => Number(item.quantity) > 0 && typeOf(item)?.noCharge)
  if (!Number(sum(free))) return ''
  const kinds = [...new Set(free.map((item) => typeOf(item)!.desc))]
  return `合计:${sum(items)}元,${kinds.join('、')}材料金额:${sum(free)}元`
}
