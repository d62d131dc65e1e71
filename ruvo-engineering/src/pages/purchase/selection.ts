import { quantityIn, setQuantity, type CartLine } from '#shared'
import type { Id, Stuff } from '../../record/types'

/** A material with how many of it there may be; one that was recorded before has no such limit. */
export interface Choice extends Omit<CartLine, 'quantity'> {
  price: Id
  limit?: number
}

export type Line = Choice & CartLine

interface Used {
  stuffId: Id
  name: string
  price: Id
  unit: string
  quantity: Id
}

export const choiceOf = ({ id, name, price, unit, quantity }: Stuff): Choice => ({
  id,
  name,
  price,
  unit,
  limit: Number(quantity ?? 0),
})

/** What was recorded before is chosen from the start, as far as the list still has it. */
export function takeUsed(selection: Line[], choices: Choice[], used: Used[]) {
  for (const { stuffId: id, name, price, unit, quantity } of used) {
    if (choices.some((choice) => choice.id === id)) {
      setQuantity(selection, { id, name, price, unit }, Number(quantity))
    }
  }
}

/** Gives a material the quantity that the user wishes; answers whether that was more than there is. */
export function choose(selection: Line[], { id, ...choice }: Choice, wished: number, isTyping = false) {
  const { limit = Infinity } = choice
  const isTooMuch = wished > limit && wished > quantityIn(selection, id)
  if (!isTooMuch) setQuantity(selection, { id, ...choice }, wished, isTyping)
  else if (isTyping) setQuantity(selection, { id, ...choice }, limit, true)
  return !isTooMuch
}

/** A field that is left with less than one piece takes its line away. */
export function endTyping(selection: Line[], choice: Choice) {
  if (quantityIn(selection, choice.id) < 1) setQuantity(selection, choice, 0)
}

export const feeItems = (selection: Line[]) =>
  JSON.stringify(selection.map(({ id, unit, quantity }) => ({ stuffId: id, unit, quantity })))
