/*
 * Checks the comparison of a counter code with a batch, and the text sent back.
 */
import { expect, test } from 'vitest'
import { confirmation, mismatch, type HandoverBatch } from './handover'

const batch: HandoverBatch = {
  sysUserId: '8001',
  realPayMoneySum: 100,
  realPayNum: 3,
  paySource: 'P0203',
  payType: '0000',
}
const TAIL = '核对不成功，请检查'

// Sums compare as numbers, so "100.0" equals 100, while the count "3" differs from 3. A null sum
// counts as NaN, not 0.
test.each([
  [{ ...batch, realPayMoneySum: '100.0' }, ''],
  [{ ...batch, realPayNum: '3' }, `总笔数${TAIL}`],
  [{ ...batch, realPayMoneySum: null, realPayNum: 2 }, `总金额/总笔数${TAIL}`],
  [{}, `外勤员/总金额/总笔数/费用来源/支付方式${TAIL}`],
  [null, `外勤员/总金额/总笔数/费用来源/支付方式${TAIL}`],
])('a code that says %o: "%s"', (code, problem) => expect(mismatch(code as never, batch)).toBe(problem))

// Compared as text, because the key order matters too.
test('the confirmation has the counter code as it was read', () => {
  const code = { ...batch, realPayMoneySum: '100.0', handoverNo: 'N1', receiverId: 7 }
  expect(confirmation(code, batch)).toBe(
    '{"realPayNum":3,"realPayMoneySum":"100.0","receiverId":7,"handoverNo":"N1","paySource":"P0203","payType":"0000"}',
  )
})
