/*
 * Keeps an HTML element at a place on the map and turns pointer input on it into touchstart, click
 * and dragend events. The place is held in the options and, already projected to zoom 0, in a
 * field, so that move() only has to scale and shift it. Setters change the options and then call
 * the inherited place(), which runs move() and adds or removes the element. The constructor
 * doesn't call start(): subclasses do, once their content is built.
 */
import type { PlainMap } from './map'
import { Overlay } from './overlay'
import type { Point } from './projection'
import { asOffset, asPlace, lngLat, type Place } from './values'
import { worldOf } from './view'

/** An overlay that stands at one place; it can be tapped and, where that is wanted, dragged. */
export abstract class Mark extends Overlay {
  readonly element = document.createElement('div')
  private world: Point

  constructor(options: any) {
    // A shallow copy, so that the setters don't write into the caller's object.
    super({ ...options })
    this.world = worldOf(asPlace(options.position))
    this.element.className = 'sim-marker'
    this.element.addEventListener('pointerdown', (event) => this.press(event))
    this.setzIndex(options.zIndex ?? 100)
    if (options.opacity !== undefined) this.element.style.opacity = String(options.opacity)
  }

  places(): Place[] {
    return [asPlace(this.options.position)]
  }
  getPosition = () => lngLat(asPlace(this.options.position))

  setPosition(position: any) {
    this.options.position = position
    this.world = worldOf(asPlace(position))
    this.place()
  }

  setOffset(offset: any) {
    this.options.offset = offset
    this.place()
  }

  getzIndex = () => this.options.zIndex

  setzIndex(zIndex: number) {
    this.options.zIndex = zIndex
    this.element.style.zIndex = String(zIndex)
  }

  protected layerOf(map: PlainMap) {
    return map.marks
  }

  protected move({ view }: PlainMap) {
    const point = view.screenOf(this.world)
    if (!view.isNear(point, point)) return false
    const [right, down] = asOffset(this.options.offset)
    this.element.style.transform = `translate(${point.x + right}px, ${point.y + down}px)`
    return true
  }

  private press(event: PointerEvent) {
    event.stopPropagation()
    const { view } = this.map!
    const { draggable } = this.options
    // Each move is measured from this fixed start, so rounding doesn't add up: a mark at (100,
    // 200) with the pointer 12 right and 5 down goes to (112, 205).
    const start = view.screenOf(this.world)
    let moved = false
    const tell = (name: string) => this.emit(name, { lnglat: this.getPosition(), originEvent: event })
    tell('touchstart')
    const move = ({ clientX, clientY }: PointerEvent) => {
      const [x, y] = [clientX - event.clientX, clientY - event.clientY]
      // Once past 5 pixels the press stays a drag, even if the pointer comes back. A shift of (3,
      // 4) is exactly 5 and still ends as a click.
      moved ||= Math.hypot(x, y) > 5
      if (moved && draggable) this.setPosition(view.toPlace({ x: start.x + x, y: start.y + y }))
    }
    const end = () => {
      window.removeEventListener('pointermove', move)
      // A press that moved on a mark that can't be dragged ends with neither event.
      if (!moved) tell('click')
      else if (draggable) tell('dragend')
    }
    // Listening on the window keeps the drag going when the pointer leaves the element.
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', end, { once: true })
  }
}

/** The library takes markup or an element. */
export function fill(element: HTMLElement, content: string | Node | undefined) {
  if (typeof content === 'string') element.innerHTML = content
  else element.replaceChildren(...(content ? [content] : []))
}
