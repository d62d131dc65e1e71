/*
 * Draws closed shapes among the map's areas, by default with a half-opaque fill.
 */
import type { PlainMap } from './map'
import { Shape } from './shape'

export class Polygon extends Shape {
  constructor(options: any) {
    // Makes Shape end each part with Z, which joins its last point to the first.
    super(options, true)
  }

  protected layerOf(map: PlainMap) {
    return map.areas
  }

  protected styleOf({ strokeColor = '#06f', strokeWeight = 2, strokeOpacity = 0.9, ...options }: any) {
    return {
      stroke: strokeColor,
      'stroke-width': strokeWeight,
      'stroke-opacity': strokeOpacity,
      fill: options.fillColor ?? '#06f',
      'fill-opacity': options.fillOpacity ?? 0.5,
    }
  }
}
