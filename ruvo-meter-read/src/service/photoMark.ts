import { markText, takePosition } from '#shared'
import { flagOn } from '#ui'
import { tenantFlags } from '../state'

interface Taken {
  userNo: string
  address: string
  /** What the time on the photo is called. */
  when: string
}

/**
 * Has what is written onto the photos of a visit stand in `data`: who took them, when and where. Answers how to stop
 * looking for the place.
 */
export function markPhotos(data: Record<string, any>, { userNo, address: ofCustomer, when }: Taken) {
  const isMarked = flagOn(tenantFlags(), 'photoAddMarkstaFlag')
  const isWritten = flagOn(tenantFlags(), 'photoAddMarkstaByAppFlag')
  if (isMarked) Object.assign(data, { userNo, photoTime: '__now__' })
  if (!isMarked && !isWritten) return () => {}
  return takePosition(({ address, latitude, longitude }) => {
    if (isMarked && latitude !== undefined) Object.assign(data, { latitude, longitude })
    const watermark = isWritten && markText({ who: '抄表人', when }, ofCustomer, address)
    if (watermark) data.watermark = watermark
  })
}
