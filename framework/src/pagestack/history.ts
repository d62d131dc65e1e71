import { shallowRef } from 'vue'

/** Renewed by every arrival: a screen keyed by it is created anew, also when its route was shown before. */
export const arrivals = shallowRef(0)

/** Where the address shown stands in the browser's history: the router numbers the places. */
export const historyPlace = (): number => window.history.state?.position ?? NaN

/** The address within the app. */
export const address = () => window.location.hash.slice(1)

/** How long the browser may take for a move through its history. */
const PATIENCE = 1000

/** A user who taps back twice means both: what he does in the browser counts when it has come to rest. */
export const REST = 50

let travelling = false

export const isTravelling = () => travelling

/** Takes the browser's history to another place; where there is no such place, it stays. */
export function travel(place: number) {
  if (!(place - historyPlace())) return Promise.resolve()
  travelling = true
  return new Promise<void>((resolve) => {
    let timer = 0
    const end = () => {
      clearTimeout(timer)
      window.removeEventListener('popstate', look)
      travelling = false
      resolve()
    }
    const go = () => {
      timer = window.setTimeout(end, PATIENCE)
      window.history.go(place - historyPlace())
    }
    const look = () => {
      if (historyPlace() === place) return end()
      // The user moved as well.
      clearTimeout(timer)
      timer = window.setTimeout(go, REST)
    }
    window.addEventListener('popstate', look)
    go()
  })
}
