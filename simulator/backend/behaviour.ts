import { answer, failure, SimAnswer } from './types.ts'
import type { SimWorld } from './world.ts'

/** How calls go wrong, or take another answer than the servers would give. */
export interface Behaviour {
  /** Part of the calls' path; without one, all calls. */
  path?: string
  /**
   * "fail": refused, with `message` and `code`; "expired": the login is over; "error": status 500; "silent": no
   * answer, as without a network.
   */
  outcome?: 'ok' | 'fail' | 'expired' | 'error' | 'silent'
  message?: string
  code?: string
  /** Milliseconds until the answer. */
  delay?: number
  /** The server does what it was asked although the app learns nothing of it. */
  done?: boolean
  /** The network repeats the call: the server does it twice, and the app sees the second answer. */
  twice?: boolean
  /** Fields that replace those of the result, such as a tenant's switches. */
  result?: Record<string, unknown>
  /** So many calls go well before. */
  skip?: number
  /** For so many calls; without it, until the servers are told otherwise. */
  times?: number
}

/** The newest behaviour for a path, counted down. */
export function takeBehaviour({ behaviours }: SimWorld, path: string): Behaviour {
  const fitting = behaviours.filter((behaviour) => path.includes(behaviour.path ?? '')).reverse()
  const found = fitting.find((behaviour) => !behaviour.skip)
  for (const behaviour of fitting) if (behaviour.skip) behaviour.skip--
  if (found?.times != null && --found.times <= 0) behaviours.splice(behaviours.indexOf(found), 1)
  return found ?? {}
}

/** What the app is told in place of the server's answer, if anything. */
export function refusal({ outcome, message = '服务处理失败', code }: Behaviour) {
  if (outcome === 'expired') return failure('登录已失效，请重新登录', '10001003')
  return outcome === 'fail' ? failure(message, code) : undefined
}

export function withFields(given: unknown, fields: Behaviour['result']) {
  if (!fields) return given
  if (!(given instanceof SimAnswer)) return { ...(given as object), ...fields }
  const { result, args } = given.envelope as { result: object; args: Record<string, unknown> }
  return answer({ ...result, ...fields }, args)
}
