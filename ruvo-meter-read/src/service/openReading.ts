import { toast, type PageLocation } from '#framework'
import { productCode } from '#shared'
import { flagOn } from '#ui'
import { listEntry } from '../record/key'
import type { Customer } from '../record/types'
import { isOffline, tenantFlags } from '../state'

/** The reading form for one of the customers of a list; those for water have their own. */
export function readingPage(customers: Customer[], currentIndex: number, params: object): PageLocation {
  const isWater = flagOn(tenantFlags(), 'waterFlag')
  return {
    name: isWater ? 'MRTaskRecordForWater' : 'MRTaskRecord',
    params: { currentIndex, taskRecordIdList: customers.map(listEntry), ...params },
  }
}

/** The security check at a customer who is being read, or the search for it; nothing when it can't be had. */
export function inspectionPage({ userNo, taskRecordId: relateId }: Customer) {
  const isExternal = flagOn(tenantFlags(), 'externalSecurityTask')
  if (isOffline() && !isExternal) return void toast.fail('离线状态不支持安检')
  const otherData = { relateIdType: 2, relateId }
  const params = { productCode: productCode.meterRead, otherData, userNo, type: 'meterread' }
  return isExternal
    ? { name: 'SCSearch', params: { ...params, offlineSupport: true } }
    : { name: 'SCTaskRecord', params }
}
