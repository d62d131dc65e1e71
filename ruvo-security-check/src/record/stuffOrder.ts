import { amountOf, cartTotal, type CartLine } from '#shared'
import type { Stuff, StuffLine, StuffOrder } from './types'

/** Where an order stands at the server. */
export const PayState = { created: 0, paying: 1, paid: 2, closed: 3, refunded: 4 } as const

export interface StuffInCart extends CartLine {
  price: string | number
}

export const asRow = ({ stuffId, stuffName, price, priceUnit }: Stuff) => ({
  id: stuffId,
  name: stuffName,
  unit: priceUnit,
  price,
})

/** The order as it was made, with the prices of that day. */
export const cartOf = (order?: Partial<StuffOrder>): StuffInCart[] =>
  (order?.suffList ?? []).map((line) => ({ ...asRow(line), quantity: line.count }))

export const totalOf = (cart: StuffInCart[]) => cartTotal(cart, ({ price }) => price)

const lineOf = ({ id, name, unit, price, quantity }: StuffInCart): StuffLine => {
  const totalMoney = amountOf(price, quantity)
  const money = { totalMoney, payableMoney: totalMoney, couponMoney: 0 }
  return { stuffId: id, stuffName: name, price, priceUnit: unit, count: quantity, ...money }
}

/** The order that a cart makes of the record's former one; nothing for an empty cart. */
export function orderOf(cart: StuffInCart[], former: Partial<StuffOrder> = {}): StuffOrder | undefined {
  const suffList = cart.filter(({ quantity }) => quantity > 0).map(lineOf)
  if (!suffList.length) return undefined
  const totalMoney = totalOf(cart)
  const { stuffOrderId = '', transactionId = '', photoList = [], remark = '' } = former
  const { payState, payType, attempt } = former
  return {
    stuffOrderId,
    transactionId,
    payState,
    photoList,
    remark,
    payType,
    attempt,
    suffList,
    totalMoney,
    payableMoney: totalMoney,
    couponMoney: 0,
  }
}

const photosOf = ({ photoList }: StuffOrder) =>
  JSON.stringify((photoList ?? []).map(({ photoKey, photoUrl }) => [photoKey, photoUrl]))

/** The server's order is the one on screen: it can be paid as it is. */
export function isStuffOrderEqual(server: StuffOrder, edited: StuffOrder) {
  const isHeld = (line: StuffLine) =>
    edited.suffList.some(
      ({ stuffId, stuffName, price, count }) =>
        String(stuffId) === String(line.stuffId) &&
        stuffName === line.stuffName &&
        Number(price) === Number(line.price) &&
        count === line.count,
    )
  return (
    (server.remark ?? '') === (edited.remark ?? '') &&
    photosOf(server) === photosOf(edited) &&
    Number(server.totalMoney) === Number(edited.totalMoney) &&
    server.suffList.length === edited.suffList.length &&
    server.suffList.every(isHeld)
  )
}

/** What becomes of an order at the server before it is paid. */
export function nextStep(server: StuffOrder | undefined, edited: StuffOrder) {
  if (!server) return 'build'
  const state = Number(server.payState)
  if (state === PayState.paid) return 'done'
  if (state === PayState.paying) return 'replace'
  if (isStuffOrderEqual(server, edited)) return 'pay'
  return state === PayState.created ? 'build' : 'replace'
}
