/*
 * A mark made of a picture, a text or both. The two elements are created once; the setters fill
 * them and put them in or take them out, so either part can change or go at any time. What was set
 * stays in `options`, where the getters read it.
 */
import { Mark } from './mark'
import { asOffset, asSize } from './values'

/** A picture with a plain text, one of many in a `LabelsLayer`. */
export class LabelMarker extends Mark {
  private picture = document.createElement('img')
  private text = document.createElement('span')

  constructor(options: any) {
    super(options)
    this.element.classList.add('sim-label-marker')
    this.text.className = 'sim-label'
    this.picture.alt = ''
    this.setIcon(options.icon)
    this.setText(options.text)
    // The fields above exist only once `super` has returned, so the parts are filled here and
    // `start` follows last.
    this.start()
  }

  getIcon = () => this.options.icon

  setIcon(icon?: { image?: string; size?: any; anchor?: string }) {
    this.options.icon = icon
    if (!icon?.image) return this.picture.remove()
    const [width, height] = asSize(icon.size)
    this.picture.src = icon.image
    this.picture.style.cssText = `width: ${width}px; height: ${height}px`
    // Negative margins pull the anchor onto the place: a picture of 20 by 30 with "bottom-center"
    // goes 30 pixels up and 10 to the left. Any other anchor sets no margin.
    const up = { center: height / 2, 'bottom-center': height }[icon.anchor ?? '']
    this.element.style.margin = up ? `${-up}px ${-width / 2}px` : ''
    // In front, so that the picture precedes the text even if it is set later.
    this.element.prepend(this.picture)
  }

  getText = () => this.options.text

  setText(text?: { content?: string; direction?: string; offset?: any; style?: Record<string, any> }) {
    this.options.text = text
    this.text.textContent = text?.content ?? ''
    if (!text?.content) return this.text.remove()
    const [x, y] = asOffset(text.offset)
    const { fontSize = 12, fillColor = '#333', backgroundColor = 'transparent' } = text.style ?? {}
    this.text.dataset.direction = text.direction ?? 'top'
    this.text.style.cssText = `translate: ${x}px ${y}px; color: ${fillColor}; font-size: ${fontSize}px; background: ${backgroundColor}`
    this.element.append(this.text)
  }
}
