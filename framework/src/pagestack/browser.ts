import { ulmic } from '../runtime'
import { ULMStorage } from '../storage'
import { askBack, isHeld, popupHolds } from './back'
import { address, historyPlace, isTravelling, REST, travel } from './history'
import { forwardPage, openPage, request } from './moves'
import { currentEntry, entryAtAddress } from './stack'

let timer = 0
let hadPopup = false

/** Puts the address of the screen shown back in its place, then does what the user meant. */
function answer() {
  // Dialogs close by themselves when the user goes back: that was the answer.
  const hasClosedPopup = hadPopup && !popupHolds()
  hadPopup = false
  const { currentPageIndex, loginConfig } = ulmic.runtime
  const wanted = address()
  const index = entryAtAddress()
  if (index === currentPageIndex) return
  request(undefined, async () => {
    await travel(currentEntry()!.place!)
    if (hasClosedPopup || isHeld()) return
    // What the device keeps is its user's: until somebody has logged in, an address opens nothing.
    if (index < 0 && loginConfig.forceLogin && !ulmic.store.state.ulmic.opId) return
    if (index < 0) openPage(undefined, wanted)
    else if (index > currentPageIndex) forwardPage(index)
    else setTimeout(() => askBack(currentPageIndex - index))
  })
}

const notePopup = () => void (hadPopup ||= !isTravelling() && popupHolds())

/** First in line, before any screen is there: its dialogs close at once when they hear of a move. */
export const watchPopups = () => window.addEventListener('popstate', notePopup)

function noteMove({ state }: PopStateEvent) {
  // The router numbers an address typed by hand like the one before.
  if (!state && address() !== ulmic.router.currentRoute.value.fullPath) {
    window.history.replaceState({ ...window.history.state, position: historyPlace() + 1 }, '')
  }
  if (isTravelling()) return
  clearTimeout(timer)
  timer = window.setTimeout(answer, REST)
}

/**
 * Some browsers keep the page alive while the user is away. After `ulmOpenUrl` the screen is rebuilt all the same,
 * as everywhere: it asks anew for what has changed meanwhile.
 */
function noteReturn({ persisted }: PageTransitionEvent) {
  const index = ULMStorage.getWebSessionValue('currentPageIndex')
  if (persisted && index !== ulmic.runtime.currentPageIndex) window.location.reload()
}

/** Answers what the user does with the browser's own buttons and its address line. */
export function followBrowser() {
  // Last in line: the router has to know of a move first.
  window.removeEventListener('popstate', noteMove)
  window.addEventListener('popstate', noteMove)
  window.addEventListener('pageshow', noteReturn)
}
