import { formText } from '../net/form'
import { outside } from '../shell/outside'

export interface MapPoint {
  lat: number
  lng: number
}

/** Where an address lies, in BD-09; nothing when the map service can't place it. No answer is an exception. */
export async function geocode(address: string): Promise<MapPoint | undefined> {
  if (!outside.geocoder) throw new Error('未配置地图服务')
  const query = formText({ address, output: 'json', ak: outside.mapKey })
  const response = await fetch(`${outside.geocoder}/geocoder/v2/?${query}`, {
    headers: { Accept: 'application/json' },
  })
  const { status, result } = await response.json()
  return status === 0 ? result?.location : undefined
}
