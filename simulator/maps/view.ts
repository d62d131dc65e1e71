import { toPixels, toPosition, type Point } from './projection'
import type { Place } from './values'

/** A place on the map of zoom 0: worked out once, it costs two products to find it on the screen. */
export const worldOf = (place: Place) => toPixels(place, 0)

/** What part of the world is seen, and how large. */
export class View {
  private scale = 1
  private left = 0
  private top = 0

  constructor(
    public center: Place,
    public zoom: number,
    public width = 0,
    public height = 0,
  ) {
    this.set(center, zoom)
  }

  set(center: Place, zoom: number) {
    this.center = center
    this.zoom = zoom
    this.scale = 2 ** zoom
    const middle = toPixels(center, zoom)
    this.left = middle.x - this.width / 2
    this.top = middle.y - this.height / 2
  }

  resize(width: number, height: number) {
    this.width = width
    this.height = height
    this.set(this.center, this.zoom)
  }

  screenOf = ({ x, y }: Point): Point => ({ x: x * this.scale - this.left, y: y * this.scale - this.top })
  toScreen = (place: Place): Point => this.screenOf(worldOf(place))
  toPlace = ({ x, y }: Point): Place => toPosition({ x: x + this.left, y: y + this.top }, this.zoom)

  /** Also true up to one screen beyond the edges, so that little changes while a finger moves the map. */
  isNear(low: Point, high: Point) {
    const [x, y] = [Math.max(this.width, 500), Math.max(this.height, 500)]
    return high.x >= -x && low.x <= this.width + x && high.y >= -y && low.y <= this.height + y
  }
}
