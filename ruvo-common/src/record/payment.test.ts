/*
 * Checks the order in which `payProblem` looks for problems: type, then amount, then whether it
 * covers what is due.
 */
import { expect, test } from 'vitest'
import { payProblem, TOO_LITTLE } from './payment'

// With the field left empty, all 123.45 due is paid.
test.each([
  ['', '50', 10, '请选择支付方式'],
  ['0103', '', 0, '请选择支付金额'],
  ['0103', '', null, '请选择支付金额'],
  ['0103', '0', 0, '请选择支付金额'],
  ['0103', '9.99', 10, TOO_LITTLE],
  ['0103', '1000', '123.45', ''],
  ['0103', '', '123.45', ''],
])('type "%s" with an amount of "%s" for %o due: "%s"', (type, amount, feesTotal, problem) =>
  expect(payProblem(type, amount, { feesTotal })).toBe(problem),
)
