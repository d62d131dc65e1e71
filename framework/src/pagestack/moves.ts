import { nextTick, type ComponentPublicInstance } from 'vue'
import { loadRouteLocation, type RouteLocationResolved } from 'vue-router'
import { cancelRequests } from '../net/inFlight'
import { ulmic } from '../runtime'
import { showWhenSlow, toast } from '../toast'
import type { PageEntry, PageTarget } from '../types'
import { locate, routeOf } from './address'
import { arrivals, historyPlace, travel } from './history'
import { keepCovered } from './keep'
import { screenOf } from './screens'
import { backSteps, currentEntry, fillParams, forgetTexts, writeStack } from './stack'

type Screen = ComponentPublicInstance | undefined
type Move = () => Promise<void>

/** One after another: router and history answer later than the stack changes. */
const moves: Move[] = []
let moving = false
let underway = Promise.resolve()

/** Gives up the screen whose code is on its way, while there is one. */
let callOff: (() => void) | undefined
let isFollowing = false

/** Who goes back and opens another screen in one breath means both. */
let isGoingBack = false

/** Has a change of screens begun that can't be called off any more? */
export const isLeaving = () => moving && !callOff

async function work() {
  moving = true
  for (let move = moves.shift(); move; move = moves.shift()) await move().catch(console.error)
  moving = false
}

/** Resolves once the changes of screens that are under way have come to their end, one way or the other. */
export const moved = () => underway

/** The newest wish counts while a screen is loading. A tap on one that is already being left counts for nothing. */
export function request(from: Screen, move: Move, joins = false) {
  if (isLeaving() && !isFollowing && from && screenOf(from)) return
  if (!joins) callOff?.()
  moves.push(move)
  if (!moving) underway = work()
}

/** What a move's callback asks for comes after that move. */
function follow(cb?: () => void) {
  isFollowing = true
  try {
    cb?.()
  } finally {
    isFollowing = false
  }
}

/** Screens whose code did not come. */
const lost = new Set<unknown>()

/** Some browsers never ask again for code that got lost once: a new start gets it, if the server is there by now. */
async function startAnew() {
  const answer = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  if (answer?.ok) location.reload()
  return !!answer?.ok
}

/** Waits for a screen's code. Nothing has changed when it does not come, or when it was called off. */
async function load(route: RouteLocationResolved) {
  const calledOff = new Promise<boolean>((resolve) => (callOff = () => resolve(false)))
  const arrive = showWhenSlow()
  try {
    if (!(await Promise.race([calledOff, loadRouteLocation(route).then(() => true)]))) return false
  } catch (error) {
    console.error(error)
    const isAgain = lost.has(route.name)
    lost.add(route.name)
    if (!isAgain || !(await startAnew())) toast.fail('页面加载失败，请检查网络')
    return false
  } finally {
    callOff = undefined
    arrive()
  }
  // The user may have moved in the browser meanwhile.
  await travel(currentEntry()!.place!)
  return true
}

export function followRouter() {
  const { router, runtime } = ulmic
  // The browser's history moves with the stack, never ahead of it.
  router.listening = false
  router.beforeEach((to) => {
    if (!ulmic.rootView) return
    runtime.isChangePage = true
    fillParams(to)
  })
  router.afterEach((_to, _from, failure) => {
    if (!failure) arrivals.value++
  })
}

function go(how: 'push' | 'replace', { path, query, hash }: RouteLocationResolved) {
  return ulmic.router[how]({ path, query, hash, force: true })
}

const setTransition = (name: string) => ulmic.store.commit('ulmic/ULMIC_TRANSITION_PAGE', name)

function endRequests() {
  cancelRequests()
  // The screen that was left may still note that what it asked for has been called off.
  forgetTexts()
  toast.clear()
}

const paramsOf = (page: PageTarget) => (typeof page === 'string' ? undefined : page.params)

export function openPage(from: Screen, page: PageTarget, isUp = false, cb?: () => void) {
  const route = locate(page)
  if (!route) {
    console.log('页面不存在：', page)
    return void toast.show('该功能暂未开放')
  }
  const move = async () => {
    if (!(await load(route))) return
    const { runtime } = ulmic
    keepCovered()
    runtime.pageList.splice(++runtime.currentPageIndex)
    runtime.pageList.push({ pageUrl: page, params: paramsOf(page), place: historyPlace() + 1 })
    writeStack()
    endRequests()
    setTransition(isUp ? 'fold-up' : 'fold-left')
    await go('push', route)
    follow(cb)
  }
  request(from, move, isGoingBack)
}

export function reloadPage(from: Screen, page: PageTarget, cb?: () => void) {
  const route = locate(page)
  if (!route) return console.log('页面不存在：', page)
  const move = async () => {
    if (await load(route)) {
      const { runtime } = ulmic
      runtime.pageList.splice(runtime.currentPageIndex)
      runtime.pageList.push({ pageUrl: page, params: paramsOf(page), place: historyPlace() })
      writeStack()
      endRequests()
      setTransition('fold-left')
      await go('replace', route)
    }
    // Also after a failure: a logout hangs on this callback.
    follow(cb)
  }
  request(from, move, isGoingBack)
}

/** Shows an entry again, at its place in the browser's history. */
async function show(entry: PageEntry, route?: RouteLocationResolved) {
  await travel(entry.place ?? NaN)
  if (route) await go('replace', route)
  entry.place = historyPlace()
}

function takeParams(entry: PageEntry, target?: number | PageTarget) {
  if (typeof target !== 'object' || !target.params) return
  entry.params = target.params
  if (typeof entry.pageUrl === 'object') entry.pageUrl.params = target.params
}

export function backPage(from: Screen, target?: number | PageTarget, isDown = false, cb?: () => void) {
  request(from, async () => {
    const { runtime } = ulmic
    const steps = backSteps(target)
    const index = runtime.currentPageIndex - steps
    const entry = runtime.pageList[index]
    const route = routeOf(entry)
    const isLoaded = !route || (await load(route))
    if (cb) nextTick(() => follow(cb))
    if (!isLoaded) return
    takeParams(entry, target)
    runtime.currentPageIndex = index
    writeStack(runtime.pageList.slice(0, index + 1))
    setTransition(isDown ? 'fold-down' : 'fold-right')
    if (!steps) return
    endRequests()
    await show(entry, route)
  })
  isGoingBack = true
  queueMicrotask(() => (isGoingBack = false))
}

/** Where the user went back before; only the browser offers it. */
export function forwardPage(index: number) {
  request(undefined, async () => {
    const { runtime } = ulmic
    const entry = runtime.pageList[index]
    const route = entry && routeOf(entry)
    if (!route || !(await load(route))) return
    keepCovered()
    runtime.currentPageIndex = index
    writeStack()
    setTransition('fold-left')
    await show(entry, route)
  })
}

/** Anything else, such as `javascript:`, would not lead to a page but act within this one. */
export function leadsToPage(url: string) {
  const link = document.createElement('a')
  link.href = url
  return ['http:', 'https:', 'file:'].includes(link.protocol)
}

/** Leaves the app. The page there may belong to us as well, and go on with the stored stack. */
export function openUrl(url: string) {
  if (!leadsToPage(url)) return toast.fail('链接无法打开')
  const { pageList, currentPageIndex: index } = ulmic.runtime
  keepCovered()
  writeStack([...pageList.slice(0, index + 1), { pageUrl: url, place: historyPlace() + 1 }], index + 1)
  window.location.href = url
}
