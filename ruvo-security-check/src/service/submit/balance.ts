/*
 * Sends the balances noted for a household's meters in a request of their own, and does nothing
 * unless the tenant shows balances and the record's are complete.
 */
import { flagOn, type TenantFlagMap } from '#ui'
import { isComplete } from '../../record/balance'
import type { WorkingRecord } from '../../record/workingRecord'
import { call } from '../server'

const COMPLETE = 2
const SECURITY_CHECK = 1

export async function sendBalance(tenantFlag: TenantFlagMap, record: WorkingRecord) {
  const isDone = record.safeMeterBalanceQuantityStatus === COMPLETE
  if (!flagOn(tenantFlag, 'showMeterBalanceQuantity') || !isDone) return
  const { taskRecordId, userNo, userName, addressDesc, mobile, telephone } = record
  // Rows that are not complete are dropped one by one. The rest go out with their `type` repeated
  // as `meterBigType`.
  const rows = (record.safeMeterBalanceQuantityInfoList ?? []).filter(isComplete)
  const req = {
    safeMeterBalanceQuantityInfos: rows.map((row) => ({ ...row, meterBigType: row.type, taskRecordId })),
    recordType: SECURITY_CHECK,
    userNo,
    userName,
    addressDesc,
    mobile: mobile || '',
    telephone: telephone || '',
  }
  await call(
    'meterBalanceQuantity/add',
    { req: JSON.stringify(req), isNewVersion: true },
    { texts: { failed: '更新表余量信息失败，', unanswered: '更新表余量信息失败' } },
  )
}
