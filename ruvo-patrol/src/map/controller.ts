import { productSettings } from '#shared'
import type { AMapLibrary } from '#ui'
import type { Place } from '../record/network'

export interface FoundPlace {
  id?: string
  name: string
  address: string
  location: { lng: number; lat: number }
}

/** The corners of what can be seen, as the server wants them. */
export function getBoundsParams(map: any) {
  const bounds = map.getBounds()
  const [northEast, southWest] = [bounds.getNorthEast(), bounds.getSouthWest()]
  return { maxLon: northEast.lng, minLon: southWest.lng, maxLat: northEast.lat, minLat: southWest.lat }
}

/** From here on houses can be told apart. */
const CLOSE = 16

/** What the patrol's maps ask of the map service besides drawing. */
export class MapController {
  private satellite: any
  private placeSearch: Promise<any>
  private isFar: boolean

  constructor(
    readonly AMap: AMapLibrary,
    readonly map: any,
  ) {
    this.isFar = map.getZoom() < CLOSE
    this.placeSearch = new Promise((resolve) =>
      map.getCity((found: { city?: string; province?: string }) =>
        resolve(new AMap.PlaceSearch({ city: found.city || found.province || productSettings.mapCity })),
      ),
    )
  }

  /** Places whose name or address holds the text. */
  async searchPlaces(text: string): Promise<FoundPlace[]> {
    const search = await this.placeSearch
    return new Promise((resolve) =>
      search.search(text, (status: string, answer: any) =>
        resolve(status === 'complete' && answer.info === 'OK' ? (answer.poiList?.pois ?? []) : []),
      ),
    )
  }

  /** The boundaries of an administrative district; none for a name that the service doesn't know. */
  districtSearch(name: string): Promise<unknown[]> {
    const search = new this.AMap.DistrictSearch({ subdistrict: 1, extensions: 'all', showbiz: true })
    return new Promise((resolve) =>
      search.search(name, (status: string, answer: any) =>
        resolve((status === 'complete' && answer.districtList?.[0]?.boundaries) || []),
      ),
    )
  }

  /** The ground from above, or as a plan. */
  showSatellite(isShown: boolean) {
    this.satellite ??= new this.AMap.TileLayer.Satellite({ zIndex: 10 })
    this.satellite.setMap(isShown ? this.map : null)
    this.map.setFeatures(isShown ? ['road', 'building'] : ['road', 'building', 'point', 'bg'])
  }

  goTo(place: Place, zoom = this.map.getZoom()) {
    this.map.setZoomAndCenter(zoom, place)
  }

  /** The first time it brings a map near that began far away; from then on the user's own zoom stays. */
  approach(place: Place) {
    this.goTo(place, this.isFar ? CLOSE : undefined)
    this.isFar = false
  }

  /** Moves and zooms until all of them can be seen. */
  showPlaces(places: Place[]) {
    if (!places.length) return
    const range = (at: 0 | 1) =>
      places.reduce(
        ([low, high], place) => [Math.min(low, place[at]), Math.max(high, place[at])],
        [Infinity, -Infinity],
      )
    const [[west, east], [south, north]] = [range(0), range(1)]
    this.map.setBounds(new this.AMap.Bounds([west, south], [east, north]))
  }
}
