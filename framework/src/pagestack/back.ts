import { nextTick, type ComponentPublicInstance } from 'vue'
import { currentPage } from './screens'
import { isMoving } from './moves'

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

/** Asks the screen whether it may be left, then goes back unless it refuses or a popup holds the page. */
export function askBack(steps = 1, held = false) {
  const page = currentPage()
  if (!page || isMoving()) return
  let answered = false
  askScreen(page, async (agreed) => {
    if (answered) return
    answered = true
    // A dialog that asked the user lets go of the page only with the next rendering.
    await nextTick()
    if (agreed && !held && !popupHolds() && page === currentPage()) page.ulmBackPage(steps)
  })
}
