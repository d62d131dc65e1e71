/*
 * Prepares what the photos of a visit carry: user number, address, position and watermark. locate
 * writes into the shared otherData and responsibleData objects of the visit, at once where the
 * flags suffice and otherwise in the callback of takePosition, where markPhotos adds the text.
 * Callers therefore cannot count on a position when locate returns.
 */
import { Locating, markText, takePosition, type PhotoPlace } from '#shared'
import { flagOn } from '#ui'
import { tenantFlags } from '../../state'
import { SHOT, WORDS } from '../../service/photoData'
import type { Inspection } from './visit'

const RESPONSIBLE = '01'

/**
 * Gives an empty string when the switch is off or its extra is no text, so callers can test the
 * result directly.
 */
function marksOfResponsible(): string {
  const { onOff, extra } = tenantFlags().wetherAddResponsiblePhotosInRecord ?? {}
  return onOff && typeof extra === 'string' ? extra : ''
}

function markPhotos({ item, otherData, responsibleData }: Inspection, address: string) {
  const marks = marksOfResponsible()
  const isByApp = flagOn(tenantFlags(), 'photoAddMarkstaByApp')
  const text = isByApp && markText(WORDS, item.addressDesc, address)
  if (text) {
    otherData.watermark = text
    // The tenant's marks stand on a line of their own above the common text. Only photos of
    // responsibleData get them.
    responsibleData.watermark = marks ? `${marks}\n${text}` : text
  } else if (!isByApp && !flagOn(tenantFlags(), 'photoAddMarkstaFlag')) {
    responsibleData.watermark = marks
  }
}

/** Finds out where the visit takes place, and what its photos carry. */
export function locate(visit: Inspection) {
  const { item, otherData, responsibleData } = visit
  const marks = marksOfResponsible()
  const isMarked = flagOn(tenantFlags(), 'photoAddMarkstaFlag')
  if (isMarked) {
    const mark = { userNo: item.userNo, photoTime: SHOT }
    Object.assign(otherData, mark)
    Object.assign(responsibleData, mark, marks && { photoSubType: RESPONSIBLE })
  }
  const isPlaced = flagOn(tenantFlags(), 'lngLatFlag')
  // Neither coordinates nor a watermark by the app is wanted, so no position is asked for and the
  // record's own address is used.
  if (!isPlaced && !flagOn(tenantFlags(), 'photoAddMarkstaByApp')) {
    otherData.optAddress = item.addressDesc
    if (!isMarked && marks) responsibleData.watermark = marks
    return
  }
  takePosition(({ state, address, latitude, longitude }: PhotoPlace) => {
    if (isPlaced) visit.locating = state
    if (isPlaced && state === Locating.found) {
      // The record gets the same coordinates as its photos, and only when a position was found.
      for (const holder of [item, otherData, responsibleData]) Object.assign(holder, { latitude, longitude })
    }
    // Runs for every outcome of locating, even when no position was found.
    markPhotos(visit, address)
  })
}
