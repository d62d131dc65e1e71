import { nextTick, type ComponentPublicInstance } from 'vue'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import type { PageTarget } from '../types'
import {
  historyDelta,
  historyHolds,
  historyPosition,
  isReturning,
  positionBelow,
  returnToScreen,
} from './history'
import { screenOf } from './screens'
import { backSteps, currentEntry, saveScreen, writeStack } from './stack'

/**
 * The page stack's own moves. The router and the browser's history answer later than the stack changes, so one
 * move starts only when the one before has arrived.
 */
interface Move {
  kind: 'open' | 'back' | 'reload'
  /** The screen that asks to be left; the root component where the move belongs to no screen. */
  from?: ComponentPublicInstance
  run: () => Promise<void>
}

let active: Move | undefined
const waiting: Move[] = []

export const isMoving = () => !!active || isReturning()

async function start(move: Move) {
  active = move
  try {
    if (isReturning() || historyDelta()) await returnToScreen()
    await move.run()
  } catch (error) {
    console.error(error)
  } finally {
    active = undefined
    const next = waiting.shift()
    if (next) start(next)
  }
}

const repeats = (move: Move, earlier: Move) =>
  !!move.from &&
  move.from === earlier.from &&
  move.kind !== 'reload' &&
  earlier.kind !== 'reload' &&
  !(earlier.kind === 'back' && move.kind === 'open')

/** A second tap on a screen that is already being left goes nowhere; other moves wait for their turn. */
function request(move: Move) {
  if (!active) return void start(move)
  if (![active, ...waiting].some((earlier) => repeats(move, earlier))) waiting.push(move)
}

/** Tells a navigation of the page stack from one that the user made in the browser. */
interface Expected {
  fits: (to: RouteLocationNormalized, position: number) => boolean
  seen?: RouteLocationNormalized
  callOff: () => void
}

let expected: Expected | undefined

export function isExpected(to: RouteLocationNormalized) {
  if (!expected?.fits(to, historyPosition())) return false
  expected.seen = to
  return true
}

/** Ends the move under way where it stands: the screen shown stays. */
export const callOff = () => expected?.callOff()

/** The router's form of a page, or nothing when no route has that name. Parameters stay with the entry. */
export function locate(page: PageTarget): (RouteLocationRaw & { force: true }) | undefined {
  const { router } = ulmic
  const { name, path, query } = typeof page === 'string' ? { name: page, path: undefined, query: {} } : page
  const [text, rest = ''] = (name ?? path ?? '').split(/(?=[?#])(.*)/s)
  const route = router.hasRoute(text)
    ? router.resolve(router.resolve({ name: text }).path + rest)
    : router.resolve(`/${text.replace(/^\//, '')}${rest}`)
  const known = route.matched.length > 0 && !route.matched.some((record) => record.path.includes('pathMatch'))
  if (!known) return undefined
  return { path: route.path, query: { ...route.query, ...query }, hash: route.hash, force: true }
}

/** Sends the router on its way; answers whether it arrived. */
async function travel(navigate: () => Promise<unknown>, fits: Expected['fits']) {
  let callOff = () => {}
  const calledOff = new Promise<true>((resolve) => (callOff = () => resolve(true)))
  const mine = (expected = { fits, callOff })
  try {
    return !(await Promise.race([navigate(), calledOff]))
  } catch (error) {
    console.error(error)
    toast.fail('页面加载失败，请检查网络')
    return false
  } finally {
    if (expected === mine) expected = undefined
  }
}

/** Puts stack and index back as they were when a move does not arrive. */
function remember() {
  const { runtime } = ulmic
  const { pageList, currentPageIndex } = runtime
  const entries = [...pageList]
  const entry = currentEntry()
  const uiCache = entry?.uiCache
  return () => {
    if (entry) entry.uiCache = uiCache
    runtime.pageList = entries
    runtime.currentPageIndex = currentPageIndex
    runtime.isChangePage = false
    writeStack()
  }
}

const transition = (name: string) => ulmic.store.commit('ulmic/ULMIC_TRANSITION_PAGE', name)

const paramsOf = (page: PageTarget) => (typeof page === 'string' ? undefined : page.params)

export function openPage(
  from: ComponentPublicInstance | undefined,
  page: PageTarget,
  isUp = false,
  cb?: () => void,
) {
  const location = locate(page)
  if (!location) {
    console.log('页面不存在：', page)
    return void toast.show('该功能暂未开放')
  }
  const run = async () => {
    const { runtime, router } = ulmic
    const goBack = remember()
    saveScreen()
    runtime.pageList.splice(runtime.currentPageIndex + 1)
    runtime.pageList.push({ pageUrl: page, params: paramsOf(page) })
    runtime.currentPageIndex++
    transition(isUp ? 'fold-up' : 'fold-left')
    writeStack()
    const { fullPath } = router.resolve(location)
    const arrived = await travel(
      () => router.push(location),
      (to) => to.fullPath === fullPath,
    )
    if (arrived) cb?.()
    else goBack()
  }
  request({ kind: 'open', from: from && (screenOf(from) ?? from), run })
}

export function reloadPage(page: PageTarget, cb?: () => void) {
  const location = locate(page)
  if (!location) return console.log('页面不存在：', page)
  const run = async () => {
    const { runtime, router } = ulmic
    const goBack = remember()
    runtime.pageList.splice(runtime.currentPageIndex)
    runtime.pageList.push({ pageUrl: page, params: paramsOf(page) })
    transition('fold-left')
    writeStack()
    const { fullPath } = router.resolve(location)
    const arrived = await travel(
      () => router.replace(location),
      (to) => to.fullPath === fullPath,
    )
    if (!arrived) goBack()
    // Also after a failure: a logout hangs on this callback.
    cb?.()
  }
  request({ kind: 'reload', run })
}

/** How long the browser may take to start a move through its history. */
const HISTORY_TIMEOUT = 1000

/** Goes back in the browser's history; where it has no such entry, the screen's own address takes its place. */
function historyBack(steps: number): Promise<unknown> {
  const { router } = ulmic
  const instead = () => {
    expected!.fits = () => true
    const { pageUrl } = currentEntry()!
    const address = typeof pageUrl === 'string' ? (pageUrl.split('#')[1] ?? pageUrl) : pageUrl
    const location = locate(address)
    return location ? router.replace(location) : Promise.resolve()
  }
  if (!historyHolds(steps)) return instead()
  return new Promise((resolve, reject) => {
    const mine = expected!
    const end = (act: () => void) => {
      clearTimeout(timer)
      offArrival()
      offError()
      act()
    }
    // What an earlier move that was called off still reports is not about this one.
    const offArrival = router.afterEach((to, _from, failure) => {
      if (to === mine.seen) end(() => resolve(failure))
    })
    const offError = router.onError((error, to) => {
      if (to === mine.seen) end(() => reject(error))
    })
    const timer = setTimeout(() => {
      if (!mine.seen) end(() => instead().then(resolve, reject))
    }, HISTORY_TIMEOUT)
    router.go(-steps)
  })
}

export function backPage(
  from: ComponentPublicInstance | undefined,
  target?: number | PageTarget,
  isDown = false,
  cb?: () => void,
) {
  const run = async () => {
    const { runtime } = ulmic
    const steps = backSteps(target)
    const goForward = remember()
    runtime.currentPageIndex -= steps
    const entry = currentEntry()
    if (entry && typeof target === 'object' && target.params) {
      entry.params = target.params
      if (typeof entry.pageUrl === 'object') entry.pageUrl.params = target.params
    }
    transition(isDown ? 'fold-down' : 'fold-right')
    writeStack(runtime.currentPageIndex + 1)
    if (cb) nextTick(cb)
    // A move by nothing would reload the page.
    if (!steps) return
    const position = positionBelow(steps)
    const arrived = await travel(
      () => historyBack(steps),
      (_to, at) => at === position,
    )
    if (!arrived) goForward()
  }
  request({ kind: 'back', from: from && (screenOf(from) ?? from), run })
}
