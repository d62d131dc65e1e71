/*
 * Turns each data row into a Marker and passes a click on it on as its own click event, carrying
 * the row. New data or a new style discards the markers and builds them again on the current map.
 */
import type { PlainMap } from './map'
import { Marker } from './marker'
import { asSize, Icon } from './values'
import { Events } from './events'

/** Many plain pictures, each in one of a few styles. */
export class MassMarks extends Events {
  private markers: Marker[] = []
  private map?: PlainMap | null

  constructor(
    private data: any[],
    private options: any = {},
  ) {
    super()
    this.rebuild()
  }

  private rebuild() {
    // The old markers must leave the map before the list is replaced, as nothing here refers to
    // them afterwards.
    for (const marker of this.markers) marker.setMap(null)
    // One style or a list of styles both end up as a list; a row without a style number takes the
    // first.
    const styles = [this.options.style ?? {}].flat()
    this.markers = this.data.map((row) => {
      const { url: image, size, anchor } = styles[row.style ?? 0] ?? {}
      const [width, height] = asSize(size)
      // Without an anchor the middle of the picture stands on the place: a size of [20, 30] gives
      // [-10, -15].
      const offset = [-(anchor?.x ?? width / 2), -(anchor?.y ?? height / 2)]
      const icon = new Icon({ image, size })
      const marker = new Marker({
        position: row.lnglat,
        icon,
        offset,
        extData: row,
        zIndex: this.options.zIndex,
      })
      marker.on('click', () => this.emit('click', { data: row }))
      marker.setMap(this.map)
      return marker
    })
  }

  getData = () => this.data

  setData(data: any[]) {
    this.data = data
    this.rebuild()
  }

  setStyle(style: any) {
    this.options.style = style
    this.rebuild()
  }

  setMap(map?: PlainMap | null) {
    this.map = map
    for (const marker of this.markers) marker.setMap(map)
  }

  show = () => this.markers.forEach((marker) => marker.show())
  hide = () => this.markers.forEach((marker) => marker.hide())
  clear = () => this.setData([])
}
