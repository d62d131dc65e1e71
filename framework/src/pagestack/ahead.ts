import type { RouteRecordNormalized, Router } from 'vue-router'
import { cancelMap } from '../net/inFlight'
import { inShell } from '../runtime'
import { whenIdle } from './idle'

type Loader = () => Promise<unknown>

const parts: Loader[] = []

/** For `import()` of what a screen needs only now and then: the code is there when the network no longer is. */
export function later<T>(load: () => Promise<T>) {
  parts.push(load)
  return load
}

/** Loaders of the screens that are still to come, by package: its screens share most of their code. */
function screensByPackage(routes: RouteRecordNormalized[]) {
  const packages = new Map<unknown, Loader[]>()
  for (const { components, meta } of routes) {
    const loaders = Object.values(components ?? {}).filter((screen) => typeof screen === 'function')
    packages.set(meta.PrefixName, [...(packages.get(meta.PrefixName) ?? []), ...(loaders as Loader[])])
  }
  return packages.values()
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Nobody waits for an answer of a server, and the browser has nothing to draw. */
async function quiet() {
  while (cancelMap.size) await pause(200)
  await whenIdle()
}

const savesData = () => !!(navigator as { connection?: { saveData?: boolean } }).connection?.saveData

/**
 * Fetches the code of all screens in idle time, so that each opens at once, also without a network. The phone shell
 * has it on the device. What gets lost on the way is asked for again after the next change of screens.
 */
export function fetchAhead(router: Router) {
  if (inShell() || savesData()) return
  let isUnderWay = false
  const fetchAll = async () => {
    if (isUnderWay) return
    isUnderWay = true
    try {
      for (const loaders of screensByPackage(router.getRoutes())) {
        await quiet()
        await Promise.all(loaders.map((load) => load()))
      }
      for (const load of parts) {
        await quiet()
        await load()
      }
      stop()
    } catch (error) {
      console.warn(error)
    }
    isUnderWay = false
  }
  const stop = router.afterEach(() => void fetchAll())
  fetchAll()
}
