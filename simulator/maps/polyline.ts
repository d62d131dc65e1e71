/*
 * Draws open, unfilled paths among the map's lines.
 */
import type { PlainMap } from './map'
import { Shape } from './shape'

export class Polyline extends Shape {
  constructor(options: any) {
    super(options, false)
  }

  protected layerOf(map: PlainMap) {
    return map.lines
  }

  protected styleOf({ strokeColor = '#06f', strokeWeight = 2, strokeOpacity = 0.9, ...options }: any) {
    // A strokeDasharray counts only when strokeStyle is 'dashed'. 'none' is written out so that it
    // replaces dashes set earlier.
    const dashes = options.strokeStyle === 'dashed' ? (options.strokeDasharray ?? [10, 5]).join(' ') : 'none'
    return {
      fill: 'none',
      stroke: strokeColor,
      'stroke-width': strokeWeight,
      'stroke-opacity': strokeOpacity,
      'stroke-dasharray': dashes,
    }
  }
}
