import type { PageLocation } from '#framework'
import { flagOn } from '#ui'
import { listEntry } from '../record/key'
import type { Customer } from '../record/types'
import { tenantFlags } from '../state'

/** The reading form for one of the customers of a list; those for water have their own. */
export function readingPage(customers: Customer[], currentIndex: number, params: object): PageLocation {
  const isWater = flagOn(tenantFlags(), 'waterFlag')
  return {
    name: isWater ? 'MRTaskRecordForWater' : 'MRTaskRecord',
    params: { currentIndex, taskRecordIdList: customers.map(listEntry), ...params },
  }
}
