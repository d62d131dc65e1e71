import { formText } from '../net/form'
import { outside } from '../shell/outside'

export interface MapPoint {
  lat: number
  lng: number
}

/** The user waits in front of a screen that takes no tap. */
const LONGEST_WAIT = 15_000

/** Where an address lies, in BD-09; nothing when the map service can't place it. No answer is an exception. */
export async function geocode(address: string): Promise<MapPoint | undefined> {
  if (!outside.geocoder) throw new Error('未配置地图服务')
  const query = formText({ address, output: 'json', ak: outside.mapKey })
  const request = new AbortController()
  const timer = setTimeout(() => request.abort(), LONGEST_WAIT)
  try {
    const response = await fetch(`${outside.geocoder}/geocoder/v2/?${query}`, {
      headers: { Accept: 'application/json' },
      signal: request.signal,
    })
    if (!response.ok) throw new Error(`地图服务 ${response.status}`)
    const { status, result } = await response.json()
    return status === 0 ? result?.location : undefined
  } finally {
    clearTimeout(timer)
  }
}
