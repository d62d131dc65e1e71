import { configureMonitor, ulmic, ULMBase } from '#framework'

const numbersOf = (version: string) => version.split('.').map((part) => parseInt(part, 10) || 0)

/** Is version `a` the higher one? Number by number from the left, a missing one as 0. */
function isNewer(a: string, b: string) {
  const [left, right] = [numbersOf(a), numbersOf(b)]
  for (let at = 0; at < Math.max(left.length, right.length); at++) {
    const difference = (left[at] ?? 0) - (right[at] ?? 0)
    if (difference) return difference > 0
  }
  return false
}

/** The tenant's settings for the monitoring, as JSON text. A `version` limits it to the app from there on. */
export function applyMonitorConfig(text: unknown) {
  const given = typeof text === 'string' ? ULMBase.tryGetJson(text) : text
  if (!ULMBase.isObject(given) || ULMBase.isEmptyObject(given)) return
  const { version, ...settings } = given
  configureMonitor(version ? { ...settings, disabled: isNewer(version, ulmic.const.version) } : settings)
}

export function tellMonitorWho(accountNo: string) {
  const { version, client } = ulmic.const
  configureMonitor({ release: version, uid: accountNo, c1: JSON.stringify(client) })
}
