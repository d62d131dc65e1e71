/*
 * Finds the position for a `Visit` and writes the results into that object, which the caller owns.
 * `locate` starts a search whose answer may renew the watermark, the coordinates and the form's
 * address, and may lead to one report to the server. `beforePhoto` answers whether a photo may be
 * taken.
 */
import { askServer, toast, ULMLocation } from '#framework'
import { Locating, markText, takePosition } from '#shared'
import { flagExtra } from '#ui'
import { isOn, tenantFlags } from '../../state'
import type { Visit } from './visit'

const WORDS = { who: '外勤员', when: '拍照时间' }

/**
 * Keyed weakly by visit, so an entry here doesn't keep a finished visit in memory.
 */
const searches = new WeakMap<Visit, () => void>()

/** Ends the search for a position that nobody waits for any more. */
export const stopLocating = (visit: Visit) => searches.get(visit)?.()

function mark(visit: Visit, place: string) {
  const { order } = visit
  const watermark = markText(WORDS, order.addressDesc || order.userAddress, place)
  if (watermark) visit.photoData = { ...visit.photoData, watermark }
}

function report(visit: Visit) {
  if (visit.isPlaceReported) return
  visit.isPlaceReported = true
  // The server's x is the latitude.
  const params = { xCoordinates: visit.latitude, yCoordinates: visit.longitude }
  const url = '/tolvar/geography/map/reportLocation'
  askServer({ url, prefixName: 'tolvar', params }).catch(() => {})
}

/** Where the worker is: on his photos, with his order, and reported once. */
export function locate(visit: Visit) {
  const [isSaved, isMarked] = [isOn('appSaveLocationCoordinateFlag'), isOn('woWaterMarkFlag')]
  // Without a use for the position, none is searched for.
  if (!isSaved && !isMarked && !flagExtra(tenantFlags(), 'confirmSceneDetails').sceneXYCoordinates) return
  stopLocating(visit)
  const forget = takePosition(({ state, address, latitude, longitude }) => {
    if (isMarked) mark(visit, address)
    // Without a position the earlier coordinates and address stay as they were; only the watermark
    // may have changed.
    if (state !== Locating.found) return
    Object.assign(visit, { latitude, longitude })
    if (!isSaved) return
    const { form } = visit
    form.execLocationAddress = address
    form.execLocationAddress_lnglat = `${longitude},${latitude}`
    report(visit)
  })
  searches.set(visit, forget)
}

/** Some tenants want no photo from nowhere. */
export function beforePhoto(visit: Visit, answer: (agreed: boolean) => void) {
  const goOn = () => {
    if (!visit.latitude) locate(visit)
    answer(true)
  }
  // A known latitude or a tenant without this demand skips the check of the device's location.
  // Otherwise a refusal shows its message and answers false.
  if (visit.latitude || !isOn('woExecutionLocationFlag')) return goOn()
  ULMLocation.locationAvailable(goOn, (message) => {
    toast.show(message)
    answer(false)
  })
}
