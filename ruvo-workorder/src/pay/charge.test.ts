/*
 * Checks how a charge is worked out from the worker's choice, and how free materials are summed up
 * in a line of text. Each case overrides a few values of one ordinary choice, so its row shows
 * just what matters to it.
 */
import { expect, test } from 'vitest'
import { chargeOf, freeNote, type ChargeChoice } from './charge'

const on = true
const choice = {
  flags: {},
  orderAmount: '100.50',
  prePayAmount: 0,
  usesPrepayment: false,
  isFree: false,
  discount: '',
  payCode: '0103',
}

test.each<[string, Partial<ChargeChoice>, number, boolean, object]>([
  ['by code', {}, 100.5, false, { payCode: '0103' }],
  ['in cash', { payCode: '0000' }, 100.5, true, { payCode: '0000' }],
  [
    'free',
    { flags: { freeOfChargeFlag: on }, isFree: true },
    0,
    true,
    { payCode: '0000', feeType: 1, amountPay: 0 },
  ],
  [
    'covered by the prepayment',
    { prePayAmount: 200, usesPrepayment: true },
    0,
    true,
    { payCode: 'EXPP', feeType: 7, amountPay: 0 },
  ],
  [
    'in part from the prepayment',
    { prePayAmount: 50.2, usesPrepayment: true },
    50.3,
    false,
    { payCode: '0103', feeType: 7, amountPay: 50.3 },
  ],
  [
    'with a discount larger than what is left',
    { flags: { openDiscountAmountFlag: on }, discount: '500', prePayAmount: 50.5, usesPrepayment: true },
    0,
    false,
    { payCode: '0103', discountAmount: 50, feeType: 7, amountPay: 0 },
  ],
  [
    'with another amount',
    { flags: { allowModifyPaidAmount: on }, typed: '80.5' },
    80.5,
    false,
    { payCode: '0103', amountPay: 80.5 },
  ],
])('a charge %s', (_way, more, amount, isAtOnce, params) =>
  expect(chargeOf({ ...choice, ...more })).toMatchObject({ amount, isAtOnce, params }),
)

// The empty text counts as typed, unlike undefined, which falls back to the calculated amount.
test.each(['', '-5', '1.234', '1e3', 'x'])('"%s" typed as the amount is none', (typed) =>
  expect(chargeOf({ ...choice, flags: { allowModifyPaidAmount: on }, typed }).amount).toBeNaN(),
)

test('free materials are told beside the total', () => {
  const item = (price: number, quantity: number, feedType: string) => ({ price, quantity, feedType }) as never
  const types = [{ key: 2, desc: '保修', noCharge: true }]
  // 0.7 × 1.15 is 0.805, and with 20 that makes 20.805, told as 20.81.
  expect(freeNote([item(0.7, 1.15, '1'), item(10, 2, '2')], types)).toBe('合计:20.81元,保修材料金额:20.00元')
  // The free item has quantity 0, so nothing free is left to tell.
  expect(freeNote([item(1, 1, '1'), item(1, 0, '2')], types)).toBe('')
})
