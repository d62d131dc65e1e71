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

/** Asks for a package's switches, puts them into its store module and answers them. */
export async function loadFlags(prefixName: string, options: RequestOptions = {}) {
  const url = ulmic.runtime.configs[prefixName]?.TenantFlagApi
  const last = lastFlags(prefixName)
  let flags: Flags | undefined
  try {
    flags = (await askServer<Flags | null>({ url, prefixName, ...options })).result ?? {}
    last.keep(flags)
  } catch (failure) {
    // The user has left before the answer came: the next screen asks again, since these may have changed.
    if (failure === REQUEST_DROPPED) throw failure
    flags = (failure as RequestFailure).response ? undefined : await last.recall()
    if (!flags) throw failure
  }
  put(prefixName, flags)
  return flags
}

/**
 * Makes sure that a package's switches are there: a reload of the page has emptied the store. The device knows them
 * still, so nobody waits for a network; home and panels renew them. Resolves whatever the outcome; a switch that is
 * missing is off.
 */
export async function needFlags(prefixName: string) {
  if (!ULMBase.isEmptyObject(ulmic.store.state[prefixName]?.tenantFlag)) return
  const flags = await lastFlags(prefixName).recall()
  if (flags) return put(prefixName, flags)
  await loadFlags(prefixName).catch((failure) => console.log('开关加载失败：', prefixName, failure.message))
}
