import { arriving, underWay } from '../net/inFlight'
import { isSending } from './back'
import { runHooks } from './hooks'
import { whenIdle } from './idle'
import { isLeaving } from './moves'
import { shownScreen, unstarted } from './screens'
import { currentEntry, forgetTexts, savedFrom, saveScreen, writeStack } from './stack'

/** How long a user pauses before what he has entered is kept. */
const PAUSE = 1500
/** How long that waits for a busy phone. */
const PATIENCE = 1000

/**
 * Lets the screen shown put away what was typed, and keeps the screen itself: from now on nobody can say that it
 * comes back.
 */
export async function keepScreen() {
  const { page, shown } = shownScreen()
  const entry = currentEntry()
  const screens = [...new Set([page, shown])].filter((screen) => screen && !unstarted.has(screen))
  const drafts = screens.flatMap((screen) => runHooks(screen!, screen!.$options.ulmKeep))
  const keepInStack = () => {
    saveScreen({ page, shown }, entry)
    writeStack()
  }
  // At once: a page that goes has no time left for its draft.
  keepInStack()
  if (!drafts.length) return
  await Promise.all(drafts.map((draft) => Promise.resolve(draft).catch(console.error)))
  // Once it is written, the screen knows another draft as its last; the user may have gone, come back and typed on.
  if (entry?.uiCache && savedFrom.get(entry) === page) keepInStack()
}

/** Before another screen covers the one shown, which may happen while a photo is still on its way into its record. */
export function keepCovered() {
  const { page } = shownScreen()
  const entry = currentEntry()
  const late = underWay()
  keepScreen()
  late?.then(() => {
    const isCovered = page && entry?.uiCache && savedFrom.get(entry) === page
    if (isCovered) runHooks(page, page.$options.ulmKeep)
  })
}

let pause = 0

/** A phone or browser that fails gives no notice: whoever pauses after an entry has it kept. */
export function keepSoon() {
  clearTimeout(pause)
  pause = window.setTimeout(async () => {
    await whenIdle(PATIENCE)
    // What is being sent may be at the server a moment later, and is no draft then.
    if (isSending()) return keepSoon()
    if (!isLeaving()) keepScreen()
  }, PAUSE)
}

/** Something that is on its way into the screen shown, such as a photo, is kept once it is there. */
export function noteArrival(arrival: Promise<unknown>) {
  arriving.add(arrival)
  arrival.catch(console.error).finally(() => {
    arriving.delete(arrival)
    keepSoon()
  })
}

/** The app may end now. Its screens below may hold what came late, such as a photo whose upload was called off. */
function keepAll() {
  forgetTexts()
  keepScreen()
}

function noteHidden() {
  if (document.visibilityState === 'hidden') keepAll()
}

/** A phone ends apps in the background without a word; not every web view tells of that in the same way. */
export function keepEntries() {
  document.addEventListener('visibilitychange', noteHidden)
  document.addEventListener('pause', keepAll)
  window.addEventListener('pagehide', keepAll)
  for (const event of ['input', 'click']) document.addEventListener(event, keepSoon, true)
}
