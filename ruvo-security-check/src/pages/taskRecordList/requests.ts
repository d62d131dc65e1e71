import { planKind, sortOf } from '../../service/planKind'

type Params = Record<string, any>

/** The place that a list is about; a unit is named only where there is one. */
export const placeOf = ({ planId = '', housingEstateId = '', buildingNo = '', unitNo }: Params) => ({
  planId,
  housingEstateId,
  buildingNo,
  ...(unitNo ? { unitNo } : {}),
})

interface Wishes {
  sortType: string
  filter: Record<string, string>
}

/** Households still to be done. Without a network exactly the fields of an index are asked for, and no wishes. */
export function openParams(route: Params, wishes?: Wishes) {
  const filter = Object.entries(wishes?.filter ?? {}).filter(([, value]) => value !== '')
  return {
    ...placeOf(route),
    unFinished: 1,
    ...(wishes ? { online: true, ...sortOf(wishes.sortType) } : {}),
    ...planKind(route.planType),
    ...Object.fromEntries(filter),
  }
}

export const abandonedParams = (route: Params) => ({ unFinished: 1, isAbandoned: 1, ...placeOf(route) })
