import { decimal, toPlain } from '#framework'

type Figure = number | string | null | undefined

/** A material that was chosen, with how many of it. */
export interface CartLine {
  id: string | number
  name: string
  unit?: string
  quantity: number
  /** Its quantity and price are open for changes. */
  isShowDetail?: boolean
  /** Its quantity is fixed. */
  disabled?: boolean
}

/** What a row of a material list is to show: rows keep no quantity of their own, so both always agree. */
export const quantityIn = (cart: CartLine[], id: CartLine['id']) =>
  cart.find((line) => line.id === id)?.quantity ?? 0

/**
 * Gives a material its quantity. With the first piece a copy of it enters the cart. At 0 its line goes, except while
 * the quantity is being typed: the field that it stands in would vanish under the user's hands.
 */
export function setQuantity<Line extends CartLine>(
  cart: Line[],
  material: Omit<Line, 'quantity'>,
  quantity: number,
  isTyping = false,
) {
  const at = cart.findIndex(({ id }) => id === material.id)
  if (at < 0) {
    if (quantity > 0) cart.push({ ...toPlain(material), quantity, isShowDetail: false } as Line)
  } else if (quantity > 0 || isTyping) {
    cart[at].quantity = quantity
  } else {
    cart.splice(at, 1)
  }
}

/** Price times quantity, to the cent. */
export const amountOf = (price: Figure, quantity: Figure) => decimal.round(decimal.times(price, quantity))

const chosen = <Line extends CartLine>(cart: Line[]) => cart.filter(({ quantity }) => quantity > 0)

/** Pieces, not lines. */
export const cartCount = (cart: CartLine[]) => decimal.sum(...chosen(cart).map(({ quantity }) => quantity))

/** What the cart costs; rounded once, at the end. */
export const cartTotal = <Line extends CartLine>(cart: Line[], priceOf: (line: Line) => Figure) =>
  decimal.round(decimal.sum(...chosen(cart).map((line) => decimal.times(priceOf(line), line.quantity))))
