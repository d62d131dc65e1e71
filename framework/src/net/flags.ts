import { ULMBase } from '../base'
import { ulmic } from '../runtime'
import { ULMStorage } from '../storage'
import type { RequestOptions } from '../types'
import { askServer, REQUEST_DROPPED, type RequestFailure } from './ask'

type Flags = Record<string, any>

/** The switches that this user was given last. */
function lastFlags(prefixName: string) {
  const name = `${prefixName}/tenantFlag`
  const { opId } = ulmic.store.state.ulmic
  return {
    keep: (flags: Flags) => ULMStorage.putSavedValue(name, { opId, flags }),
    recall: () =>
      new Promise<Flags | undefined>((resolve) =>
        ULMStorage.getSavedValue(name, (saved: any) =>
          resolve(saved?.opId === opId ? saved.flags : undefined),
        ),
      ),
  }
}

function put(prefixName: string, flags: Flags) {
  if (ulmic.store.hasModule(prefixName)) ulmic.store.dispatch(`${prefixName}/setTenantFlag`, flags)
}

/** Another user begins without the switches of the one before: they may start what his own forbid. */
export function forgetFlags() {
  for (const { PrefixName, TenantFlagApi } of Object.values(ulmic.runtime.configs)) {
    if (TenantFlagApi) put(PrefixName, {})
  }
}

async function askFlags(prefixName: string, options: RequestOptions) {
  const url = ulmic.runtime.configs[prefixName]?.TenantFlagApi
  const flags = (await askServer<Flags | null>({ url, prefixName, ...options })).result ?? {}
  lastFlags(prefixName).keep(flags)
  return flags
}

interface Renewal {
  /** The server's answer, until a screen uses it. */
  flags?: Flags
}

/** What was asked since the app's start, by user and package. */
const renewals = new Map<string, Renewal>()

const renewalKey = (prefixName: string) => `${ulmic.store.state.ulmic.opId}/${prefixName}`

/** Asks for a package's switches, puts them into its store module and answers them. */
export async function loadFlags(prefixName: string, options: RequestOptions = {}) {
  let flags: Flags | undefined
  try {
    flags = await askFlags(prefixName, options)
    renewals.set(renewalKey(prefixName), {})
  } catch (failure) {
    // The user has left before the answer came: the next screen asks again, since these may have changed.
    if (failure === REQUEST_DROPPED) throw failure
    flags = (failure as RequestFailure).response ? undefined : await lastFlags(prefixName).recall()
    if (!flags) throw failure
  }
  put(prefixName, flags)
  return flags
}

/**
 * Who never logs out would work by old switches for months: each start of the app asks for them once. A screen that
 * stands goes on by those that it began with; the next one uses the new.
 */
function renew(prefixName: string) {
  const { offline } = ulmic.store.state.ulmic
  const key = renewalKey(prefixName)
  const known = renewals.get(key)
  if (known?.flags) put(prefixName, known.flags)
  delete known?.flags
  if (known || offline) return
  const renewal: Renewal = {}
  renewals.set(key, renewal)
  askFlags(prefixName, { force: true }).then(
    (flags) => (renewal.flags = flags),
    () => renewals.delete(key),
  )
}

/**
 * Makes sure that a package's switches are there: a reload of the page has emptied the store. The device knows them
 * still, so nobody waits for a network. Resolves whatever the outcome; a switch that is missing is off.
 */
export async function needFlags(prefixName: string) {
  if (!ULMBase.isEmptyObject(ulmic.store.state[prefixName]?.tenantFlag)) return
  const flags = await lastFlags(prefixName).recall()
  if (flags) return put(prefixName, flags)
  await loadFlags(prefixName).catch((failure) => console.log('开关加载失败：', prefixName, failure.message))
}

/** Before a screen is displayed: the switches of its own package. Nobody has any before the login. */
export async function needOwnFlags() {
  const { currentConfig } = ulmic.runtime
  if (!currentConfig || !currentConfig.TenantFlagApi || !ulmic.store.state.ulmic.opId) return
  await needFlags(currentConfig.PrefixName)
  renew(currentConfig.PrefixName)
}
