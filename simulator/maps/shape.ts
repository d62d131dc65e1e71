/*
 * Draws one or more runs of places as an SVG path and reports presses and clicks with the place
 * under the pointer. setPath() projects the places to zoom 0 once and keeps the box around them;
 * move() uses that box to skip a shape far from the view, and otherwise writes the path anew in
 * screen pixels. Subclasses choose the layer and the attributes of the stroke and fill.
 */
import type { PlainMap } from './map'
import { Overlay } from './overlay'
import type { Point } from './projection'
import { asPlace, lngLat, type Place } from './values'
import { worldOf } from './view'

const draw = (name: string) => document.createElementNS('http://www.w3.org/2000/svg', name)

/** Lines and areas: one path on the drawing, with a second one below it for an outline. */
export abstract class Shape extends Overlay {
  readonly element = draw('g')
  private outline = draw('path')
  private line = draw('path')
  private parts: Point[][] = []
  private low: Point = { x: 0, y: 0 }
  private high: Point = { x: 0, y: 0 }

  constructor(
    options: any,
    private isClosed: boolean,
  ) {
    super({ ...options })
    this.element.append(this.line)
    this.element.addEventListener('pointerdown', (event) => this.tell('touchstart', event as PointerEvent))
    this.element.addEventListener('click', (event) => this.tell('click', event as MouseEvent))
    this.setPath(options.path)
    this.setOptions(options)
    // Comes last because it may draw at once, and that needs the path and the style.
    this.start()
  }

  protected abstract styleOf(options: any): Record<string, string | number>

  private tell(name: string, event: MouseEvent) {
    if (!this.map) return
    const { left, top } = this.map.getContainer().getBoundingClientRect()
    const pixel = { x: event.clientX - left, y: event.clientY - top }
    this.emit(name, { lnglat: lngLat(this.map.view.toPlace(pixel)), pixel, originEvent: event })
  }

  getPath = () => this.options.path

  /** One list of places, or several for an area in parts. */
  setPath(path: any[] = []) {
    this.options.path = path
    // Several parts are told apart by the first entry of the first entry: in [[104, 30], ...] it
    // is a number, in [[[104, 30], ...], ...] an array. Records with lng and lat aren't arrays, so
    // a list of them is one part.
    const parts: any[][] = Array.isArray(path[0]) && typeof path[0][0] === 'object' ? path : [path]
    this.parts = parts.map((part) => part.map((place) => worldOf(asPlace(place))))
    const points = this.parts.flat()
    const edge = (pick: (...values: number[]) => number, start: number): Point =>
      points.reduce((found, { x, y }) => ({ x: pick(found.x, x), y: pick(found.y, y) }), {
        x: start,
        y: start,
      })
    // With no points the box stays at Infinity and -Infinity; move() checks for an empty path
    // before it uses the box.
    this.low = edge(Math.min, Infinity)
    this.high = edge(Math.max, -Infinity)
    this.place()
  }

  setOptions(options: any) {
    // Options are merged, so those not named in this call keep their earlier values.
    Object.assign(this.options, options)
    const { isOutline, outlineColor = '#fff', borderWeight = 1, strokeWeight = 2 } = this.options
    for (const [name, value] of Object.entries(this.styleOf(this.options)))
      this.line.setAttribute(name, String(value))
    if (!isOutline) return this.outline.remove()
    this.outline.setAttribute('fill', 'none')
    this.outline.setAttribute('stroke', outlineColor)
    // The border shows on both sides of the line: a strokeWeight of 6 and a borderWeight of 1 give
    // 8.
    this.outline.setAttribute('stroke-width', String(strokeWeight + 2 * borderWeight))
    // SVG paints children in order, so the outline has to come first or it would cover the line.
    this.element.prepend(this.outline)
  }

  places(): Place[] {
    const path = this.parts.length > 1 ? this.options.path.flat() : this.options.path
    return path.map(asPlace)
  }

  protected move({ view }: PlainMap) {
    if (!this.parts[0]?.length || !view.isNear(view.screenOf(this.low), view.screenOf(this.high)))
      return false
    // Two points become, for example, "M10.0 20.0L30.0 40.0", with a Z behind it when closed.
    // Parts follow each other in the same attribute.
    const course = this.parts
      .map((part) => part.map(view.screenOf).map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`))
      .map((points) => `M${points.join('L')}${this.isClosed ? 'Z' : ''}`)
      .join('')
    this.line.setAttribute('d', course)
    this.outline.setAttribute('d', course)
    return true
  }
}
