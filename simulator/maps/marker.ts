/*
 * Builds a mark from two inner boxes: a body with either custom content or a picture, and a label
 * that is attached only while it has content. The setters store the value in the options as well
 * as showing it, and the getters read it from there. The constructor fills the boxes first and
 * calls start() last, because that step may put the element on a map.
 */
import { fill, Mark } from './mark'
import { asOffset, asSize, Icon } from './values'

/** A picture or any content at a place, with an optional label beside it. */
export class Marker extends Mark {
  private body = document.createElement('div')
  private label = document.createElement('div')

  constructor(options: any) {
    super(options)
    this.element.append(this.body)
    this.label.className = 'sim-label'
    if (options.content) this.setContent(options.content)
    else this.setIcon(options.icon)
    if (options.title) this.setTitle(options.title)
    if (options.label) this.setLabel(options.label)
    this.start()
  }

  getContent = () => this.options.content

  setContent(content: string | Node) {
    this.options.content = content
    fill(this.body, content)
  }

  getIcon = () => this.options.icon

  setIcon(icon?: Icon | string) {
    this.options.icon = icon
    // An icon given as a text is just the image address; with no size known, asSize then makes it
    // 24 by 24.
    const { image = '', size, imageSize = size } = icon instanceof Icon ? icon.options : { image: icon }
    const picture = document.createElement('img')
    picture.src = image
    picture.alt = ''
    const [width, height] = asSize(imageSize)
    picture.style.cssText = `display: block; width: ${width}px; height: ${height}px`
    fill(this.body, image ? picture : undefined)
  }

  setTitle(title: string) {
    this.element.title = title
  }

  getLabel = () => this.options.label

  setLabel(label?: { content?: string | Node; direction?: string; offset?: any }) {
    this.options.label = label
    fill(this.label, label?.content)
    if (!label?.content) return this.label.remove()
    const [x, y] = asOffset(label.offset)
    this.label.dataset.direction = label.direction ?? 'top'
    this.label.style.translate = `${x}px ${y}px`
    this.element.append(this.label)
  }
}
