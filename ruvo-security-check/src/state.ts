/*
 * Reads the tenant's switches, the offline state and the time anew on each call, so callers get no
 * outdated copy.
 */
import { formatTime, ulmic } from '#framework'
import type { TenantFlagMap } from '#ui'

export const PREFIX = 'safechecknew'

/** The tenant's switches. */
export const tenantFlags = (): TenantFlagMap => ulmic.store.state[PREFIX].tenantFlag ?? {}
export const isOffline = (): boolean => ulmic.store.state.ulmic.offline
export const timeNow = () => formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')
