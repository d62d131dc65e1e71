/*
 * Gathers the photos of a record from its own lists, its items and its flowmeters, and has them
 * uploaded. `hasFlowmeters` is shared with the sending of the record, so flowmeter photos are
 * uploaded under the same condition as their registration is sent.
 */
import { needUploaded, type ULMImageModel } from '#framework'
import type { RecordItemModel } from '#shared'
import { flagOn, type TenantFlagMap } from '#ui'
import type { WorkingRecord } from '../../record/workingRecord'

/**
 * A missing list, or an item without photos, adds nothing.
 */
const ofItems = (model?: RecordItemModel): ULMImageModel[] =>
  Object.values(model?.value ?? {}).flatMap(({ recordPhotoList }) => recordPhotoList || [])

/**
 * Sending the registration sets `offlineFlowMeter` to false, so a later try passes over both the
 * flowmeters and their photos.
 */
export const hasFlowmeters = (tenantFlag: TenantFlagMap, record: WorkingRecord) =>
  flagOn(tenantFlag, 'flowMeterFlag') && !!record.offlineFlowMeter && !!record.flowMeterMobileResp

/**
 * The array is new with each call, but its entries are the record's own photo objects.
 */
function photosOf(tenantFlag: TenantFlagMap, record: WorkingRecord) {
  const flowmeters = hasFlowmeters(tenantFlag, record) ? record.flowMeterMobileResp?.flowMeterInfoList : []
  return [
    ...(record.photoList || []),
    ...(record.responsiblePhotoList || []),
    ...(record.printPhotos || []),
    ...ofItems(record.problemList),
    ...ofItems(record.deviceCollectionRecordList),
    ...ofItems(record.proAndCollList),
    record.signature,
    ...(flowmeters ?? []).flatMap(({ photosList }) => photosList ?? []),
  ]
}

/** Uploads the photos that have no address yet; the record is kept after each, since its file is gone then. */
export async function sendPhotos(
  tenantFlag: TenantFlagMap,
  record: WorkingRecord,
  keep: () => Promise<unknown>,
) {
  const gather = () => photosOf(tenantFlag, record)
  await needUploaded(gather, { afterEach: keep, prefixName: 'safechecknew' })
}
