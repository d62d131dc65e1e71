import { markText, takePosition, type PhotoPlace } from '#shared'
import { flagOn } from '#ui'
import { MARK } from '../record/reading'
import { tenantFlags } from '../state'

interface Taken {
  userNo: string
  address: string
  /** What the time on the photo is called. */
  when?: string
  /** Told whatever is found out about the place, also where no photo needs it. */
  told?: (place: PhotoPlace) => void
}

/**
 * Has what is written onto the photos of a visit stand in `data`: who took them, when and where. Answers how to stop
 * looking for the place.
 */
export function markPhotos(data: Record<string, any>, taken: Taken) {
  const { userNo, address: ofCustomer, when = MARK.when, told } = taken
  const isMarked = flagOn(tenantFlags(), 'photoAddMarkstaFlag')
  const isWritten = flagOn(tenantFlags(), 'photoAddMarkstaByAppFlag')
  if (isMarked) Object.assign(data, { userNo, photoTime: '__now__' })
  if (!isMarked && !isWritten && !told) return () => {}
  return takePosition((place) => {
    const { address, latitude, longitude } = place
    told?.(place)
    if (isMarked && latitude !== undefined) Object.assign(data, { latitude, longitude })
    const watermark = isWritten && markText({ ...MARK, when }, ofCustomer, address)
    if (watermark) data.watermark = watermark
  })
}
