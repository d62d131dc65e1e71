import { runHooks } from './hooks'
import { shownScreen, unstarted } from './screens'

/** Lets the screen shown put away what was typed: from now on nobody can say that it comes back. */
export function keepScreen() {
  const { page, shown } = shownScreen()
  for (const component of new Set([page, shown])) {
    if (component && !unstarted.has(component)) runHooks(component, component.$options.ulmKeep)
  }
}

function noteHidden() {
  if (document.visibilityState === 'hidden') keepScreen()
}

/** A phone ends apps in the background without a word; not every web view tells of that in the same way. */
export function keepWhenHidden() {
  document.addEventListener('visibilitychange', noteHidden)
  document.addEventListener('pause', keepScreen)
  window.addEventListener('pagehide', keepScreen)
}
