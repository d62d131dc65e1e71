import { afterToast, DefaultToastTime, holdBack, isShown, moved, tellFailure } from '#framework'
import { defineComponent } from 'vue'
import { ULMBaseUI } from '../baseUI'
import { showWork } from './workSign'

/** What comes after a success, when its toast has been read: the way back, or the next record on the same screen. */
export type GoOn = () => void

const CLOSED = 'data-sending'

/**
 * Nothing that is open now takes a tap, a key or the way back. What the sending itself opens, such as a question to
 * the user, can be answered.
 */
function closeAll() {
  const free = holdBack()
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  const open = [...ULMBaseUI.getContainerFunc().children].filter((element) => element.getClientRects().length)
  for (const element of open) element.setAttribute(CLOSED, '')
  return () => {
    free()
    for (const element of open) element.removeAttribute(CLOSED)
  }
}

const closed = new WeakMap<object, () => void>()

/**
 * One sending at a time, as a mixin: `this.sendOnce(run)`. From the accepted tap on the form stays as it is and says
 * that it works, until `run` has ended; what it rejects with is told. `run` may answer a function that
 * leaves the screen or goes on to the next record: it comes when the toast has been read, and nothing can be sent
 * again before.
 */
export const sendOnce = defineComponent({
  data: () => ({ isSending: false }),
  ulmIgnore: () => ['isSending'],
  beforeUnmount() {
    closed.get(this)?.()
  },
  methods: {
    async sendOnce(run: () => Promise<GoOn | void>) {
      if (this.isSending || !isShown(this)) return
      this.isSending = true
      closed.set(this, closeAll())
      const endSign = showWork()
      const goOn = await run().catch(tellFailure)
      endSign()
      let isLeaving = false
      if (goOn) {
        const goOnHere = afterToast(this, goOn)
        await new Promise((resolve) => setTimeout(resolve, DefaultToastTime))
        const before = moved()
        goOnHere()
        isLeaving = moved() !== before
      }
      // `run` may have left the screen by itself.
      await moved()
      closed.get(this)?.()
      // The way out may not have opened: what was sent must not be sent again all the same.
      this.isSending = isLeaving
    },
  },
})
