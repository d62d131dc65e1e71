import { flagExtra, flagOn, type TenantFlagMap } from '#ui'

/** Nobody was let in: there is nothing to collect and nobody to sign. */
const NO_VISIT = ['5', '6', '8', '9']

export const isNoVisit = (safecheckState: unknown) => NO_VISIT.includes(String(safecheckState))

/** States of a visit that did not take place in which the tenant still has devices written down. */
export function collectShowList(tenantFlag: TenantFlagMap) {
  if (!flagOn(tenantFlag, 'collectableWhenVisitNotMeetOrReject')) return []
  const states = Object.entries(flagExtra(tenantFlag, 'collectableWhenVisitNotMeetOrReject'))
  return states.filter(([, entry]) => entry?.show).map(([state]) => state)
}

/** States in which the dangers are looked for one by one. */
export function securityCheckStates(tenantFlag: TenantFlagMap): number[] {
  const { onOff, extra } = tenantFlag.securityCheckOptionOfSafecheckState ?? {}
  return onOff && Array.isArray(extra) ? extra.flatMap((entry) => Object.values(entry).map(Number)) : []
}

export const hasNoCollections = (tenantFlag: TenantFlagMap, safecheckState: unknown) =>
  isNoVisit(safecheckState) && !collectShowList(tenantFlag).includes(String(safecheckState))
