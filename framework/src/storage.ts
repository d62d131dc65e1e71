import { ULMBase } from './base'
import { inShell, ulmic } from './runtime'
import { shellPlugin } from './shell/plugins'

type Keys = string | string[]
type PutCallback = (ok: boolean, message: string) => void
type GetCallback = (values: any, ok: boolean) => void
export interface SavedValueOptions {
  /** On the phone, a personal value belongs to the user who is logged in. Default true. */
  isPersonal?: boolean
}

/** For values that hold for whoever uses the device. */
export const DEVICE_WIDE: SavedValueOptions = { isPersonal: false }

const DONE = '成功'
const FULL = '超出存储上限，请尝试提交后重试'
const SAVED = '0'
const LAUNCH = '1'

/** Keys with their values, or nothing when a list of keys meets anything but as many values. */
function pairUp(keys: Keys, values: any): [string[], any[]] | undefined {
  if (!Array.isArray(keys)) return [[keys], [values]]
  return Array.isArray(values) && values.length === keys.length ? [keys, values] : undefined
}

// A value that is absent has no JSON text and reads back as the empty text, like null.
const encode = (value: unknown) => JSON.stringify(value) ?? 'null'

function decode(text: string | null | undefined) {
  if (text === null || text === undefined || text === '') return ''
  return ULMBase.tryGetJson(text) ?? ''
}

/** Writes the pairs in order; answers what went wrong, if anything: not every value has a text. */
function write(store: Storage, keys: string[], values: any[], asText = encode) {
  try {
    keys.forEach((key, index) => store.setItem(key, asText(values[index])))
  } catch (error) {
    const { name, message } = error as Error
    return name === 'QuotaExceededError' ? FULL : message
  }
  return ''
}

function read(store: Storage, keys: Keys) {
  return Array.isArray(keys)
    ? keys.map((key) => decode(store.getItem(key)))
    : decode(store.getItem(keys as string))
}

function remove(store: Storage, keys: Keys) {
  for (const key of ([] as string[]).concat(keys)) store.removeItem(key)
}

/** One call of the phone's cache. Without the plugin the operation ends there. */
function cache(
  operation: 'put' | 'get' | 'remove' | 'clear',
  request: object,
  ok: (answer: any) => void,
  fail: (reason: any) => void,
) {
  try {
    shellPlugin('nativecache')[operation](request, ok, fail)
  } catch (error) {
    console.log(error)
  }
}

/** The two stores that answer by callback; they differ in place, in prefix and in what they tell. */
function callbackStore(type: typeof SAVED | typeof LAUNCH) {
  const webStore = () => (type === SAVED ? localStorage : sessionStorage)
  const nativeKeys = (keys: Keys, options?: SavedValueOptions) => {
    const personal = type === SAVED && (options?.isPersonal ?? true)
    const prefix = personal ? ulmic.store.state.ulmic.sysUserId : ''
    return ([] as string[]).concat(keys).map((key) => `${prefix}${key}`)
  }

  return {
    put(keys: Keys, values: any, cb?: PutCallback, options?: SavedValueOptions) {
      const pairs = pairUp(keys, values)
      if (!pairs) return cb?.(false, '格式错误')
      if (inShell()) {
        const request = { key: nativeKeys(pairs[0], options), value: pairs[1].map(encode), type }
        return cache(
          'put',
          request,
          () => cb?.(true, DONE),
          (reason) => cb?.(false, reason),
        )
      }
      const problem = write(webStore(), ...pairs)
      cb?.(!problem, problem || DONE)
    },

    get(keys: Keys, cb?: GetCallback, options?: SavedValueOptions) {
      if (!inShell()) return cb?.(read(webStore(), keys), true)
      cache(
        'get',
        { key: nativeKeys(keys, options), type },
        (answer) => {
          const texts = ULMBase.tryGetJson(answer)
          const values = ([] as string[]).concat(keys).map((_, index) => decode(texts?.[index]))
          cb?.(Array.isArray(keys) ? values : values[0], true)
        },
        () => cb?.('', false),
      )
    },

    remove(keys: Keys, cb?: PutCallback, options?: SavedValueOptions) {
      if (inShell()) {
        return cache(
          'remove',
          { key: nativeKeys(keys, options), type },
          () => cb?.(true, DONE),
          (reason) => cb?.(false, reason),
        )
      }
      remove(webStore(), keys)
      cb?.(true, DONE)
    },

    clear(cb?: PutCallback) {
      if (inShell()) {
        return cache(
          'clear',
          { type },
          () => cb?.(true, DONE),
          (reason) => cb?.(false, reason),
        )
      }
      webStore().clear()
      cb?.(true, DONE)
    },
  }
}

/** For who has a quicker way to the JSON text of his values. Answers whether all was written. */
export function putWebSession(keys: string[], values: any[], asText?: (value: any) => string) {
  const problem = write(sessionStorage, keys, values, asText)
  if (problem) console.log(problem)
  return !problem
}

const saved = callbackStore(SAVED)
const launch = callbackStore(LAUNCH)

/**
 * Three stores of values, all kept as JSON text: saved values stay, launch values ("SessionValue") last for
 * this run of the app, web-session values are synchronous and hold the page stack.
 */
export const ULMStorage = {
  putSavedValue: saved.put,
  getSavedValue: saved.get,
  removeSavedValue: saved.remove,
  clearSavedValue: saved.clear,

  putSessionValue: (keys: Keys, values: any, cb?: PutCallback) => launch.put(keys, values, cb),
  getSessionValue: (keys: Keys, cb?: GetCallback) => launch.get(keys, cb),
  removeSessionValue: (keys: Keys, cb?: (ok: boolean) => void) => launch.remove(keys, (ok) => cb?.(ok)),
  clearSessionValue: (cb?: (ok: boolean) => void) => launch.clear((ok) => cb?.(ok)),

  /** Answers whether all was written. */
  putWebSessionValue(keys: Keys, values: any) {
    const pairs = pairUp(keys, values)
    return !!pairs && putWebSession(...pairs)
  },
  getWebSessionValue: (keys: Keys): any => read(sessionStorage, keys),
  removeWebSessionValue: (keys: Keys) => remove(sessionStorage, keys),
  clearWebSessionValue: () => sessionStorage.clear(),
}
