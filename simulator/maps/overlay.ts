import { Events } from './events'
import type { PlainMap } from './map'
import type { Place } from './values'

/** Journeys find an overlay by the id of the record that it stands for. */
const idOf = (data: any): string | undefined => data?.id ?? data?.lineObj?.id ?? data?.data?.id

/** Something on the map. Its element is on the page only while it can be seen: maps hold thousands of them. */
export abstract class Overlay extends Events {
  map?: PlainMap
  private isHidden = false
  private isOnPage = false

  constructor(protected options: any = {}) {
    super()
  }

  abstract readonly element: HTMLElement | SVGElement
  abstract places(): Place[]
  /** Puts the element where it belongs; `false` when that is out of sight. */
  protected abstract move(map: PlainMap): boolean
  protected abstract layerOf(map: PlainMap): Element

  protected start() {
    this.mark()
    if (this.options.visible === false) this.isHidden = true
    if (this.options.map) this.setMap(this.options.map)
  }

  private mark() {
    const id = idOf(this.options.extData)
    if (id !== undefined) this.element.setAttribute('data-id', String(id))
  }

  setMap(map?: PlainMap | null) {
    if (this.map && this.map !== map) {
      this.map.overlays.delete(this)
      this.map = undefined
      this.place()
    }
    this.map = map ?? undefined
    this.map?.overlays.add(this)
    this.place()
  }

  place() {
    const { map, element } = this
    const isSeen = !!map && !this.isHidden && this.move(map)
    if (isSeen === this.isOnPage) return
    this.isOnPage = isSeen
    if (isSeen) this.layerOf(map).append(element)
    else element.remove()
  }

  getMap = () => this.map
  getExtData = () => this.options.extData ?? {}

  setExtData(data: any) {
    this.options.extData = data
    this.mark()
  }

  getOptions = () => this.options

  show() {
    this.isHidden = false
    this.place()
  }

  hide() {
    this.isHidden = true
    this.place()
  }
}
