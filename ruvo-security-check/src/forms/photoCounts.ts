import { flagExtra, type TenantFlagMap } from '#ui'
import type { Id } from '../record/types'

/** The kinds of photos that a record's form limits. */
export const RECORD_PHOTOS = [
  'executeList',
  'problemRegistrationList',
  'informationCollectionList',
  'twoInOneList',
  'uploadAttachmentsList',
  'stuffChargesList',
  'flowmeterList',
]

interface Limit {
  gasType: Id
  count: number
}

const ANY_GAS = '0'

/** The most photos by kind, for a customer's gas types; a kind that the tenant does not limit is left out. */
export function getMaxCounts(tenantFlag: TenantFlagMap, categories: string[], gasTypes: Id[]) {
  const configured: Record<string, Limit[]> = flagExtra(tenantFlag, 'gasTypeOfPhotosMaxCountsFlag')
  const own = gasTypes.map(String)
  const limits: Record<string, number> = {}
  for (const category of categories) {
    const counts = new Map((configured[category] ?? []).map(({ gasType, count }) => [String(gasType), count]))
    const found = own.flatMap((gasType) => counts.get(gasType) ?? [])
    const count = found.length ? Math.max(...found) : counts.get(ANY_GAS)
    if (count) limits[category] = count
  }
  return limits
}
