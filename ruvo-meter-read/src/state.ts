/*
 * Reads flags and the offline state from the shared store afresh on each call; absent flags give
 * an empty object.
 */
import { ulmic } from '#framework'

export const PREFIX = 'meterreadnew'

export const tenantFlags = (): Record<string, any> => ulmic.store.state[PREFIX]?.tenantFlag ?? {}
export const commonFlags = (): Record<string, any> => ulmic.store.state.tolvar?.tenantFlag ?? {}
export const isOffline = (): boolean => ulmic.store.state.ulmic.offline
