import { ULMBase } from '../base'
import { ulmic } from '../runtime'
import { ULMStorage } from '../storage'
import { showWhenSlow } from '../toast'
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

/** The switches in force, unless a reload of the page has emptied the store. */
function flagsInForce(prefixName: string): Flags | undefined {
  const flags = ulmic.store.state[prefixName]?.tenantFlag
  return ULMBase.isEmptyObject(flags) ? undefined : flags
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

const keyOf = (prefixName: string) => `${ulmic.store.state.ulmic.opId}/${prefixName}`

/** Requests that are on their way, by user and package: who needs the same switches waits for the same answer. */
const asked = new Map<string, Promise<Flags>>()

async function askServerAnew(prefixName: string) {
  const url = ulmic.runtime.configs[prefixName]?.TenantFlagApi
  const last = lastFlags(prefixName)
  const flags = (await askServer<Flags | null>({ url, prefixName, force: true })).result ?? {}
  last.keep(flags)
  return flags
}

function askFlags(prefixName: string) {
  const key = keyOf(prefixName)
  const answer = asked.get(key) ?? askServerAnew(prefixName).finally(() => asked.delete(key))
  asked.set(key, answer)
  return answer
}

interface Renewal {
  /** The server's answer, until a screen uses it. */
  flags?: Flags
}

/** What was asked since the app's start, by user and package. */
const renewals = new Map<string, Renewal>()

/**
 * Who never logs out would work by old switches for months: each start of the app asks for them once. A screen that
 * stands goes on by those that it began with; the next one uses the new.
 */
function renew(prefixName: string) {
  const { offline } = ulmic.store.state.ulmic
  const key = keyOf(prefixName)
  const known = renewals.get(key)
  if (known?.flags) put(prefixName, known.flags)
  delete known?.flags
  if (known || offline) return
  const renewal: Renewal = {}
  renewals.set(key, renewal)
  askFlags(prefixName).then(
    (flags) => (renewal.flags = flags),
    () => renewals.delete(key),
  )
}

/**
 * Puts a package's switches into its store module and answers them: those that were given last, whichever screen
 * asked, or with `force` and where nobody knows any the server's.
 */
export async function loadFlags(prefixName: string, { force = false } = {}) {
  const known = force ? undefined : (flagsInForce(prefixName) ?? (await lastFlags(prefixName).recall()))
  if (known) {
    put(prefixName, known)
    renew(prefixName)
    return flagsInForce(prefixName) ?? known
  }
  let flags: Flags | undefined
  try {
    flags = await askFlags(prefixName)
    renewals.set(keyOf(prefixName), {})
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
 * Makes sure that a package's switches are there: a reload of the page has emptied the store. The device knows them
 * still, so nobody waits for a network. Resolves whatever the outcome; a switch that is missing is off.
 */
export async function needFlags(prefixName: string) {
  await loadFlags(prefixName).catch((failure) => console.log('开关加载失败：', prefixName, failure.message))
}

/**
 * Before a screen is displayed: the switches of its own package, unless it follows them as they come. Nobody has any
 * before the login.
 */
export async function needOwnFlags(isFollowing = false) {
  const { currentConfig } = ulmic.runtime
  if (!currentConfig || !currentConfig.TenantFlagApi || !ulmic.store.state.ulmic.opId) return
  const ready = needFlags(currentConfig.PrefixName)
  if (isFollowing || currentConfig.waitsForFlags === false) return
  // The screen itself begins only then, and has no sign of its own.
  const arrive = showWhenSlow()
  await ready
  arrive()
}
