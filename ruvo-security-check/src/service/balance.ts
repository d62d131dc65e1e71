import { askServer, ULMBase } from '#framework'
import type { TenantFlagMap } from '#ui'
import { balanceRow } from '../record/balance'
import type { MeterBalance } from '../record/types'
import type { WorkingRecord } from '../record/workingRecord'
import { PREFIX } from '../state'
import { call } from './server'

const SECURITY_CHECK = 1

const NETWORKED = 3

/**
 * The billing side's figures of the record's meters; offline those that came with the record. `isMoneyKnown`: it
 * knows the balance of each networked meter as well.
 */
export async function billedMeters(
  tenantFlag: TenantFlagMap,
  record: WorkingRecord,
  { isOffline, isOpen }: { isOffline: boolean; isOpen: boolean },
) {
  const { userNo, taskRecordId, meterList = [], safeMeterBalanceQuantityInfoList: entered = [] } = record
  let billed: Record<string, any>[] = record.safeMeterBalanceQuantityList ?? []
  if (!isOffline) {
    const params = {
      state: Number(!isOpen),
      recordType: SECURITY_CHECK,
      isNewVersion: true,
      userNo,
      taskRecordId,
    }
    billed = (await call<typeof billed | null>('meterBalanceQuantity/show', params)).result ?? []
  }
  const networked = billed.filter(({ meterBigType }) => Number(meterBigType) === NETWORKED)
  return {
    rows: billed.flatMap((row): MeterBalance[] => {
      const meter = meterList.find(({ data, formerNo }) => [data.meterNo, formerNo].includes(row.meterNo))
      const former = entered.find(({ meterNo }) => meterNo === row.meterNo)
      return meter ? [balanceRow(tenantFlag, row, { meterId: meter.meterId, entered: former })] : []
    }),
    isMoneyKnown: !isOffline && networked.every(({ meterBalanceAmt }) => !ULMBase.isEmpty(meterBalanceAmt)),
  }
}

/** Has the server fetch the customer's meters from the billing side. */
export const fetchBilled = (addressId: unknown, tenantId = '') =>
  askServer({
    url: '/safecheck/service/sync/outUserMeterInfo',
    params: { dataType: 1, addressId, tenantId },
    prefixName: PREFIX,
  })
