/*
 * Packs a JSON value as URI-escaped, gzipped base64 text; unpack undoes the steps in reverse
 * order.
 */
import { gunzipSync, gzipSync } from 'node:zlib'

/** Long answers and records travel packed. */
export const pack = (value: unknown) => gzipSync(encodeURIComponent(JSON.stringify(value))).toString('base64')

export const unpack = (text: string) =>
  JSON.parse(decodeURIComponent(gunzipSync(Buffer.from(text, 'base64')).toString()))
