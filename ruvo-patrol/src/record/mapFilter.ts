import { Kind, type MapObject } from './mapObjects'
import { isPipeline } from './network'
import type { TaskKind } from './taskKind'
import type { Id } from './types'

/** The states that a filter offers: all, open, done. */
export const STATES = [
  { name: '全部', value: '' },
  { name: '未完成', value: 2 },
  { name: '已完成', value: 1 },
] as const

export interface MapFilter {
  state: (typeof STATES)[number]['value']
  /** Codes of device types; absent: all. */
  types?: number[]
  /** Absent: all. */
  districts?: Id[]
}

/** What a filter offers to choose from. */
export interface CheckOption {
  value: Id
  name: string
}

type Offer = Pick<CheckOption, 'value'>

/** What is still offered of what was chosen, as long as the offers are known. With nothing left, all is wanted again. */
function stillOffered<T extends Id>(chosen: T[] | undefined, offers: Offer[]) {
  if (!chosen?.length || !offers.length) return chosen
  const left = chosen.filter((id) => offers.some(({ value }) => String(value) === String(id)))
  return left.length ? left : undefined
}

/** A filter from another day without what the server no longer offers. */
export const upToDate = (
  { state, types, districts }: MapFilter,
  offered: Record<'types' | 'districts', Offer[]>,
): MapFilter => ({
  state,
  types: stillOffered(types, offered.types),
  districts: stillOffered(districts, offered.districts),
})

/** Pipes that belong to no district. */
export const NO_DISTRICT = 'other'

const fits = (isDone: boolean, { state }: MapFilter) => state === '' || isDone === (state === 1)

/** Does the filter let an object be seen? Devices of the visible area have no state of their own. */
export function isShown({ kind, thing, record, point }: MapObject, filter: MapFilter, task: TaskKind) {
  if (kind === Kind.issues) return true
  if (point) return fits(Number(point?.status) === 1, filter)
  if (!thing) return true
  if (task.hasOwnDevices && !task.isPointTask && !fits(Number(record?.status) > 2, filter)) return false
  if (isPipeline(thing)) {
    // Only a round along the pipes offers districts: what was chosen there must not hide anything elsewhere.
    const { districts } = filter
    return (
      !task.isForPipes || !districts || districts.map(String).includes(String(thing.district || NO_DISTRICT))
    )
  }
  return !filter.types || filter.types.includes(Number(thing.deviceType))
}
