/*
 * Checks which status text is shown for an insurance, and how amounts and end dates are computed
 * at their edges.
 */
import { expect, test } from 'vitest'
import { expiryDate, insuranceAmount } from './insurance'
import { withStatus } from './insured'

// Seen from 2026-05-01, the end on 05-11 is 10 days off and so within the 15 days of `SOON`. An
// end that is no date parses to NaN, which fails both comparisons and so counts as in force.
test.each([
  ['1', '2026-05-11', '即将失效'],
  ['1', '2026-04-01', '即将失效'],
  ['1', '2026-12-01', '投保中'],
  ['1', undefined, '投保中'],
  ['2', '2026-05-02', '投保中'],
  ['', '2026-04-01', '已失效'],
  ['', '2026-05-11', '即将失效'],
  ['', undefined, '未知'],
  ['', '明年', '投保中'],
])('status "%s" with its end on %s is shown as %s', (insureStatus, insuranceExpireDate, text) => {
  const record = { ocrId: '1', insureStatus, insuranceExpireDate, insureStatusDes: '投保中' }
  // A fixed clock keeps the rows from changing their outcome as time passes.
  expect(withStatus(record, Date.parse('2026-05-01')).insureStatusDes).toBe(text)
})

test('an amount to the cent, and an end in a shorter month', () => {
  expect([insuranceAmount(12.5, '3'), insuranceAmount(undefined, 3), insuranceAmount(1, '1.5')]).toEqual([
    '37.50',
    '',
    '',
  ])
  expect(['2023-01-31', '2024-03-15', ''].map((date, at) => expiryDate(date, [13, 12, 1][at]))).toEqual([
    '2024-02-29',
    '2025-03-15',
    '',
  ])
})
