/*
 * Follows a changed order through the cart helpers, from the offered groups to fee and stock
 * check, and then tries the reading of typed prices.
 */
import { expect, test } from 'vitest'
import { acceptPrice, addFixed, feeOf, groupsOf, isOverStock, linesOfOrder, type Line } from './stuff'

const flags = {
  stuffFeedTypeFlag: { onOff: true, extra: '[{"key":"2","desc":"保修","noCharge":true}]' },
  showStockAmountFlag: true,
}
const valve = { id: 1, name: '阀', unit: '个', pricePlan: 12.5, type: 1, stockAmount: '5', feedType: '1' }
const ring = { id: 2, name: '圈', unit: '个', pricePlan: '10', type: 2, feedType: '2' }

test('a changed order keeps its prices, fixed materials join it, and free ones cost nothing', () => {
  const groups = groupsOf([valve, ring], flags)
  const item = (quantity: number, price: number) => ({ quantity, price }) as never
  // Item 9 is not offered and drops out; item 1 keeps the order's price of 11 instead of 12.5.
  const cart = linesOfOrder(groups, { 1: item(2, 11), 9: item(1, 1) })
  // Material 1 is in the cart already, so its quantity stays 2 and does not become 9.
  addFixed(cart, groups, [
    { stuffId: '2', quantity: '5' },
    { stuffId: 1, quantity: 9 },
  ])
  expect(cart.map(({ id, quantity, pricePlan, disabled }) => [id, quantity, pricePlan, !!disabled])).toEqual([
    [1, 2, 11, false],
    [2, 5, '10', true],
  ])
  // 2 * 11; the ring's 5 * 10 is left out, as its kind is free.
  expect(feeOf(cart)).toBe(22)
  // Exactly the stock of 5 is still allowed, 6 is not.
  expect([5, 6].map((quantity) => isOverStock(cart[0], quantity, flags))).toEqual([false, true])
  expect(isOverStock(cart[1] as Line, 99, flags)).toBe(false)
})

// Digits past the second are cut, not rounded; 1 is lifted to 2, while 13.7 and unreadable texts
// fall back to 8.
test.each([
  ['3.456', 3.45],
  ['12.5', 12.5],
  ['1', 2],
  ['13.7', 8],
  ['1.2.3', 8],
  ['', 8],
])('"%s" typed as a price between 2 and 12.5, after 8, gives %d', (typed, price) =>
  expect(acceptPrice(typed, 8, [2, 12.5])).toBe(price),
)
