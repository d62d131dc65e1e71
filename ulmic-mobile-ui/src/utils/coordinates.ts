const X_PI = (3000 * Math.PI) / 180

/** GCJ-02 to BD-09. */
export function bdEncrypt(lng: number, lat: number) {
  const radius = Math.hypot(lng, lat) + 0.00002 * Math.sin(lat * X_PI)
  const angle = Math.atan2(lat, lng) + 0.000003 * Math.cos(lng * X_PI)
  return { lng: radius * Math.cos(angle) + 0.0065, lat: radius * Math.sin(angle) + 0.006 }
}

/** BD-09 to GCJ-02, the other way to within a metre. */
export function bdDecrypt(lng: number, lat: number) {
  const x = lng - 0.0065
  const y = lat - 0.006
  const radius = Math.hypot(x, y) - 0.00002 * Math.sin(y * X_PI)
  const angle = Math.atan2(y, x) - 0.000003 * Math.cos(x * X_PI)
  return { lng: radius * Math.cos(angle), lat: radius * Math.sin(angle) }
}
