import { fill, Mark } from './mark'

/** A text that stands on the map by itself, its middle at the place. */
export class Text extends Mark {
  private box = document.createElement('div')

  constructor(options: any) {
    super(options)
    this.box.className = 'sim-text'
    this.element.append(this.box)
    this.setText(options.text)
    this.setStyle(options.style)
    this.start()
  }

  getText = () => this.options.text

  setText(text: string | Node) {
    this.options.text = text
    fill(this.box, text)
  }

  setStyle(style: Record<string, any> = {}) {
    for (const [name, value] of Object.entries(style))
      this.box.style.setProperty(
        name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`),
        String(value),
      )
  }
}
