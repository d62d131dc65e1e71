/*
 * Places two zoom buttons in a corner of a map's container. The corner and offset are fixed on
 * construction, while addTo() makes the buttons, since they need a map to act on.
 */
import type { PlainMap } from './map'
import { asOffset } from './values'

/** The two buttons that zoom. Screens find it by its class, as they find the library's own. */
export class ToolBar {
  private element = document.createElement('div')

  constructor({ position = 'LT', offset = [10, 10] }: any = {}) {
    const [x, y] = asOffset(offset)
    this.element.className = 'amap-toolbar sim-toolbar'
    // Left and top apply unless the position holds an R or a B: 'RB' measures the offset from the
    // right and bottom edges.
    this.element.style[position.includes('R') ? 'right' : 'left'] = `${x}px`
    this.element.style[position.includes('B') ? 'bottom' : 'top'] = `${y}px`
    this.element.addEventListener('pointerdown', (event) => event.stopPropagation())
  }

  addTo(map: PlainMap) {
    const button = (text: string, label: string, step: number) => {
      const element = document.createElement('button')
      element.textContent = text
      element.ariaLabel = label
      // Rounding first brings a zoom between levels back to whole ones: from 15.4 the buttons lead
      // to 16 and 14.
      element.addEventListener('click', () => map.setZoom(Math.round(map.getZoom()) + step))
      return element
    }
    this.element.replaceChildren(button('+', '放大', 1), button('−', '缩小', -1))
    map.getContainer().append(this.element)
  }

  show = () => (this.element.hidden = false)
  hide = () => (this.element.hidden = true)
}
