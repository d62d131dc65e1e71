/*
 * Checks that an unpaid material order keeps a visit from being complete, and that a paid one lets
 * it through.
 */
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { PREFIX } from '../../state'
import { inspections } from './keeping'
import { newInspection } from './visit'

test.each([
  [1, '请先支付材料订单', false],
  [2, '', true],
])('a visit whose materials are in payment state %i: %s', (payState, fault, isComplete) => {
  const tenantFlag = { safecheckMaterialFlowFlag: { onOff: true, extra: { payFlag: true } } }
  startRuntime().store.registerModule(PREFIX, { namespaced: true, state: { tenantFlag } })
  const visit = newInspection({})
  const item = { taskRecordId: 1, scStatus: 0, remark: '已换', stuffOrder: { payState } }
  // The origin lacks the remark, so the visit counts as inspected and `isValidate` hangs on the
  // fault alone: state 1 gives false, state 2 true.
  Object.assign(visit, { isReady: true, origin: { taskRecordId: 1 }, item })
  expect(inspections.faultOf(visit)).toBe(fault)
  expect(visit.item.isValidate).toBe(isComplete)
})
