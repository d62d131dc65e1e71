import type { AMapLibrary } from '#ui'
import type { Place } from '../record/network'

/** A picture with a text above it. */
export interface Mark<T> {
  key: string
  place: Place
  /** Empty: the text stands alone. */
  image: string
  size?: number
  /** The picture stands on its place; else it lies over it. */
  isUpright?: boolean
  text?: string
  colour?: string
  zIndex?: number
  data: T
}

export interface Line<T> {
  key: string
  path: Place[]
  isFaulty: boolean
  data: T
}

/** So many marks are drawn in one go; a phone would stand still over some thousands. */
const SLICE = 200

const looksOf = ({ image, text, colour, place }: Mark<unknown>) => `${image}${text}${colour}${place}`

/**
 * What lies on a map. `show` is given all that is to be seen, and changes only what differs from before. The map's
 * objects live here and never in a screen's data.
 */
export class Drawing<T> {
  private marks = new Map<string, { marker: any; looks: string; data: T }>()
  private lines = new Map<string, { line: any; data: T }>()
  private layer: any
  private frame = 0

  constructor(
    private AMap: AMapLibrary,
    private map: any,
    private tap: (data: T, place?: Place) => void,
  ) {
    this.layer = new AMap.LabelsLayer({ zooms: [3, 20], zIndex: 1000, collision: false, animation: false })
    map.add(this.layer)
  }

  show(marks: Mark<T>[], lines: Line<T>[] = []) {
    cancelAnimationFrame(this.frame)
    const wanted = new Set(marks.map(({ key }) => key))
    const gone = [...this.marks].filter(([key]) => !wanted.has(key))
    for (const [key] of gone) this.marks.delete(key)
    if (gone.length) this.layer.remove(gone.map(([, { marker }]) => marker))
    this.showLines(lines)
    this.putFrom(marks, 0)
  }

  private putFrom(marks: Mark<T>[], start: number) {
    let drawn = 0
    let at = start
    for (; at < marks.length && drawn < SLICE; at++) if (this.put(marks[at])) drawn++
    if (at < marks.length) this.frame = requestAnimationFrame(() => this.putFrom(marks, at))
  }

  /** Draws one mark, in place of what it was before; answers whether there was anything to draw. */
  put(mark: Mark<T>) {
    const looks = looksOf(mark)
    const known = this.marks.get(mark.key)
    if (known) known.data = mark.data
    if (known?.looks === looks) return false
    if (known) this.layer.remove([known.marker])
    const marker = this.make(mark)
    const entry = { marker, looks, data: mark.data }
    marker.on('click', () => this.tap(entry.data))
    this.marks.set(mark.key, entry)
    this.layer.add([marker])
    return true
  }

  private make({ place, image, size = 22, isUpright, text, colour, zIndex = 1001, data }: Mark<T>) {
    const style = {
      fontSize: 13,
      fillColor: colour,
      strokeWidth: 2,
      padding: '3, 5',
      backgroundColor: '#fffefe',
    }
    const anchor = isUpright ? 'bottom-center' : 'center'
    return new this.AMap.LabelMarker({
      position: place,
      zooms: [3, 20],
      opacity: 1,
      zIndex,
      icon: image ? { type: 'image', image, size: [size, size], anchor } : undefined,
      text: text ? { content: text, direction: 'top', offset: [0, -2], style } : undefined,
      extData: data,
    })
  }

  private showLines(lines: Line<T>[]) {
    const wanted = new Set(lines.map(({ key }) => key))
    for (const [key, { line }] of this.lines) {
      if (wanted.has(key)) continue
      this.map.remove(line)
      this.lines.delete(key)
    }
    for (const { key, path, isFaulty, data } of lines) {
      const known = this.lines.get(key)
      if (known) {
        known.data = data
        continue
      }
      const sound = { strokeColor: '#ff0002' }
      const faulty = {
        strokeColor: '#cdcdcd',
        isOutline: true,
        outlineColor: '#ff0002',
        strokeStyle: 'dashed',
        strokeDasharray: [8, 5],
      }
      const look = { strokeOpacity: 1, strokeWeight: 5, ...(isFaulty ? faulty : sound) }
      const line = new this.AMap.Polyline({ map: this.map, path, extData: data, ...look })
      const entry = { line, data }
      line.on('click', ({ lnglat }: any) => this.tap(entry.data, [lnglat.lng, lnglat.lat]))
      this.lines.set(key, entry)
    }
  }
}
