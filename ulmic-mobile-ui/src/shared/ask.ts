import { arrivals } from '#framework'
import { closeDialog, showConfirmDialog, showDialog, type DialogOptions } from 'vant'
import { watch } from 'vue'

export interface Question extends DialogOptions {
  /** Looked at when the question's turn comes: one that no longer holds counts as answered with "no". */
  stillHolds?: () => boolean
}

/** How long a dialog takes to fade away, in ms. */
const FADING = 300

let turn: Promise<unknown> = Promise.resolve()

/** Opens one dialog. It ends with an answer, or with "no" when the user moves on in the browser or the app. */
function open(show: typeof showDialog, options: Question) {
  return new Promise<boolean>((resolve) => {
    const leave = () => {
      closeDialog()
      end(false)
    }
    const stopWatching = watch(arrivals, leave, { flush: 'sync' })
    const end = (agreed: boolean) => {
      stopWatching()
      window.removeEventListener('popstate', leave)
      resolve(agreed)
    }
    window.addEventListener('popstate', leave)
    show({ closeOnPopstate: false, ...options }).then(
      () => end(true),
      () => end(false),
    )
  })
}

/**
 * Questions come one after another: a second dialog would take the first one's place, and its answer. Each waits
 * until the one before is gone, or the rest of a double tap or of the way back would answer it unseen.
 */
function queue(show: typeof showDialog, { stillHolds, ...options }: Question) {
  const answer = turn.then(() => (stillHolds && !stillHolds() ? false : open(show, options)))
  const next = () => new Promise((resolve) => setTimeout(resolve, FADING))
  turn = answer.then(next, next)
  return answer
}

/** Asks the user; answers whether he agreed. */
export const ask = (options: Question) => queue(showConfirmDialog, options)

/** Tells the user something that he has to confirm. */
export const tell = (options: Question) => queue(showDialog, options)
