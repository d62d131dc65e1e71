import { arrivals } from '#framework'
import { closeDialog, showConfirmDialog, showDialog, type DialogOptions } from 'vant'
import { Fragment, h, watch } from 'vue'
import { pauseWork } from '../sending/workSign'

export interface Question extends DialogOptions {
  /** Looked at when the question's turn comes: one that no longer holds counts as answered with "no". */
  stillHolds?: () => boolean
}

/** How long a dialog takes to fade away, in ms. */
const FADING = 300

let turn: Promise<unknown> = Promise.resolve()
let unanswered = 0

/** All questions share one dialog: what the last one drew, such as a ticked choice, must not stand in the next. */
function drawnAnew({ message }: Question) {
  if (typeof message !== 'function') return {}
  const key = Symbol()
  return { message: () => h(Fragment, { key }, [message()].flat()) }
}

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
    // A tap beside the dialog closes it without an answer; one that was given comes first.
    const closed = (isShown: boolean) => void (isShown || setTimeout(() => end(false)))
    show({ closeOnPopstate: false, ...options, ...drawnAnew(options), ...{ 'onUpdate:show': closed } }).then(
      () => end(true),
      () => end(false),
    )
  })
}

const faded = () => new Promise((resolve) => setTimeout(resolve, FADING))

/**
 * Questions come one after another: a second dialog would take the first one's place, and its answer. One that had
 * to wait comes when the dialog before is gone, or the rest of a double tap or of the way back would answer it.
 */
function queue(show: typeof showDialog, { stillHolds, ...options }: Question) {
  const hasToWait = unanswered++ > 0
  const answer = turn.then(async () => {
    if (hasToWait) await faded()
    if (stillHolds && !stillHolds()) return false
    const goOn = pauseWork()
    return open(show, options).finally(goOn)
  })
  // A little later, so that a question that an answer leads to has to wait as well.
  const end = () => void setTimeout(() => unanswered--)
  turn = answer.then(end, end)
  return answer
}

const asked = new Set<unknown>()

/** Asks the user; answers whether he agreed. The rest of a double tap asks nothing again: it has his "no". */
export async function ask(options: Question) {
  const { message } = options
  // One that is drawn is a new function each time; its text stays the same.
  const known = typeof message === 'function' ? String(message) : message
  if (asked.has(known)) return false
  asked.add(known)
  return queue(showConfirmDialog, options).finally(() => asked.delete(known))
}

/**
 * Has the user choose where each of the two buttons does something; nothing is chosen when the question closes without
 * an answer, by the phone's back key for example.
 */
export async function choose(options: Question) {
  let isFirst: boolean | undefined
  const beforeClose = (action: string) => {
    isFirst = action === 'confirm'
    return true
  }
  await ask({ ...options, beforeClose })
  return isFirst
}

/** Tells the user something that he has to confirm. */
export const tell = (options: Question) => queue(showDialog, options)
