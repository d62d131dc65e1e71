import type { Directive } from 'vue'
import { nextTick } from 'vue'
import errorPicture from './assets/image-error.svg'
import loadingPicture from './assets/image-loading.svg'
import unreadablePicture from './assets/image-unreadable.svg'
import { ULMBaseUI } from './baseUI'

/** `v-auto-scroll="offset"`: a list that is shown again stands where the user left it. */
export const autoScroll: Directive<HTMLElement, number> = {
  mounted(element, { value }) {
    if (value > 0 && element.scrollTop === 0) nextTick(() => (element.scrollTop = value))
  },
}

/** The nearest element that scrolls by itself; the page's own container ends the search. */
function scrollContainer(element: HTMLElement) {
  for (let at: HTMLElement | null = element; at; at = at.parentElement) {
    const { overflow, overflowY } = getComputedStyle(at)
    if (overflow === 'auto' || overflowY === 'auto') return at
    if (at.id === 'page_Container') return undefined
  }
  return undefined
}

/** Room left under a field that was brought into view, in pixels. */
const ROOM = 50

function bringIntoView(element: HTMLElement) {
  const { top, height } = element.getBoundingClientRect()
  const container = scrollContainer(element)
  if (!container) return
  const padding = parseInt(getComputedStyle(container).paddingBottom, 10) || 0
  const gap = top - window.innerHeight
  if (gap > -padding) container.scrollTop += gap + height + ROOM + padding
}

function onTap({ currentTarget }: Event) {
  const opening = setTimeout(() => bringIntoView(currentTarget as HTMLElement), 400)
  // Whoever has touched something else by then must not be taken back to the field.
  document.addEventListener('pointerdown', () => clearTimeout(opening), { capture: true, once: true })
}

/** `v-position-adjust`: a tapped field comes into view above the keyboard, which needs 400 ms to open. */
export const positionAdjust: Directive<HTMLElement> = {
  mounted: (element) => element.addEventListener('click', onTap),
  unmounted: (element) => element.removeEventListener('click', onTap),
}

const wanted = new WeakMap<HTMLImageElement, string>()

function showImage(element: HTMLImageElement, value: string) {
  // An update of anything else in the element leaves a picture that is shown alone.
  if (wanted.get(element) === value) return
  wanted.set(element, value)
  element.onerror = null
  element.src = loadingPicture
  setTimeout(async () => {
    const show = (source: string) => {
      if (wanted.get(element) === value) element.src = source
    }
    if (ULMBaseUI.isLocalImage(value)) {
      return ULMBaseUI.imgShow(value).then(show, () => show(unreadablePicture))
    }
    element.onerror = () => {
      element.onerror = null
      show(errorPicture)
    }
    show(value)
  }, 0)
}

/** `v-lazy-image="address"`: a photo with a picture in its place until it has loaded, or when it can't be. */
export const lazyImage: Directive<HTMLImageElement, string> = {
  mounted: (element, { value }) => showImage(element, value ?? ''),
  updated: (element, { value }) => showImage(element, value ?? ''),
}
