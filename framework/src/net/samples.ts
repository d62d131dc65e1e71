import { settled, until } from '#testing'
import { ulmic } from '../runtime'
import type { RequestOptions, ResponseEnvelope } from '../types'
import { ULMNet } from './service'

/** A world of its own on the simulated servers. */
export function enterWorld(name: string) {
  document.cookie = `simulator=${name}-${Date.now()}`
}

const post = (action: string, body: object = {}) =>
  fetch(`/__simulator/${action}`, { method: 'POST', body: JSON.stringify(body) })

/** Makes the next calls slow or failing; without an argument all is well again. */
export const behave = (behaviour?: object) => post('behave', behaviour)

export const calls = async (): Promise<{ path: string; params: any }[]> => (await post('calls')).json()

export const setOffline = (offline: boolean) => ulmic.store.commit('ulmic/ULMIC_OFFLINE', offline)

/** Asks and writes down what runs, until it is as much as expected and a moment longer. */
export async function logOf(options: RequestOptions, length: number) {
  const log: string[] = []
  const note = (what: string) => (response?: ResponseEnvelope) =>
    void log.push(`${what} ${response?.responseCode ?? ''}`.trim())
  const stop = ulmic.store.subscribe(({ type }) => type === 'ulmic/ULMIC_OP_ID' && log.push('logout'))
  const callbacks = { before: note('before'), complete: note('complete') }
  ULMNet.doRequest({ ...callbacks, ...options }, note('success'), note('fail'), note('error'))
  await until(() => log.length >= length, `${options.url}: ${log}`)
  await settled(3)
  stop()
  return log
}
