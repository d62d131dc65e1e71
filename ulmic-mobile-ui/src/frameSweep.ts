const KEPT_CLASS = 'canNotDelete'
const INTERVAL = 200
const ENOUGH = 10

/**
 * Hides frames that do not belong to the app, with the child of the body that holds them. Frames of the app's
 * own carry the class "canNotDelete".
 */
export function startFrameSweep() {
  let found = 0
  const timer = setInterval(() => {
    for (const frame of document.querySelectorAll('iframe')) {
      if (frame.className.includes(KEPT_CLASS)) continue
      let outermost: HTMLElement = frame
      while (outermost.parentElement && outermost.parentElement !== document.body) {
        outermost = outermost.parentElement
      }
      if (outermost === frame) frame.removeAttribute('style')
      outermost.style.display = 'none'
      found++
    }
    if (found > ENOUGH) clearInterval(timer)
  }, INTERVAL)
  return () => clearInterval(timer)
}
