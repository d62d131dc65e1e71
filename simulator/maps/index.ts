import { drawGround } from './ground'
import './map.css'
import { toPixels, toPosition, type Point } from './projection'

/**
 * A plain map for work without a map key: the part of the map service's library that the screens use. It moves and
 * zooms by finger, mouse and wheel; its places are made up.
 */
type Place = [number, number]
type Listener = (event?: any) => void

const asPlace = (place: any): Place =>
  Array.isArray(place) ? [+place[0], +place[1]] : [place.lng, place.lat]
const lngLat = ([lng, lat]: Place) => ({ lng, lat, getLng: () => lng, getLat: () => lat })

class Events {
  private listeners: Record<string, Listener[]> = {}

  on(name: string, listener: Listener) {
    ;(this.listeners[name] ??= []).push(listener)
  }

  off(name: string, listener: Listener) {
    this.listeners[name] = (this.listeners[name] ?? []).filter((known) => known !== listener)
  }

  protected emit(name: string, event: object = {}) {
    for (const listener of this.listeners[name] ?? []) listener({ type: name, target: this, ...event })
  }
}

class Pixel {
  constructor(
    public x: number,
    public y: number,
  ) {}
}

class Marker extends Events {
  element = document.createElement('div')
  map?: PlainMap

  constructor(private options: any) {
    super()
    this.element.className = 'sim-marker'
    const { content } = options
    if (typeof content === 'string') this.element.innerHTML = content
    else if (content) this.element.append(content)
    this.element.addEventListener('pointerdown', (event) => this.press(event))
  }

  getPosition = () => lngLat(asPlace(this.options.position))
  getExtData = () => this.options.extData

  setPosition(position: any) {
    this.options.position = position
    this.place()
  }

  place() {
    if (!this.map) return
    const { x, y } = this.map.toScreen(asPlace(this.options.position))
    const { x: right = 0, y: down = 0 } = this.options.offset ?? {}
    this.element.style.transform = `translate(${x + right}px, ${y + down}px)`
  }

  private press(event: PointerEvent) {
    event.stopPropagation()
    const map = this.map!
    const start = map.toScreen(asPlace(this.options.position))
    let moved = false
    const move = ({ clientX, clientY }: PointerEvent) => {
      const [x, y] = [clientX - event.clientX, clientY - event.clientY]
      moved ||= Math.hypot(x, y) > 5
      if (moved && this.options.draggable) this.setPosition(map.toPlace({ x: start.x + x, y: start.y + y }))
    }
    const end = () => {
      window.removeEventListener('pointermove', move)
      const lnglat = this.getPosition()
      if (!moved) this.emit('click', { lnglat })
      else if (this.options.draggable) this.emit('dragend', { lnglat })
    }
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', end, { once: true })
  }
}

class InfoWindow extends Events {
  private element = document.createElement('div')
  private position?: Place
  private map?: PlainMap

  constructor(private options: any) {
    super()
    this.element.className = 'sim-info'
    const close = document.createElement('button')
    close.textContent = '×'
    close.ariaLabel = '关闭'
    close.addEventListener('click', () => this.close())
    this.element.append(close)
    this.setContent(options.content)
    this.element.addEventListener('pointerdown', (event) => event.stopPropagation())
  }

  setContent(content: any) {
    const box = document.createElement('div')
    if (typeof content === 'string') box.innerHTML = content
    else if (content) box.append(content)
    this.element.children[1]?.remove()
    this.element.append(box)
  }

  getIsOpen = () => !!this.map

  open(map: PlainMap, position: any) {
    this.map = map
    this.position = asPlace(position)
    map.showInfo(this, this.element)
    this.emit('open')
  }

  place() {
    if (!this.map || !this.position) return
    const { x, y } = this.map.toScreen(this.position)
    const down = this.options.offset?.y ?? 0
    this.element.style.transform = `translate(${x}px, ${y + down}px) translate(-50%, -100%)`
  }

  close() {
    if (!this.map) return
    this.map = undefined
    this.element.remove()
    this.emit('close')
  }
}

const ZOOMS = [4, 19]

class PlainMap extends Events {
  private canvas = document.createElement('canvas')
  private layer = document.createElement('div')
  private markers = new Set<Marker>()
  private info?: InfoWindow
  private center: Place
  private zoom: number
  private resize = new ResizeObserver(() => this.draw())
  private fingers = new Map<number, Point>()

  constructor(
    private container: HTMLElement,
    { center, zoom = 13 }: any,
  ) {
    super()
    this.center = asPlace(center)
    this.zoom = zoom
    container.classList.add('sim-map')
    container.append(this.canvas, this.layer)
    container.addEventListener('pointerdown', this.press)
    container.addEventListener('wheel', this.wheel, { passive: false })
    this.resize.observe(container)
    setTimeout(() => this.emit('complete'), 50)
  }

  toScreen(place: Place): Point {
    const [middle, point] = [toPixels(this.center, this.zoom), toPixels(place, this.zoom)]
    const { clientWidth, clientHeight } = this.container
    return { x: point.x - middle.x + clientWidth / 2, y: point.y - middle.y + clientHeight / 2 }
  }

  toPlace({ x, y }: Point): Place {
    const middle = toPixels(this.center, this.zoom)
    const { clientWidth, clientHeight } = this.container
    return toPosition({ x: middle.x + x - clientWidth / 2, y: middle.y + y - clientHeight / 2 }, this.zoom)
  }

  draw() {
    drawGround(this.canvas, this.center, this.zoom)
    for (const marker of this.markers) marker.place()
    this.info?.place()
  }

  getCenter = () => lngLat(this.center)
  getZoom = () => this.zoom

  getBounds() {
    const { clientWidth: x, clientHeight: y } = this.container
    const [northEast, southWest] = [this.toPlace({ x, y: 0 }), this.toPlace({ x: 0, y })]
    return { getNorthEast: () => lngLat(northEast), getSouthWest: () => lngLat(southWest) }
  }

  setCenter(center: any) {
    this.setZoomAndCenter(this.zoom, center)
  }

  setZoom(zoom: number) {
    this.setZoomAndCenter(zoom, this.center)
  }

  setZoomAndCenter(zoom: number, center: any) {
    this.zoom = Math.min(Math.max(zoom, ZOOMS[0]), ZOOMS[1])
    this.center = asPlace(center)
    this.draw()
  }

  add(markers: Marker | Marker[]) {
    for (const marker of [markers].flat()) {
      marker.map = this
      this.markers.add(marker)
      this.layer.append(marker.element)
      marker.place()
    }
  }

  remove(markers: Marker | Marker[]) {
    for (const marker of [markers].flat()) {
      this.markers.delete(marker)
      marker.element.remove()
    }
  }

  clearMap() {
    this.remove([...this.markers])
  }

  setFitView() {
    const places = [...this.markers].map((marker) => asPlace(marker.getPosition()))
    if (!places.length) return
    const range = (index: 0 | 1) => {
      const values = places.map((place) => place[index])
      return [Math.min(...values), Math.max(...values)]
    }
    const [[west, east], [south, north]] = [range(0), range(1)]
    this.center = [(west + east) / 2, (south + north) / 2]
    const { clientWidth, clientHeight } = this.container
    for (this.zoom = 17; this.zoom > ZOOMS[0]; this.zoom--) {
      const [low, high] = [toPixels([west, south], this.zoom), toPixels([east, north], this.zoom)]
      if (high.x - low.x < clientWidth * 0.7 && low.y - high.y < clientHeight * 0.6) break
    }
    this.draw()
  }

  showInfo(info: InfoWindow, element: HTMLElement) {
    if (this.info !== info) this.info?.close()
    this.info = info
    this.layer.append(element)
    info.place()
    const hidden = this.container.getBoundingClientRect().top - element.getBoundingClientRect().top
    if (hidden <= 0) return
    const { clientWidth, clientHeight } = this.container
    this.setCenter(this.toPlace({ x: clientWidth / 2, y: clientHeight / 2 - hidden - 10 }))
  }

  destroy() {
    this.resize.disconnect()
    this.container.removeEventListener('pointerdown', this.press)
    this.container.removeEventListener('wheel', this.wheel)
    this.container.replaceChildren()
  }

  private wheel = (event: WheelEvent) => {
    event.preventDefault()
    this.setZoom(this.zoom - Math.sign(event.deltaY) * 0.5)
    this.emit('zoomend')
  }

  private press = (event: PointerEvent) => {
    const fingers = this.fingers
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
    if (fingers.size > 1) return
    let [moved, zoomed] = [false, false]
    const spread = () => {
      const [a, b] = [...fingers.values()]
      return Math.hypot(a.x - b.x, a.y - b.y)
    }
    const move = ({ pointerId, clientX: x, clientY: y }: PointerEvent) => {
      const before = fingers.get(pointerId)
      if (!before) return
      const span = fingers.size > 1 ? spread() : 0
      fingers.set(pointerId, { x, y })
      if (span) {
        zoomed = true
        return this.setZoom(this.zoom + Math.log2(spread() / span))
      }
      moved = true
      const { clientWidth, clientHeight } = this.container
      const center = { x: clientWidth / 2 - (x - before.x), y: clientHeight / 2 - (y - before.y) }
      this.setCenter(this.toPlace(center))
    }
    const end = ({ pointerId }: PointerEvent) => {
      fingers.delete(pointerId)
      if (fingers.size) return
      window.removeEventListener('pointermove', move)
      window.removeEventListener('pointerup', end)
      window.removeEventListener('pointercancel', end)
      if (zoomed) this.emit('zoomend')
      else if (moved) this.emit('dragend')
    }
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', end)
    window.addEventListener('pointercancel', end)
  }
}

const STREETS = ['人民中路', '锦江大道', '青年路', '天府三街', '望江路', '文殊院街']
const TOWN: Place = [104.0648, 30.6586]

/** Addresses that hold "未知" can't be found. */
class Geocoder {
  getAddress(point: any, done: (status: string, answer: any) => void) {
    const [lng, lat] = asPlace(point)
    const street = STREETS[Math.floor(Math.abs(lng * 1000)) % STREETS.length]
    const number = (Math.floor(Math.abs(lat * 10_000)) % 200) + 1
    const formattedAddress = `四川省成都市${street}${number}号`
    setTimeout(() => done('complete', { info: 'OK', regeocode: { formattedAddress } }), 100)
  }

  getLocation(address: string, done: (status: string, answer: any) => void) {
    const sum = [...address].reduce((total, letter) => total + letter.charCodeAt(0), 0)
    const location = lngLat([TOWN[0] + ((sum % 97) - 48) / 4000, TOWN[1] + ((sum % 83) - 41) / 4000])
    const answer = address.includes('未知')
      ? { info: 'NO_DATA', geocodes: [] }
      : { info: 'OK', geocodes: [{ location, formattedAddress: address }] }
    setTimeout(() => done(answer.info === 'OK' ? 'complete' : 'no_data', answer), 100)
  }
}

export const plainMap = { Map: PlainMap, Marker, InfoWindow, Geocoder, Pixel }
