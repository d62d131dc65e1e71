import { REQUEST_DROPPED } from '#framework'
import { Utils, type TenantFlagMap } from '#ui'
import { getUserInfoTemplatesObj } from '../../forms/customerForm'
import { getMeterInfoTemplatesObj } from '../../forms/meterForm'
import type { Id } from '../../record/types'
import type { MeterEntry } from '../../record/workingRecord'
import { customerValues } from '../customerData'
import { customerFormFields } from '../customerFields'
import { send } from './ask'

/** What a visit has corrected; both kinds of records carry it. */
export interface Corrected {
  addressId?: Id
  isUpdateInfo?: boolean
  meterList?: MeterEntry[]
}

/** Sends the customer's corrected data, and takes the mark away once they are there. */
export async function sendCustomer(tenantFlag: TenantFlagMap, record: Corrected) {
  if (!record.isUpdateInfo) return
  const { templetDetailList } = getUserInfoTemplatesObj(tenantFlag, { fields: await customerFormFields() })
  await send(
    'editUser',
    { ...customerValues(tenantFlag, templetDetailList, record), addressId: record.addressId },
    { failed: '更新用户信息失败，', unanswered: '更新用户信息失败' },
  )
  delete record.isUpdateInfo
}

/** Sends a meter with the very fields that can be corrected. */
export function sendMeter(tenantFlag: TenantFlagMap, data: MeterEntry['data']) {
  const { templetDetailList } = getMeterInfoTemplatesObj(tenantFlag, { hasTags: true })
  const { meterId, addressId } = data
  return send('editMeter', { ...Utils.getTemplatesData(templetDetailList, data), meterId, addressId })
}

/** Sends corrected meters, one after another; those that went through are not sent again. */
export async function sendMeters(tenantFlag: TenantFlagMap, record: Corrected) {
  for (const { data } of record.meterList ?? []) {
    if (!data.isUpdateInfo) continue
    await sendMeter(tenantFlag, data).catch((failure) => {
      throw failure === REQUEST_DROPPED ? failure : new Error('表具信息提交未完成，请稍后重试')
    })
    delete data.isUpdateInfo
  }
}
