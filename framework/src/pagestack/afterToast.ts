import type { ComponentPublicInstance } from 'vue'
import { currentPage, screenOf } from './screens'

/**
 * For what a screen does after a toast, such as leaving: by then the user may have left on his own, and the late
 * step must not move another screen.
 */
export function afterToast(component: ComponentPublicInstance, act: () => void) {
  const screen = screenOf(component)
  return () => {
    if (screen && screen === currentPage()) act()
  }
}
