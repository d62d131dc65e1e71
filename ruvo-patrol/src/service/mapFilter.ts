/*
 * Keeps the map's filter among the phone's saved values under one key. Saving turns the filter
 * into the stored shape and reading turns it back, so both must agree on the field names. Only the
 * state and the two lists are read again.
 */
import { ULMStorage } from '#framework'
import { STATES, type MapFilter } from '../record/mapFilter'
import type { Id } from '../record/types'

/** The remembered filter as it is saved; phones hold some already. */
interface SavedFilter {
  searchValue: MapFilter['state']
  sureSearchValue: MapFilter['state']
  selectListInit: { name: string; value: MapFilter['state']; status: boolean }[]
  swichVal: boolean
  /** A missing list means all. */
  value: { checkResult?: number[]; regioncheckResult?: Id[] }
}

const KEY = 'mapSearchCondition'

export const readFilter = () =>
  new Promise<MapFilter | undefined>((resolve) =>
    ULMStorage.getSavedValue(KEY, (saved: SavedFilter | '') => {
      if (!saved || typeof saved !== 'object') return resolve(undefined)
      // The default covers a saved filter without `value`: both lists then stay undefined.
      const { sureSearchValue: state, value = {} } = saved
      resolve({ state, types: value.checkResult, districts: value.regioncheckResult })
    }),
  )

export function saveFilter({ state, types, districts }: MapFilter, isRemembered: boolean) {
  const saved: SavedFilter = {
    searchValue: state,
    sureSearchValue: state,
    selectListInit: STATES.map((option) => ({ ...option, status: option.value === state })),
    swichVal: true,
    value: { checkResult: types, regioncheckResult: districts },
  }
  // The empty text replaces an older filter, so the next `readFilter` yields undefined.
  ULMStorage.putSavedValue(KEY, isRemembered ? saved : '')
}
