import { ULMBase } from '../base'
import { ulmic } from '../runtime'
import type { RequestOptions } from '../types'
import { askServer } from './ask'

/** Asks for a package's switches, puts them into its store module and answers them. */
export async function loadFlags(prefixName: string, options: RequestOptions = {}) {
  const url = ulmic.runtime.configs[prefixName]?.TenantFlagApi
  const { result } = await askServer<Record<string, any> | null>({ url, prefixName, ...options })
  const flags = result ?? {}
  if (ulmic.store.hasModule(prefixName)) ulmic.store.dispatch(`${prefixName}/setTenantFlag`, flags)
  return flags
}

/**
 * Makes sure that a package's switches are there: after a reload of the page no home screen has loaded them.
 * Resolves whatever the outcome; a switch that is missing is off.
 */
export async function needFlags(prefixName: string) {
  if (!ULMBase.isEmptyObject(ulmic.store.state[prefixName]?.tenantFlag)) return
  await loadFlags(prefixName).catch((failure) => console.log('开关加载失败：', prefixName, failure.message))
}
