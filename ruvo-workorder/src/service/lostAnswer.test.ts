/*
 * Checks that a fee order is recognised after a lost answer by being new and having the same
 * lines.
 */
import { expect, test } from 'vitest'
import type { FeeOrder } from '../record/types'
import { feeMadeSince } from './lostAnswer'

const fee = (id: string, price: string, quantity: number) =>
  ({ id, workorderFeeItemList: [{ stuffId: 1, price, quantity }] }) as unknown as FeeOrder

test.each([
  ['one that was there before', [fee('1', '45', 2)], undefined],
  ["a colleague's", [fee('2', '45', 1)], undefined],
  ['the one that was sent', [fee('2', '45', 1), fee('3', '45.00', 2)], '3'],
])('after a lost answer, %s', (_which, fees, found) => {
  // Prices 45, "45" and "45.00" all become 45, so both sides read "1,45,2"; the colleague's reads
  // "1,45,1".
  const sent = JSON.stringify([{ workorderStuffId: '1', price: 45, quantity: 2, accrualFlag: '0' }])
  expect(feeMadeSince(fees, [1], sent)?.id).toBe(found)
})
