import { nextTick, type ComponentPublicInstance } from 'vue'
import { isArriving } from '../net/inFlight'
import { currentPage } from './screens'
import { isLeaving } from './moves'

/** The class that the control kit puts on the body while a popup, dialog or action sheet is open. */
const LOCK_CLASS = 'van-overflow-hidden'

export function popupHolds() {
  return document.body.classList.contains(LOCK_CLASS)
}

function askScreen(page: ComponentPublicInstance, answer: (agreed: boolean) => void) {
  const hook = page.$options.ulmBack
  if (hook) hook.call(page, answer)
  else answer(true)
}

const holds = new Set<object>()

/** Until the answer is called, the user can't leave the screen: what it sends would be cut off half-way. */
export function holdBack() {
  const hold = {}
  holds.add(hold)
  return () => void holds.delete(hold)
}

export const isHeld = () => holds.size > 0 || isArriving()

const covers: (() => void)[] = []

/** What lies over the screen for a while: the way back closes it, the latest first. Answers how to take it out. */
export function closeOnBack(close: () => void) {
  covers.push(close)
  return () => {
    const place = covers.indexOf(close)
    if (place >= 0) covers.splice(place, 1)
  }
}

/** The screen that was asked and has not answered yet. */
let asked: ComponentPublicInstance | undefined

/** Asks the screen whether it may be left, then goes back unless it refuses or a popup holds the page. */
export function askBack(steps = 1) {
  const page = currentPage()
  if (!page || isLeaving() || isHeld()) return
  if (covers.length) return covers[covers.length - 1]()
  // Its own question to the user is still open: a second press of the back key is no second question.
  if (page === asked && popupHolds()) return
  asked = popupHolds() ? undefined : page
  let answered = false
  askScreen(page, async (agreed) => {
    if (answered) return
    answered = true
    asked = undefined
    // A dialog that asked the user lets go of the page only with the next rendering.
    await nextTick()
    if (agreed && !popupHolds() && page === currentPage()) page.ulmBackPage(steps)
  })
}
