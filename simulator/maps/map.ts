/*
 * Draws a map into a container and keeps it in step with its `View`, which turns places into
 * pixels and back. Gestures and calls of the program both end in `look`, which limits the zoom,
 * changes the view and draws the ground, the overlays and the info window anew. Gestures tell
 * their events at once when the last finger leaves, calls of the program a little later through
 * `tellLater`. `destroy` ends the timers, the observer and the gestures.
 */
import { Events } from './events'
import { followGestures } from './gestures'
import { drawGround } from './ground'
import type { InfoWindow } from './infoWindow'
import { makeLayers } from './layers'
import type { Overlay } from './overlay'
import { TOWN } from '../place'
import { asPlace, Bounds, lngLat, Size, type Place } from './values'
import { View } from './view'

/**
 * Lowest and highest zoom.
 */
const ZOOMS = [3, 20]

/** Overlays, layers and groups alike. */
interface Placed {
  setMap(map?: PlainMap | null): void
}

/** Moves and zooms by finger, mouse and wheel. Moves of the program are told like those of the user. */
export class PlainMap extends Events {
  /**
   * This class only reads the set; `add` and `remove` go through the `setMap` of each item.
   */
  readonly overlays = new Set<Overlay>()
  readonly areas: Element
  readonly lines: Element
  readonly marks: HTMLElement
  readonly view: View
  private container: HTMLElement
  private ground: HTMLCanvasElement
  private info?: InfoWindow
  private features: string[] = ['bg', 'point', 'road', 'building']
  private isSatellite = false
  /**
   * Names of the events that wait in `tellLater`.
   */
  private untold = new Set<string>()
  private timers: ReturnType<typeof setTimeout>[] = []
  private resize = new ResizeObserver(() => this.measure())
  private stopGestures: () => void

  constructor(container: HTMLElement | string, { center = TOWN, zoom = 13 }: any = {}) {
    super()
    this.container = typeof container === 'string' ? document.getElementById(container)! : container
    const { ground, areas, lines, marks } = makeLayers(this.container)
    this.ground = ground
    this.areas = areas
    this.lines = lines
    this.marks = marks
    this.view = new View(asPlace(center), zoom)
    this.stopGestures = followGestures(this.container, {
      moveBy: (x, y) => {
        const { width, height, toPlace } = this.view
        // The ground follows the finger, so the centre goes the other way: after a drag of 30
        // pixels to the right, the place 30 pixels left of the middle becomes the centre.
        this.look(toPlace({ x: width / 2 - x, y: height / 2 - y }))
      },
      zoomBy: (levels) => this.look(this.view.center, this.view.zoom + levels),
      end: (done) => {
        // A press without any move is a click, and neither "dragend" nor "moveend" follows.
        if (done === 'nothing') return this.emit('click')
        if (done === 'zoomed') this.emit('zoomend')
        else this.emit('dragend')
        this.emit('moveend')
      },
    })
    // Gives the view its size and draws at once; the observer reports only later.
    this.measure()
    this.resize.observe(this.container)
    // Late enough for the caller to add a listener after the constructor returns.
    this.timers.push(setTimeout(() => this.emit('complete'), 50))
  }

  private measure() {
    this.view.resize(this.container.clientWidth, this.container.clientHeight)
    this.draw()
  }

  private draw() {
    drawGround(this.ground, this.view, this.isSatellite)
    // Overlays sit at pixel positions, which are out of date after every change of the view.
    for (const overlay of this.overlays) overlay.place()
    this.info?.place()
  }

  private look(center: Place, zoom = this.view.zoom) {
    this.view.set(center, Math.min(Math.max(zoom, ZOOMS[0]), ZOOMS[1]))
    this.draw()
  }

  /** Several moves in one breath are told once. */
  private tellLater(name: string) {
    // `setCenter` and `setZoom` in a row give a single "moveend", 20 ms after the first of them.
    if (this.untold.has(name)) return
    this.untold.add(name)
    this.timers.push(
      setTimeout(() => {
        // Before the event, so that a listener who moves the map again gets another one.
        this.untold.delete(name)
        this.emit(name)
      }, 20),
    )
  }

  getContainer = () => this.container
  getSize = () => new Size(this.view.width, this.view.height)
  getCenter = () => lngLat(this.view.center)
  getZoom = () => this.view.zoom

  getBounds() {
    const { width: x, height: y, toPlace } = this.view
    // Screen y grows downwards, so the south-west corner is at the full height and the north-east
    // one at 0.
    return new Bounds(toPlace({ x: 0, y }), toPlace({ x, y: 0 }))
  }

  setBounds(bounds: Bounds) {
    this.fit([bounds.getSouthWest(), bounds.getNorthEast()].map(asPlace))
  }

  getCity(answer: (city: object) => void) {
    setTimeout(() => answer({ province: '', city: '栖川市', citycode: '0571', district: '城东区' }))
  }

  setCenter(center: any) {
    this.setZoomAndCenter(this.view.zoom, center)
  }

  setZoom(zoom: number) {
    this.setZoomAndCenter(zoom, this.view.center)
  }

  setZoomAndCenter(zoom: number, center: any) {
    // Has to be compared before `look` changes the zoom.
    if (zoom !== this.view.zoom) this.tellLater('zoomend')
    this.tellLater('moveend')
    this.look(asPlace(center), zoom)
  }

  add(items: Placed | Placed[]) {
    for (const item of [items].flat()) item.setMap(this)
  }

  remove(items: Placed | Placed[]) {
    for (const item of [items].flat()) item.setMap(null)
  }

  clearMap() {
    // A copy, since `setMap(null)` may change the set on the way.
    this.remove([...this.overlays])
  }

  getAllOverlays = () => [...this.overlays]

  addControl(control: { addTo(map: PlainMap): void }) {
    control.addTo(this)
  }

  getFeatures = () => this.features

  setFeatures(features: string[]) {
    // Only kept for `getFeatures`; drawing takes no notice of it.
    this.features = features
  }

  showSatellite(isShown: boolean) {
    this.isSatellite = isShown
    this.draw()
  }

  setFitView(overlays?: Overlay[] | null) {
    // No list, or an empty one, means all overlays.
    this.fit((overlays?.length ? overlays : [...this.overlays]).flatMap((overlay) => overlay.places()))
  }

  private fit(places: Place[]) {
    // Without places the range would stay infinite and the centre would be no number.
    if (!places.length) return
    const [lngs, lats] = [places.map(([lng]) => lng), places.map(([, lat]) => lat)]
    const range = (values: number[]) =>
      values.reduce(
        ([low, high], value) => [Math.min(low, value), Math.max(high, value)],
        [Infinity, -Infinity],
      )
    const [[west, east], [south, north]] = [range(lngs), range(lats)]
    const { width, height } = this.view
    // A view to try on, so that the real one changes only once, at the end. It starts at 17, the
    // closest a fit ever gets, and goes out level by level; a single place has no extent and stays
    // at 17.
    const view = new View([(west + east) / 2, (south + north) / 2], 17, width, height)
    for (; view.zoom > ZOOMS[0]; view.set(view.center, view.zoom - 1)) {
      const [low, high] = [view.toScreen([west, south]), view.toScreen([east, north])]
      // Leaves a margin: on a map of 800 by 500 the places must stay within 560 by 300 pixels.
      // South is lower on the screen, hence `low.y - high.y`.
      if (high.x - low.x < width * 0.7 && low.y - high.y < height * 0.6) break
    }
    this.setZoomAndCenter(view.zoom, view.center)
  }

  showInfo(info: InfoWindow) {
    // One window at a time. Opening the same one again doesn't close it, so no "close" is told.
    if (this.info !== info) this.info?.close()
    this.info = info
    this.marks.append(info.element)
    info.place()
  }

  clearInfoWindow() {
    this.info?.close()
  }

  destroy() {
    // No "complete" or "moveend" may arrive after the map is gone.
    this.timers.forEach(clearTimeout)
    this.resize.disconnect()
    this.stopGestures()
    this.container.replaceChildren()
  }
}
