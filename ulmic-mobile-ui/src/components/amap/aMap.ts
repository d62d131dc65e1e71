import { loadScript, outside } from '#framework'

/** The map service's library, as far as the screens use it; see the service's own documentation. */
export type AMapLibrary = any

/** Longitude and latitude in the map's own coordinates (GCJ-02). */
export type Position = [number, number]

const VERSION = '1.4.15'
const PLUGINS = [
  'Geocoder',
  'Geolocation',
  'Autocomplete',
  'PlaceSearch',
  'DistrictSearch',
  'Scale',
  'OverView',
  'ToolBar',
  'MapType',
  'MarkerClusterer',
].map((name) => `AMap.${name}`)

/** Called by the library once all its parts are there, which is later than its script. */
const READY = 'onMapReady'

/** How far from a point its address may lie, in metres. */
const ADDRESS_RADIUS = 1000

let standIn: (() => Promise<AMapLibrary>) | undefined

/** A map for work without a key. */
export function setMapStandIn(load: () => Promise<AMapLibrary>) {
  standIn = load
}

async function load(): Promise<AMapLibrary> {
  const { aMapScript, aMapKey } = outside
  if (!aMapScript || !aMapKey) {
    if (standIn) return standIn()
    throw new Error('未配置地图服务')
  }
  const query = new URLSearchParams({ v: VERSION, key: aMapKey, plugin: PLUGINS.join(','), callback: READY })
  return new Promise((resolve, reject) => {
    const page = window as any
    page[READY] = () => resolve(page.AMap)
    loadScript(`${aMapScript}?${query}`).catch(() => reject(new Error('地图加载失败，请检查网络')))
  })
}

let library: Promise<AMapLibrary> | undefined

/** The map library: a page can hold one copy of it. A failed load may be tried again. */
export function loadAMap(): Promise<AMapLibrary> {
  library ??= load().catch((error) => {
    library = undefined
    throw error
  })
  return library
}

async function askGeocoder(operation: 'getAddress' | 'getLocation', about: unknown): Promise<any> {
  const { Geocoder } = await loadAMap()
  const geocoder = new Geocoder({ radius: ADDRESS_RADIUS })
  return new Promise((resolve) => {
    geocoder[operation](about, (status: string, answer: any) =>
      resolve(status === 'complete' ? answer : undefined),
    )
  })
}

/** The address of a point, or nothing when the service knows none. */
export async function findAddress(point: Position): Promise<string | undefined> {
  const answer = await askGeocoder('getAddress', point)
  return answer?.regeocode?.formattedAddress
}

/** How long a user waits for an address, in ms. */
const ADDRESS_WAIT = 5000

/** As `findAddress`, for a user who waits in front of a field: a service that fails or is slow knows none. */
export const addressOf = (point: Position) =>
  Promise.race([
    findAddress(point).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, ADDRESS_WAIT)),
  ])

/** The place of an address, or nothing when the service can't tell. */
export async function findPlace(address: string): Promise<Position | undefined> {
  const answer = await askGeocoder('getLocation', address)
  const place = answer?.info === 'OK' ? answer.geocodes?.[0]?.location : undefined
  return place && [place.lng, place.lat]
}
