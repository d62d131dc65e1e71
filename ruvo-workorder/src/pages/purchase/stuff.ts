import { decimal } from '#framework'
import { cartTotal, type CartLine } from '#shared'
import { flagOn, type TenantFlagMap } from '#ui'
import { feedTypes, type FeedType } from '../../pay/charge'
import type { FeeItem, Id, Stuff } from '../../record/types'

/** A material as it can be chosen; `kind` tells who pays for it. */
export interface Choice extends Omit<Stuff, 'feedType'> {
  kind: string
  noNeedToCollect: boolean
  noCharge: boolean
  /** Of a pack: how many of it the pack brings. */
  quantity?: number
}

export type Line = Choice & CartLine

export interface StuffGroup {
  name: string
  isPack: boolean
  stuff: Choice[]
}

type Answered = Stuff & { quantity?: number }

interface AnsweredGroup {
  name?: string
  categoryName?: string
  stuffList?: Answered[]
  itemList?: Answered[]
}

/** The server's list: flat, by category, or made of packs that are taken whole. */
export function groupsOf(result: (Answered | AnsweredGroup)[] | null, flags: TenantFlagMap): StuffGroup[] {
  if (!result?.length) return []
  const kinds = feedTypes(flags)
  const choiceOf = ({ feedType = '', ...stuff }: Answered): Choice => {
    const kind: Partial<FeedType> | undefined = kinds.find(({ key }) => String(key) === String(feedType))
    const { desc = String(feedType), noNeedToCollect = false, noCharge = false } = kind ?? {}
    return { ...stuff, kind: desc, noNeedToCollect, noCharge }
  }
  const isPack = flagOn(flags, 'appUseStuffPackFlag')
  if (!isPack && !flagOn(flags, 'stuffCategoryFlag')) {
    return [{ name: '全部', isPack, stuff: (result as Answered[]).map(choiceOf) }]
  }
  return (result as AnsweredGroup[]).map(({ name, categoryName, stuffList, itemList }) => ({
    name: (isPack ? name : categoryName) ?? '',
    isPack,
    stuff: ((isPack ? itemList : stuffList) ?? []).map(choiceOf),
  }))
}

const STOCKED = 1

/** Only what lies in stock can run out of it. */
export function isOverStock(
  { type, noNeedToCollect, stockAmount }: Choice,
  quantity: number,
  flags: TenantFlagMap,
) {
  const isChecked = flagOn(flags, 'appFeeCheckStockFlag') || flagOn(flags, 'showStockAmountFlag')
  return type === STOCKED && isChecked && !noNeedToCollect && quantity > Number(stockAmount)
}

/** What the customer pays: some materials are free of charge. */
export const feeOf = (cart: Line[]) =>
  cartTotal(
    cart.filter(({ noCharge }) => !noCharge),
    ({ pricePlan }) => pricePlan,
  )

const linesOf = (cart: Line[]) => cart.filter(({ quantity }) => quantity > 0)

export const feeLines = (cart: Line[]) =>
  linesOf(cart).map(({ id, pricePlan, quantity }) => ({
    workorderStuffId: id,
    price: pricePlan,
    quantity,
    accrualFlag: '0',
  }))

/** For a charge under a project, whose screen shows the lines too. */
export const projectLines = (cart: Line[]) =>
  linesOf(cart).map((line, at) => ({
    ...feeLines(cart)[at],
    stuffName: line.name,
    unit: line.itemUnit || line.unit,
  }))

/** The lines of a fee order that is changed, as far as they are still offered. */
export function linesOfOrder(groups: StuffGroup[], items: Record<string, FeeItem>): Line[] {
  const offered = new Map(groups.flatMap(({ stuff }) => stuff.map((choice) => [String(choice.id), choice])))
  return Object.entries(items).flatMap(([id, { quantity, price }]): Line[] => {
    const choice = offered.get(id)
    return choice && Number(quantity) > 0
      ? [{ ...choice, quantity: Number(quantity), pricePlan: price, isShowDetail: false }]
      : []
  })
}

/** Materials that belong to the order in any case enter the cart with a fixed quantity. */
export function addFixed(cart: Line[], groups: StuffGroup[], fixed: { stuffId: Id; quantity: Id }[]) {
  const choices = groups.flatMap(({ stuff }) => stuff)
  for (const { stuffId, quantity } of fixed) {
    if (!Number(quantity) || cart.some(({ id }) => Number(id) === Number(stuffId))) continue
    const choice = choices.find(({ id }) => Number(id) === Number(stuffId))
    if (choice) cart.push({ ...choice, quantity: Number(quantity), disabled: true, isShowDetail: false })
  }
}

const bound = (value: unknown, fallback: number) => Number(value) || fallback

export const boundsOf = ({ priceLower, priceUpper }: Choice): [lower: number, upper: number] => [
  bound(priceLower, 0),
  bound(priceUpper, 99999.99),
]

/** The price that a typed text stands for when the field is left: within its bounds, or the one before. */
export function acceptPrice(typed: string, former: Id, [lower, upper]: [number, number]): Id {
  const text = typed.replace(/[^\d.]/g, '')
  const price = /^\d*\.?\d*$/.test(text) && text ? Number(text) : NaN
  if (Number.isNaN(price) || price > upper) return Number(former) > upper ? upper : former
  if (price < lower) return lower
  const [whole, fraction = ''] = text.split('.')
  return decimal.round(`${whole || 0}.${fraction.slice(0, 2) || 0}`)
}
