import { flagExtra, flagOn, type TenantFlagMap } from '#ui'
import type { WorkingRecord } from './workingRecord'

/** How far the meters' balances are: 3 has nothing to balance. */
const Balance = { incomplete: 1, complete: 2, none: 3 } as const
const PAID = 2
const USUALLY_EXEMPT = [5, 6]

function exemptStates(tenantFlag: TenantFlagMap): number[] {
  const name = 'meterBalanceNotNullExcludeConfig'
  if (!flagOn(tenantFlag, name) || !tenantFlag[name].extra) return USUALLY_EXEMPT
  return (flagExtra(tenantFlag, name).safecheckStates ?? []).map(Number)
}

/** The tenant wants the meters' balances in this state. */
export const isBalanceWanted = (tenantFlag: TenantFlagMap, safecheckState: number) =>
  flagOn(tenantFlag, 'meterBalanceNotNull') && !exemptStates(tenantFlag).includes(safecheckState)

/** And some are missing. */
export function needsBalance(tenantFlag: TenantFlagMap, record: WorkingRecord, safecheckState: number) {
  if (!isBalanceWanted(tenantFlag, safecheckState) || !record.meterList?.length) return false
  const status = record.safeMeterBalanceQuantityStatus
  return status !== Balance.complete && status !== Balance.none
}

/** Half-entered balances count as a mistake even where none are wanted. */
const lacksBalance = (tenantFlag: TenantFlagMap, record: WorkingRecord, safecheckState: number) =>
  needsBalance(tenantFlag, record, safecheckState) ||
  (flagOn(tenantFlag, 'showMeterBalanceQuantity') &&
    record.safeMeterBalanceQuantityStatus === Balance.incomplete)

/** Why the record can't be sent yet; the empty text when it can. */
export function findFault(
  tenantFlag: TenantFlagMap,
  record: WorkingRecord,
  safecheckState: number,
  isFormValid: boolean,
) {
  if (lacksBalance(tenantFlag, record, safecheckState)) return '请检查表余量信息'
  if (!isFormValid) return '请检查必填信息'
  const mustBePaid = flagExtra(tenantFlag, 'safecheckMaterialFlowFlag').payFlag
  const { stuffOrder } = record
  return mustBePaid && stuffOrder && stuffOrder.payState !== PAID ? '请先支付材料订单' : ''
}
