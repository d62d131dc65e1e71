import { REQUEST_DROPPED } from '#framework'
import { Utils, type TemplateField, type TenantFlagMap } from '#ui'
import { getUserInfoTemplatesObj } from '../../forms/customerForm'
import { getMeterInfoTemplatesObj, showsTags } from '../../forms/meterForm'
import type { Id } from '../../record/types'
import type { MeterEntry } from '../../record/workingRecord'
import { customerValues } from '../customerData'
import { customerFormFields } from '../customerFields'
import { call } from '../server'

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
  await call(
    'editUser',
    { ...customerValues(tenantFlag, templetDetailList, record), addressId: record.addressId },
    { texts: { failed: '更新用户信息失败，', unanswered: '更新用户信息失败' } },
  )
  delete record.isUpdateInfo
}

/** Sends a meter with the very fields of its form: a tag that stands there empty is taken off the meter. */
export function sendMeter(fields: TemplateField[], data: MeterEntry['data']) {
  const { meterId, addressId } = data
  return call('editMeter', { ...Utils.getTemplatesData(fields, data), meterId, addressId })
}

/** Sends corrected meters, one after another; those that went through are not sent again. */
export async function sendMeters(tenantFlag: TenantFlagMap, record: Corrected) {
  const { templetDetailList: fields } = getMeterInfoTemplatesObj(tenantFlag, {
    hasTags: showsTags(tenantFlag),
  })
  for (const { data } of record.meterList ?? []) {
    if (!data.isUpdateInfo) continue
    await sendMeter(fields, data).catch((failure) => {
      throw failure === REQUEST_DROPPED ? failure : new Error('表具信息提交未完成，请稍后重试')
    })
    delete data.isUpdateInfo
  }
}
