/** Web Mercator, as map services use it: a zoom level doubles the pixels. */
const TILE = 256

export interface Point {
  x: number
  y: number
}

export function toPixels([lng, lat]: [number, number], zoom: number): Point {
  const size = TILE * 2 ** zoom
  const sine = Math.sin((lat * Math.PI) / 180)
  return {
    x: ((lng + 180) / 360) * size,
    y: (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * size,
  }
}

export function toPosition({ x, y }: Point, zoom: number): [number, number] {
  const size = TILE * 2 ** zoom
  const lat = (Math.atan(Math.sinh(Math.PI * (1 - (2 * y) / size))) * 180) / Math.PI
  return [(x / size) * 360 - 180, lat]
}
