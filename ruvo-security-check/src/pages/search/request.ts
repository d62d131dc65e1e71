import { isFlag } from '../../record/entry'
import { planKind, sortOf } from '../../service/planKind'
import { CONDITIONS } from './fields'

type Params = Record<string, any>

const isBlank = (value: unknown) => value === undefined || value === null || value === ''
const given = (route: Params, ...keys: string[]) =>
  Object.fromEntries(keys.filter((key) => !isBlank(route[key])).map((key) => [key, route[key]]))

/** Households that are still to be done in plans that aren't over: where another product's visit belongs. */
const VISIT = { finished: 0, unFinished: 1, finishFlag: 0 }

/** Without a network exactly the fields of an index are asked for. */
export function searchParams(route: Params, conditions: Params, offline: boolean): Params {
  const { finishFlag = '', planId = '', housingEstateId = '', buildingNo = '', type } = route
  const params: Params = {
    finishFlag,
    planId,
    housingEstateId,
    buildingNo,
    ...Object.fromEntries(CONDITIONS.map((key) => [key, conditions[key] ?? ''])),
    ...(offline ? {} : { safecheckState: conditions.safecheckState ?? '', ...sortOf(route.sortType) }),
    ...planKind(route.planType),
    ...given(route, 'unitNo', 'finished', 'unFinished'),
  }
  if (!offline && (isFlag(route.isAbandoned) || isFlag(conditions.isAbandoned))) {
    params.isAbandoned = 1
    delete params.unFinished
  }
  return type === 'meterread' ? { ...params, ...VISIT } : params
}
