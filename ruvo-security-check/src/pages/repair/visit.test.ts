/*
 * Checks when a rectification that has no fault may go out with all others. In each case `faultOf`
 * must find nothing lacking, so `isValidate` hangs only on whether the visit counts as entered or
 * confirmed.
 */
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { getRepairTemplatesObjs } from '../../forms/repairForm'
import { PREFIX } from '../../state'
import { newRectification, rectifications } from './visit'

test.each([
  ['only the customer was corrected', { mobile: '13900001102', isUpdateInfo: true }, false],
  ['the visit has a remark', { remark: '下周再来' }, true],
  ['the inspector has saved it', { mobile: '13900001102', isConfirmed: true }, true],
])('a rectification goes out with all others when %s: %#', (_what, entered, expected) => {
  startRuntime().store.registerModule(PREFIX, { namespaced: true, state: { tenantFlag: {} } })
  // It was not done as demanded the last time, and its next date is still to come.
  const origin = { taskRecordId: 1, handleState: 1, processState: '2', nextRectDate: '2099-01-01' }
  const visit = newRectification(false)
  // Item and origin differ in nothing but `entered`. `mobile` and `isUpdateInfo` are not among the
  // fields compared, so they alone give false; `remark` is one of them, and `isConfirmed` counts
  // without any comparison.
  Object.assign(visit, { groups: getRepairTemplatesObjs(), origin, item: { ...origin, ...entered } })
  expect(rectifications.faultOf(visit)).toBe('')
  expect(visit.item.isValidate).toBe(expected)
})
