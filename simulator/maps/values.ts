/**
 * Brings the forms in which places, sizes and offsets may be given to plain pairs of numbers, and
 * defines the small records that stand for them. asPlace() is the way in and lngLat() the way back
 * out, with longitude before latitude in both.
 */
export type Place = [number, number]

/** Places come as pairs, as texts in pairs, or as the library's own records. */
export const asPlace = (place: any): Place =>
  Array.isArray(place) ? [+place[0], +place[1]] : [+place.lng, +place.lat]

export class LngLat {
  constructor(
    public lng: number,
    public lat: number,
  ) {}
  getLng = () => this.lng
  getLat = () => this.lat
}

export const lngLat = ([lng, lat]: Place) => new LngLat(lng, lat)

export class Pixel {
  constructor(
    public x = 0,
    public y = 0,
  ) {}
  getX = () => this.x
  getY = () => this.y
}

export class Size {
  constructor(
    public width: number,
    public height: number,
  ) {}
  getWidth = () => this.width
  getHeight = () => this.height
}

/**
 * The corners are kept in the form given and converted at each use.
 */
export class Bounds {
  constructor(
    private southWest: any,
    private northEast: any,
  ) {}
  getSouthWest = () => lngLat(asPlace(this.southWest))
  getNorthEast = () => lngLat(asPlace(this.northEast))

  contains(place: any) {
    const [lng, lat] = asPlace(place)
    const [[west, south], [east, north]] = [asPlace(this.southWest), asPlace(this.northEast)]
    // Places on the edge count as inside. The west must not exceed the east, nor the south the
    // north, or no place fits.
    return lng >= west && lng <= east && lat >= south && lat <= north
  }
}

export class Icon {
  constructor(public options: { image?: string; size?: any; imageSize?: any; imageOffset?: Pixel } = {}) {}
  getImageSize = () => this.options.imageSize
}

/** Sizes come as pairs or as the library's own records. */
export const asSize = (size: any): [number, number] =>
  Array.isArray(size) ? [size[0], size[1]] : [size?.width ?? 24, size?.height ?? 24]

/**
 * A missing offset, or a missing x or y in a record, counts as 0, whereas asPlace() throws when
 * the place is undefined.
 */
export const asOffset = (offset: any): [number, number] =>
  Array.isArray(offset) ? [offset[0], offset[1]] : [offset?.x ?? 0, offset?.y ?? 0]
