import { later } from './pagestack/ahead'

const loadGzip = later(() => import('fflate'))

/** The text form of a value that the patrol server reads and sends: JSON, percent-encoded, gzip, Base64. */
export async function zip(value: unknown): Promise<string> {
  const { gzipSync, strToU8, strFromU8 } = await loadGzip()
  const packed = gzipSync(strToU8(encodeURIComponent(JSON.stringify(value))))
  return btoa(strFromU8(packed, true))
}

/** The JSON text inside a text made by `zip`. */
export async function unzip(text: string): Promise<string> {
  const { gunzipSync, strToU8, strFromU8 } = await loadGzip()
  return decodeURIComponent(strFromU8(gunzipSync(strToU8(atob(text), true))))
}
