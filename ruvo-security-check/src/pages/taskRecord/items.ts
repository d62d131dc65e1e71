/*
 * Joins the answers of a record with the templates they belong to and gives back the lists its
 * form edits. One tenant flag decides the shape: a single combined list, or separate lists of
 * dangers and devices. Callers have to look for the keys that fit the flag.
 */
import { flagOn } from '#ui'
import type { ItemAround } from '../../forms/itemNode'
import { resetDeviceCollectionRecordList, resetProblemList } from '../../record/buildItems'
import { resetProAndCollList } from '../../record/combinedItems'
import { gasTypesOf, type FlatRecord } from '../../record/fromServer'
import type { Reference } from './reference'

/**
 * These three are filled in by `buildItems()` itself, so callers can't pass them.
 */
type Around = Omit<ItemAround, 'changeWayList' | 'hiddenDangerLevelList' | 'record'>

/** The lists of a record as its editors take them: dangers and devices apart, or together where the tenant wants that. */
export function buildItems(
  { record, problems, collections, ...flat }: FlatRecord,
  original: Record<string, string>,
  reference: Reference,
  given: Around,
) {
  const around: ItemAround = {
    ...given,
    changeWayList: reference.ways,
    hiddenDangerLevelList: reference.lists[21] ?? [],
    record,
  }
  // Renamed because the record's own answers are also called `problems` and `collections`.
  const { problems: problemTemplates, collections: collectionTemplates } = reference
  const gasTypes = gasTypesOf({ ...flat, record, problems, collections })
  const { userType } = record
  if (flagOn(given.tenantFlag, 'safeObjectAndCollectionFlag')) {
    const items = {
      problemTemplates,
      collectionTemplates,
      gasTypes,
      userType,
      problems,
      collections,
      original,
    }
    return { proAndCollList: resetProAndCollList(items, around) }
  }
  // The state may be a list of options or a plain value: [{ value: '1' }] and '1' both give '1',
  // and an empty list gives undefined.
  const safecheckState = Array.isArray(record.safecheckState)
    ? record.safecheckState[0]?.value
    : record.safecheckState
  return {
    problemList: resetProblemList(problemTemplates, gasTypes, problems, around),
    deviceCollectionRecordList: resetDeviceCollectionRecordList(
      collectionTemplates,
      { userType, safecheckState },
      collections,
      original,
      around,
    ),
  }
}
