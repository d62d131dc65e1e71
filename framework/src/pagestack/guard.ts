import type { RouteLocationNormalized } from 'vue-router'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import { askBack, popupHolds } from './back'
import { historyDelta, historyPosition, noteArrival, returnToScreen } from './history'
import { callOff, isExpected, isMoving } from './moves'
import { fillParams, saveScreen, writeStack } from './stack'

/** Handles of the requests in flight by request id. */
export const cancelMap = new Map<string, () => void>()

/** Requests of the screen being left. They end when the next one is there: a move that fails costs nothing. */
let leaving: string[] = []

function cancelRequests() {
  for (const id of leaving) {
    cancelMap.get(id)?.()
    cancelMap.delete(id)
  }
}

function accept(to: RouteLocationNormalized) {
  ulmic.runtime.isChangePage = true
  fillParams(to)
  return true
}

/** Leaves a navigation without an answer: with any, the router would go through the history on its own. */
const unanswered = () => new Promise<boolean>(() => {})

/** Keeps the address where it is, and asks once it is back there. */
function askInstead(steps: number) {
  const held = popupHolds()
  returnToScreen().then(() => askBack(steps, held))
  return unanswered()
}

function leaveStack(to: RouteLocationNormalized) {
  if (ulmic.runtime.env.platform !== 'web') return accept(to)
  ulmic.runtime.pageList = []
  // An address typed by hand is a new entry of the history, which the router takes for the one before.
  if (historyDelta() === 0) {
    window.history.replaceState({ ...window.history.state, position: historyPosition() + 1 }, '')
  }
  window.location.reload()
  return unanswered()
}

/** Keeps router and page stack in step; asynchronous answers would let two moves meet. */
function guard(to: RouteLocationNormalized) {
  leaving = []
  if (isExpected(to)) {
    leaving = [...cancelMap.keys()]
    toast.clear()
    return accept(to)
  }
  // The user moved in the browser while a move of the stack was under way: that move is called off.
  if (isMoving()) {
    callOff()
    returnToScreen()
    return unanswered()
  }

  const { runtime, store } = ulmic
  const delta = historyDelta()
  if (delta < 0 && runtime.currentPageIndex > 0) {
    return askInstead(Math.min(-delta, runtime.currentPageIndex))
  }
  if (delta > 0 && runtime.currentPageIndex + delta < runtime.pageList.length) {
    saveScreen()
    runtime.currentPageIndex += delta
    store.commit('ulmic/ULMIC_TRANSITION_PAGE', 'fold-left')
    writeStack()
    return accept(to)
  }
  return leaveStack(to)
}

let guarded = false

/** From the first navigation on: parameters and arrivals. The guard proper starts with the root component. */
export function followRouter() {
  const { router } = ulmic
  guarded = false
  router.beforeEach((to) => {
    if (guarded) return guard(to)
    fillParams(to)
    return true
  })
  router.afterEach((_to, _from, failure) => {
    if (failure) return
    cancelRequests()
    noteArrival()
  })
}

export function startGuard() {
  guarded = true
}
