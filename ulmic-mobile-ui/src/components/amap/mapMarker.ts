import pin from '../../assets/pin.svg'
import type { AMapLibrary, Position } from './aMap'

export interface MapMarker<T = any> {
  position: Position
  /** Address of its picture, a pin unless said otherwise, and the side of the square that it fills. */
  image?: string
  size?: number
  /** Where in the picture the place is: at its foot, as with a pin, or in its middle. */
  anchor?: 'foot' | 'middle'
  /** Text beside the picture, with its offset from the picture's upper left corner. */
  label?: string
  labelOffset?: [number, number]
  /** The text stands in a bubble above the picture instead. */
  isBubble?: boolean
  draggable?: boolean
  /** The host's own record, handed back with every event of the marker. */
  data?: T
}

/** Drawn by hand rather than as markup: names come from servers. */
function draw({ image = pin, size = 36, label, labelOffset = [0, size], isBubble }: MapMarker) {
  const box = document.createElement('div')
  box.className = 'tz-map-marker'
  box.style.width = box.style.height = `${size}px`
  const picture = document.createElement('img')
  picture.src = image
  picture.alt = ''
  box.append(picture)
  if (label) {
    const text = document.createElement('span')
    text.textContent = label
    if (isBubble) {
      text.className = 'is-bubble'
    } else {
      text.style.left = `${labelOffset[0]}px`
      text.style.top = `${labelOffset[1]}px`
    }
    box.append(text)
  }
  return box
}

export function makeMarker(AMap: AMapLibrary, marker: MapMarker) {
  const { position, size = 36, anchor = 'foot', draggable } = marker
  return new AMap.Marker({
    position,
    draggable,
    content: draw(marker),
    offset: new AMap.Pixel(-size / 2, anchor === 'foot' ? -size : -size / 2),
    extData: marker,
  })
}
