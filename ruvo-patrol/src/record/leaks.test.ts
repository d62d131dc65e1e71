/*
 * Checks which amounts are refused and when two times count as out of order.
 */
import { expect, test } from 'vitest'
import { checkConcentration, checkPipeLength, isOutOfOrder } from './leaks'

test('concentrations have six decimals at most, lengths two', () => {
  // A check returns something truthy for a text it refuses, so the filter keeps those.
  const refused = (texts: string[], check: typeof checkPipeLength) => texts.filter((text) => check('', text))
  expect(refused(['', '0.5', '12.345678', '05', '1.', '-1', '1.0000001'], checkConcentration)).toEqual([
    '05',
    '1.',
    '-1',
    '1.0000001',
  ])
  expect(refused(['12.5', '12.555'], checkPipeLength)).toEqual(['12.555'])
})

test('the second time must not lie before the first', () => {
  // Compared as text, which works since both are zero-padded from the year down.
  const [early, late] = ['2026-05-04 08:00', '2026-05-04 09:30']
  expect([isOutOfOrder(late, early), isOutOfOrder(early, late)]).toEqual([true, false])
  expect([isOutOfOrder(early, early), isOutOfOrder(early)]).toEqual([false, false])
})
