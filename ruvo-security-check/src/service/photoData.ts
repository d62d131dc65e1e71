import { Locating, markText, takePosition, type PhotoPlace } from '#shared'
import { flagOn, type TenantFlagMap } from '#ui'

export const WORDS = { who: '安检人', when: '安检时间' }
/** Filled in by the photo service. */
export const SHOT = '__now__'

/** Beside the time worked, by the state of the search for the position. */
export const locationTexts = ['', '[定位中]', '', '[定位失败]']

interface Photographed {
  tenantFlag: TenantFlagMap
  /** Goes along with photos, and is filled in here. */
  photoData: Record<string, any>
  userNo?: string
  addressDesc?: string
  /** Told only where the tenant wants to know the place itself. */
  told?: (place: PhotoPlace) => void
}

/** Notes who takes photos, where and of whose house. The position follows when it is found; answers how to forget it. */
export function describePhotos({ tenantFlag, photoData, userNo, addressDesc = '', told }: Photographed) {
  if (flagOn(tenantFlag, 'photoAddMarkstaFlag')) Object.assign(photoData, { userNo, photoTime: SHOT })
  const isPlaced = flagOn(tenantFlag, 'lngLatFlag')
  const isMarked = flagOn(tenantFlag, 'photoAddMarkstaByApp')
  if (!isPlaced && !isMarked) return () => {}
  return takePosition((place) => {
    const { state, address, latitude = 0, longitude = 0 } = place
    if (isPlaced && state !== Locating.running) Object.assign(photoData, { latitude, longitude })
    if (isPlaced) told?.(place)
    const text = isMarked && markText(WORDS, addressDesc, address)
    if (text) photoData.watermark = text
  })
}
