import type { TenantFlagMap } from '#ui'
import type { RecordItemModel } from '../../record/itemTypes'
import type { FlatRecord } from '../../record/fromServer'
import type { Reference } from './open'

interface Around {
  reference: Reference
  tenantFlag: TenantFlagMap
  photoCountsObj: Record<string, number>
  photoData: { otherData: Record<string, any> }
}

const empty = (): RecordItemModel => ({ value: {}, templatesMap: {}, parentGroupList: [] })

/** The lists of a record as its editors take them. */
export function buildItems(_flat: FlatRecord, _original: Record<string, string>, _around: Around) {
  return { problemList: empty(), deviceCollectionRecordList: empty() }
}
