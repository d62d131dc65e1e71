/*
 * Checks how `setQuantity` adds, keeps and removes lines, and that counts and totals come out
 * exact for prices given as numbers or text.
 */
import { expect, test } from 'vitest'
import { cartCount, cartTotal, quantityIn, setQuantity, type CartLine } from './cart'

interface Line extends CartLine {
  price: number | string
}

const pipe = { id: 1, name: '波纹管', price: 12.5 }
const ring = { id: 2, name: '管箍', price: '0.1' }
const priceOf = ({ price }: Line) => price

test('a material enters with its first piece, stays while its quantity is typed, and goes at 0', () => {
  const cart: Line[] = []
  // Typing keeps an existing line but creates none, so the pipe enters later, behind the ring.
  setQuantity(cart, pipe, 0, true)
  setQuantity(cart, ring, 3)
  setQuantity(cart, pipe, 2)
  setQuantity(cart, ring, 0, true)
  expect(cart.map(({ id, quantity }) => [id, quantity])).toEqual([
    [2, 0],
    [1, 2],
  ])
  setQuantity(cart, ring, 0)
  expect([quantityIn(cart, 1), quantityIn(cart, 2), cart.length]).toEqual([2, 0, 1])
  // The line is a copy, so its new price must not reach the material.
  cart[0].price = 9
  expect(pipe.price).toBe(12.5)
})

// 1.15 times 0.7 is 0.805 and has to become 0.81; an empty price counts as 0.
test.each([
  [[], 0, 0],
  [
    [
      { ...pipe, quantity: 2 },
      { ...ring, quantity: 1 },
    ],
    3,
    25.1,
  ],
  [[{ ...ring, quantity: 3 }], 3, 0.3],
  [[{ ...pipe, price: 1.15, quantity: 0.7 }], 0.7, 0.81],
  [[{ ...pipe, price: '', quantity: 4 }], 4, 0],
])('%o: %d pieces for %d', (cart: Line[], count, total) => {
  expect([cartCount(cart), cartTotal(cart, priceOf)]).toEqual([count, total])
})
