/*
 * Pins down which differences make two drafts count as different. Each row of the table lays its
 * before and after fields over one shared household record, so only the named fields can decide
 * the result. The second test does the same for rectifications, with and without the mark of a
 * corrected customer.
 */
import { sameDraft } from '#framework'
import { expect, test } from 'vitest'
import { RepairCacheModel, TaskRecordCacheModel } from '.'

const record = {
  taskRecordId: 1,
  userName: '陈知微',
  meterList: [{ data: { meterNo: 'M1' } }],
  safeMeterBalanceQuantityInfoList: [{ totalUsedQty: 3, wordWheelQuantity: '' }],
}
/**
 * With status 2, '12' against '21' is a different draft; with the status left undefined, the same
 * pair counts as equal.
 */
const balances = (wordWheelQuantity: string, safeMeterBalanceQuantityStatus?: number) => ({
  safeMeterBalanceQuantityStatus,
  safeMeterBalanceQuantityInfoList: [{ totalUsedQty: 3, wordWheelQuantity }],
})

test.each([
  ['nothing', {}, {}, true],
  ['the time of the inspection', {}, { execTime: '2026-01-01 10:00:00' }, true],
  ['the helpers', {}, { coordinatIds: '8002' }, false],
  ['a corrected meter', {}, { meterList: [{ data: { meterNo: 'M1', isUpdateInfo: true } }] }, false],
  ['a corrected reading', balances('12', 2), balances('21', 2), false],
  ['what the billing side says', balances('12'), balances('21'), true],
  ['all tags taken away', {}, { offlineTagIds: '' }, false],
  ['a safety check without findings', {}, { securityCheckDone: true }, false],
])('a household record is another one by %s: %#', (_, before, after, isSame) => {
  expect(sameDraft(TaskRecordCacheModel, { ...record, ...before }, { ...record, ...after })).toBe(isSame)
})

test('once a customer was corrected offline, each of his fields counts', () => {
  const corrected = { ...record, isUpdateInfo: true, doorplate: '3' }
  // The doorplate is not among the model's fixed fields, so it is ignored while the first draft
  // lacks isUpdateInfo.
  expect(sameDraft(RepairCacheModel, record, { ...record, doorplate: '3' })).toBe(true)
  expect(sameDraft(RepairCacheModel, corrected, { ...corrected, doorplate: '4' })).toBe(false)
  expect(sameDraft(RepairCacheModel, corrected, { ...corrected, costTime: 90 })).toBe(true)
})
