import type { ComponentPublicInstance } from 'vue'
import { currentPage, screenOf } from './screens'

/** Is this component's screen the one that the user sees? */
export function isShown(component: ComponentPublicInstance) {
  const screen = screenOf(component)
  return !!screen && screen === currentPage()
}

/**
 * For what a screen does after a toast, such as leaving: by then the user may have left on his own, and the late
 * step must not move another screen. A toast that is to outlast a change of screens belongs into that move's callback.
 */
export function afterToast(component: ComponentPublicInstance, act: () => void) {
  const screen = screenOf(component)
  return () => {
    if (screen && screen === currentPage()) act()
  }
}
