import { afterToast, DefaultToastTime, holdBack, isShown, moved, tellFailure } from '#framework'
import { defineComponent } from 'vue'
import { ULMBaseUI } from '../baseUI'

/** How the screen is left after a success. */
type Leave = () => void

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
 * One sending at a time, as a mixin: `this.sendOnce(run)`, with `isSending` for the button. From the accepted tap on
 * the form stays as it is, until `run` has ended; what it rejects with is told. `run` may answer a function that
 * leaves the screen: it comes when the toast has been read, and nothing can be sent again before.
 */
export const sendOnce = defineComponent({
  data: () => ({ isSending: false }),
  ulmIgnore: () => ['isSending'],
  beforeUnmount() {
    closed.get(this)?.()
  },
  methods: {
    async sendOnce(run: () => Promise<Leave | void>) {
      if (this.isSending || !isShown(this)) return
      this.isSending = true
      closed.set(this, closeAll())
      const leave = await run().catch(tellFailure)
      if (leave) {
        const leaveShown = afterToast(this, leave)
        await new Promise((resolve) => setTimeout(resolve, DefaultToastTime))
        leaveShown()
      }
      // `run` may have left the screen by itself.
      await moved()
      closed.get(this)?.()
      // The way out may not have opened: what was sent must not be sent again all the same.
      this.isSending = !!leave
    },
  },
})
