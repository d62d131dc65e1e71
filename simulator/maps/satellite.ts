/*
 * Shows a map's satellite picture while this layer is set to that map.
 */
import type { PlainMap } from './map'

/** The ground as it looks from above. */
export class Satellite {
  private map?: PlainMap | null

  constructor(private options: any = {}) {
    if (options.map) this.setMap(options.map)
  }

  getOptions = () => this.options

  setMap(map?: PlainMap | null) {
    // Runs while the field still holds the former map, which would otherwise keep its picture.
    this.map?.showSatellite(false)
    this.map = map
    map?.showSatellite(true)
  }

  show = () => this.map?.showSatellite(true)
  hide = () => this.map?.showSatellite(false)
}
