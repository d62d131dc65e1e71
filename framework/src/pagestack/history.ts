import { shallowRef } from 'vue'
import { ulmic } from '../runtime'

/** Renewed by every arrival: a screen keyed by it is created anew, also when its route was shown before. */
export const arrivals = shallowRef(0)

/** Where the shown screen stands in the browser's history. */
let arrivedAt = NaN

export const historyPosition = (): number => window.history.state?.position ?? NaN

/** How far the browser's history has moved since the last arrival. */
export const historyDelta = () => historyPosition() - arrivedAt

export const historyHolds = (steps: number) => arrivedAt - steps >= 0

export const positionBelow = (steps: number) => arrivedAt - steps

export function noteArrival() {
  arrivedAt = historyPosition()
  arrivals.value++
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

function historyMoved() {
  const moved = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  return Promise.race([moved, pause(200)])
}

async function comeBack() {
  const { router } = ulmic
  router.listening = false
  for (let tries = 0; historyDelta() && tries < 10; tries++) {
    window.history.go(-historyDelta())
    await historyMoved()
    // Another press of the user may still be on its way.
    await pause(20)
  }
  router.listening = true
}

let returning: Promise<void> | undefined

export const isReturning = () => !!returning

/**
 * Brings the browser back to the entry of the shown screen. The router's own way of doing so counts on one press
 * at a time; at two quick ones it ends up elsewhere, or outside the app.
 */
export function returnToScreen() {
  returning ??= comeBack().finally(() => (returning = undefined))
  return returning
}
