import { askServer } from '#framework'
import { balanceRow } from '../record/balance'
import type { MeterBalance } from '../record/types'
import type { WorkingRecord } from '../record/workingRecord'

const PREFIX = 'safechecknew'
const SECURITY_CHECK = 1

/** The billing side's figures of the record's meters; offline those that came with the record. */
export async function billedMeters(record: WorkingRecord, isOffline: boolean, isOpen: boolean) {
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
    const url = '/safecheck/mobile/meterBalanceQuantity/show'
    billed = (await askServer<typeof billed | null>({ url, params, prefixName: PREFIX })).result ?? []
  }
  return billed.flatMap((row): MeterBalance[] => {
    const meter = meterList.find(({ data }) => data.meterNo === row.meterNo)
    const former = entered.find(({ meterNo }) => meterNo === row.meterNo)
    return meter ? [balanceRow(row, meter.meterId, former)] : []
  })
}

/** Has the server fetch the customer's meters from the billing side. */
export const fetchBilled = (addressId: unknown, tenantId = '') =>
  askServer({
    url: '/safecheck/service/sync/outUserMeterInfo',
    params: { dataType: 1, addressId, tenantId },
    prefixName: PREFIX,
  })
