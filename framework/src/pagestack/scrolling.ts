import type { ComponentPublicInstance } from 'vue'

/** What scrolls on a screen. */
export function scrollArea({ $el }: ComponentPublicInstance) {
  return $el instanceof HTMLElement ? $el.querySelector<HTMLElement>('#main-container') : null
}

/** Marks an area whose content finds the user's place by itself. */
export const FINDS_PLACE = 'data-finds-place'

const TOUCHES = ['touchstart', 'mousedown', 'wheel', 'keydown']

/**
 * Puts a screen back to where the user left it. What it shows may come piece by piece: until there is enough of it, or
 * the user moves by himself, each piece is another try.
 */
export function scrollBack(screen: ComponentPublicInstance, offset = 0) {
  const root: unknown = screen.$el
  if (!offset || !(root instanceof HTMLElement)) return
  const pieces = new MutationObserver(() => requestAnimationFrame(stand))
  const end = () => pieces.disconnect()
  const letGo = () => {
    end()
    scrollArea(screen)?.style.removeProperty('overflow-anchor')
  }
  const stand = () => {
    const area = scrollArea(screen)
    // A list that comes page by page knows better which rows are still to come.
    if (!root.isConnected || area?.hasAttribute(FINDS_PLACE)) return end()
    // Pieces that come later above the place would move it on in some browsers.
    area?.style.setProperty('overflow-anchor', 'none')
    if (area) area.scrollTop = offset
    if (area && area.scrollTop >= Math.floor(offset)) end()
  }
  pieces.observe(root, { childList: true, subtree: true })
  for (const touch of TOUCHES) root.addEventListener(touch, letGo, { passive: true, once: true })
  stand()
}
