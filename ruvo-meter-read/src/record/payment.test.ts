/*
 * Checks how `orderOf` turns a way of paying and the server's answer into "paid", "failed" or an
 * order still to be paid.
 */
import { expect, test } from 'vitest'
import { orderOf } from './payment'

const payInfo = { resultCode: 'SUCCESS', prepayCode: 'code', transactionId: 'T1', mchOrderNo: 'M1' }
/**
 * Differs from `payInfo` in the result code alone, so the third case fails for that reason only.
 */
const refused = { ...payInfo, resultCode: 'FAIL' }
const [CASH, BY_CODE] = ['0000', '0103']

test.each([
  ['cash whose bill follows later', CASH, { payState: 0, payInfo }, 'paid'],
  ['cash that was booked', CASH, { payState: 2, payInfo }, 'paid'],
  ['cash that was not', CASH, { payState: 0, payInfo: refused }, 'failed'],
  ['a code to be paid', BY_CODE, { payState: 0, payInfo }, { ...payInfo, payType: BY_CODE }],
  ['a code for a bill that is settled', BY_CODE, { payState: 2, payInfo }, 'failed'],
  ['an answer without an order', BY_CODE, { payState: 0 }, 'failed'],
  ['an empty answer', CASH, null, 'failed'],
])('%s', (_, payType, answer, outcome) => {
  // Compares by content, so the merged order may be a new object.
  expect(orderOf(payType, answer)).toEqual(outcome)
})
