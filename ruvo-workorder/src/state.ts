import { ulmic } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'

/** The tenant's switches, for what isn't a component. */
export const tenantFlags = (): TenantFlagMap => ulmic.store.getters['cloudworkorder/tenantFlag']
export const isOn = (name: string) => flagOn(tenantFlags(), name)
