/*
 * Loads the lists that an inspection's form draws on side by side and returns them as one object.
 */
import { needUser } from '#shared'
import { flagOn } from '#ui'
import { tenantFlags } from '../../state'
import {
  changeWays,
  collectionTemplates,
  dictionaries,
  inspectors,
  problemTemplates,
} from '../../service/referenceData'

/** What every form of an inspection is made of. */
export async function loadReference(force: boolean, productCode?: string) {
  // The result of needUser has no name in the destructuring, but it is still waited for: if it
  // rejects, the whole load fails.
  const [problems, collections, ways, coordinatIdList, lists] = await Promise.all([
    problemTemplates(force, productCode),
    collectionTemplates(force),
    changeWays(force),
    flagOn(tenantFlags(), 'taskRecordCoordinator') ? inspectors(force) : [],
    dictionaries(force),
    needUser(),
  ])
  return { problems, collections, ways, coordinatIdList, lists }
}

export type Reference = Awaited<ReturnType<typeof loadReference>>
