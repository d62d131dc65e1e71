/*
 * Keeps a set of label markers and passes its own map on to them. Each change of map or visibility
 * goes through `refresh`, which gives the markers the map, or null while the layer is hidden; they
 * stay in the set meanwhile and come back with `show`.
 */
import type { LabelMarker } from './labelMarker'
import type { PlainMap } from './map'

/** Holds label markers, which are on the map while the layer is. */
export class LabelsLayer {
  private markers = new Set<LabelMarker>()
  private map?: PlainMap | null
  private isHidden: boolean

  constructor(private options: any = {}) {
    // Only an explicit false hides the layer; a missing option shows it.
    this.isHidden = options.visible === false
  }

  private refresh(markers: Iterable<LabelMarker> = this.markers) {
    for (const marker of markers) marker.setMap(this.isHidden ? null : this.map)
  }

  getOptions = () => this.options
  getAllOverlays = () => [...this.markers]

  setMap(map?: PlainMap | null) {
    this.map = map
    this.refresh()
  }

  add(markers: LabelMarker | LabelMarker[]) {
    const added = [markers].flat()
    for (const marker of added) this.markers.add(marker)
    // The others already have the right map.
    this.refresh(added)
  }

  remove(markers: LabelMarker | LabelMarker[]) {
    for (const marker of [markers].flat()) {
      this.markers.delete(marker)
      marker.setMap(null)
    }
  }

  clear() {
    // Spread into an array because `flat` doesn't open a Set.
    this.remove([...this.markers])
  }

  show() {
    this.isHidden = false
    this.refresh()
  }

  hide() {
    this.isHidden = true
    this.refresh()
  }
}
