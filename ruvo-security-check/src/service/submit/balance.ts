import { ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { MeterBalance } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'
import { send } from './ask'

const COMPLETE = 2
const SECURITY_CHECK = 1

/** The readings without which a meter of a kind has no balance. */
const NEEDED: Record<number, (keyof MeterBalance)[]> = {
  1: ['wordWheelQuantity', 'meterBalanceQuantity'],
  2: ['liquidCrystalQuantity', 'meterBalanceAmt'],
  3: ['meterBalanceAmt', 'wordWheelQuantity', 'liquidCrystalQuantity'],
  4: ['wordWheelQuantity'],
}

const isRead = (row: MeterBalance) =>
  !!NEEDED[row.type] && NEEDED[row.type].every((reading) => !ULMBase.isEmpty(row[reading]))

export async function sendBalance(tenantFlag: TenantFlagMap, record: WorkingRecord) {
  const isComplete = record.safeMeterBalanceQuantityStatus === COMPLETE
  if (!flagOn(tenantFlag, 'showMeterBalanceQuantity') || !isComplete) return
  const { taskRecordId, userNo, userName, addressDesc, mobile, telephone } = record
  const rows = (record.safeMeterBalanceQuantityInfoList ?? []).filter(isRead)
  const req = {
    safeMeterBalanceQuantityInfos: rows.map((row) => ({ ...row, meterBigType: row.type, taskRecordId })),
    recordType: SECURITY_CHECK,
    userNo,
    userName,
    addressDesc,
    mobile: mobile || '',
    telephone: telephone || '',
  }
  await send(
    'meterBalanceQuantity/add',
    { req: JSON.stringify(req), isNewVersion: true },
    { failed: '更新表余量信息失败，', unanswered: '更新表余量信息失败' },
  )
}
