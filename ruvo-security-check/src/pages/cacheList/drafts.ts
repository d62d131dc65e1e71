/*
 * Loads the inspector's drafts from the device and splits them into those ready to be sent and
 * those that are blocked. Each row is marked with the store it came from and its state, and
 * modelOf later uses the first mark to find the store again.
 */
import { openStore } from '#framework'
import { DraftState, type TenantFlagMap } from '#ui'
import { RepairCacheModel, TaskRecordCacheModel } from '../../models'
import { expiredFor } from '../../record/expiry'
import type { ListedRecord } from '../../record/rowTags'

export const RECORDS = 1
export const REPAIRS = 2
export const ALL = 10

export type Draft = Omit<ListedRecord, 'itemType'> & {
  activeType: number
  state: number
  nextRectDate?: string
  maxHiddenDangerLevelKey?: number
  maxHandleLevelVal?: string
  otherSystemData?: Record<string, any>
}

export const modelOf = ({ activeType }: Draft) =>
  activeType === REPAIRS ? RepairCacheModel : TaskRecordCacheModel

/** Incomplete, refused by the server, or too old: these can't be sent. */
const isBlocked = (draft: Draft, flags: TenantFlagMap, now: number) =>
  !draft.isValidate || !!draft.isOverdueData || expiredFor(draft, flags, now) > 0

/** The inspector's drafts, those that can be sent and the others; records come before rectifications. */
export async function loadDrafts(kind: number, flags: TenantFlagMap) {
  const store = openStore()
  // Read once, so that all drafts are measured for expiry against the same moment.
  const now = Date.now()
  // ALL keeps both kinds and REPAIRS only the second; a number that is none of the three leaves
  // two empty lists.
  const kinds = [RECORDS, REPAIRS].filter((activeType) => kind === ALL || kind === activeType)
  // The results keep the order of kinds whichever read ends first, which puts records before
  // rectifications.
  const lists = await Promise.all(
    kinds.map(async (activeType) => {
      const Model = activeType === REPAIRS ? RepairCacheModel : TaskRecordCacheModel
      const rows = await store.find<Draft>(Model)
      return rows.map((row) => {
        const state = isBlocked(row, flags, now) ? DraftState.blocked : DraftState.ready
        // Standing after the spread, both marks replace stored fields of the same name.
        return { ...row, activeType, state }
      })
    }),
  )
  const drafts = lists.flat()
  return [
    drafts.filter(({ state }) => state !== DraftState.blocked),
    drafts.filter(({ state }) => state === DraftState.blocked),
  ]
}
