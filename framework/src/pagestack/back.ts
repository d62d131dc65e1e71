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

/** Is a record under way to the server? */
export const isSending = () => holds.size > 0

export const isHeld = () => isSending() || isArriving()

const LEAVING_CLASS = 'van-fade-leave-active'

/** For the overlay of a popup without which its screen shows nothing: the way back leaves both. */
export const WITH_SCREEN_CLASS = 'ulm-with-screen'

/** Closes the topmost popup as a tap beside it would, and answers its overlay. One that insists on an answer stays. */
async function closePopup() {
  const top = [...document.querySelectorAll<HTMLElement>('.van-overlay')]
    .filter((overlay) => overlay.getClientRects().length && !overlay.classList.contains(LEAVING_CLASS))
    .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex))
    .at(-1)
  if (!top) return
  top.click()
  await nextTick()
  if (!top.isConnected || top.classList.contains(LEAVING_CLASS)) return top
}

const menus = new Set<() => void>()

/** For a menu over its screen: until the answer is called, the way back closes it in place of leaving. */
export function closeOnBack(close: () => void) {
  menus.add(close)
  return () => void menus.delete(close)
}

/** The screen that was asked and has not answered yet. */
let asked: ComponentPublicInstance | undefined

/** Closes an open menu, or the popup on top. Without one, asks the screen whether it may be left, and goes back unless it refuses. */
export async function askBack(steps = 1) {
  const page = currentPage()
  if (!page || isLeaving() || isHeld()) return
  if (menus.size) return menus.forEach((close) => close())
  const closed = popupHolds() ? await closePopup() : undefined
  if (closed && !closed.classList.contains(WITH_SCREEN_CLASS)) return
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
    // It may wait for a field to be left, whose checks run then: the next press leaves.
    else if (!agreed && document.activeElement instanceof HTMLElement) document.activeElement.blur()
  })
}
