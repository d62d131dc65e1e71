/*
 * Shows content above a place and follows it when the map moves. `open` hands the window to the
 * map, which closes the one shown before, adds the element to its marks and calls `place` again
 * after each drawing. `map` is set only while the window is open, and `place` and `close` do
 * nothing without it.
 */
import { Events } from './events'
import type { PlainMap } from './map'
import { fill } from './mark'
import { asOffset, asPlace, lngLat, type Place } from './values'

/** A window over a place. A custom one has no frame and no close button of its own. */
export class InfoWindow extends Events {
  readonly element = document.createElement('div')
  private body = document.createElement('div')
  private position?: Place
  private map?: PlainMap

  constructor(private options: any = {}) {
    super()
    this.element.className = options.isCustom ? 'sim-info is-custom' : 'sim-info'
    // The window lies inside the map's container, where a press would otherwise start a drag or
    // end as a click on the map.
    this.element.addEventListener('pointerdown', (event) => event.stopPropagation())
    this.element.append(this.body)
    this.setContent(options.content)
    if (options.isCustom) return
    const close = document.createElement('button')
    close.textContent = '×'
    close.ariaLabel = '关闭'
    close.addEventListener('click', () => this.close())
    this.element.append(close)
  }

  getContent = () => this.options.content

  setContent(content: string | Node | undefined) {
    this.options.content = content
    fill(this.body, content)
  }

  getIsOpen = () => !!this.map
  getPosition = () => this.position && lngLat(this.position)

  setPosition(position: any) {
    this.position = asPlace(position)
    this.place()
  }

  open(map: PlainMap, position: any = this.position) {
    this.map = map
    this.position = asPlace(position)
    // Needs `map` and `position` set, as it calls `place`. It also has to come before
    // `moveIntoView`, which measures the element on the page.
    map.showInfo(this)
    if (this.options.autoMove !== false) this.moveIntoView(map)
    this.emit('open')
  }

  place() {
    if (!this.map || !this.position) return
    const { x, y } = this.map.view.toScreen(this.position)
    const [right, down] = asOffset(this.options.offset)
    // The second translate goes by the element's own size and puts the middle of its lower edge on
    // the point.
    this.element.style.transform = `translate(${x + right}px, ${y + down}px) translate(-50%, -100%)`
  }

  close() {
    if (!this.map) return
    // Cleared before the event, so that a listener finds the window closed.
    this.map = undefined
    this.element.remove()
    this.emit('close')
  }

  private moveIntoView(map: PlainMap) {
    const [frame, own] = [map.getContainer(), this.element].map((element) => element.getBoundingClientRect())
    const [top, right, bottom, left] = this.options.avoid ?? [20, 20, 20, 20]
    // How far the window must go down, or up if negative. With its top 5 pixels below the frame's
    // and a margin of 20 that is 15, and the centre moves 15 pixels up to get there. If both edges
    // stick out, the top wins.
    const up = Math.max(0, frame.top - own.top + top) || -Math.max(0, own.bottom - frame.bottom + bottom)
    const aside = Math.max(0, frame.left - own.left + left) || -Math.max(0, own.right - frame.right + right)
    if (!up && !aside) return
    const { width, height, toPlace } = map.view
    map.setCenter(toPlace({ x: width / 2 - aside, y: height / 2 - up }))
  }
}
