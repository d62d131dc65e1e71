import { SAMPLING_PLAN } from '../constants'

/** How a list tells its kind of plans: the device has a numbering of its own for each. */
export const planKind = (planType: unknown) =>
  Number(planType) === SAMPLING_PLAN
    ? { planType: SAMPLING_PLAN, planTypeLocal: SAMPLING_PLAN }
    : { planTypeLocal: 0 }

/** The order that was chosen for a list: a code, "|", and whether it goes down. */
export function sortOf(sortType: unknown) {
  if (!sortType) return {}
  const [addressSortType, isDown] = String(sortType).split('|')
  return { addressSortType, descFlag: isDown === 'true' }
}
