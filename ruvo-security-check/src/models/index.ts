/*
 * Gathers the model classes, exporting them one by one and as a map. The shorthand entries use
 * each class's name as key, and that equals the text its getStoreName returns, so a rename has to
 * change both together. A new kind of record needs a place in the export and in the map.
 */
import type { ModelClass } from '#framework'
import { BuildingModel, HousingEstateModel, UnitModel } from './places'
import { PlanModel } from './plan'
import { PlanDownloadModel } from './planDownload'
import { RepairModel } from './repair'
import { InspectCacheModel, RepairCacheModel } from './repairDraft'
import { SafecheckStateExecCountModel } from './stateCount'
import { TaskRecordModel } from './taskRecord'
import { TaskRecordCacheModel } from './taskRecordDraft'

export {
  BuildingModel,
  HousingEstateModel,
  InspectCacheModel,
  PlanDownloadModel,
  PlanModel,
  RepairCacheModel,
  RepairModel,
  SafecheckStateExecCountModel,
  TaskRecordCacheModel,
  TaskRecordModel,
  UnitModel,
}

/** All kinds of records that the security check keeps on the device, by their stores. */
export const dataModel: Record<string, ModelClass> = {
  PlanDownloadModel,
  RepairCacheModel,
  InspectCacheModel,
  TaskRecordCacheModel,
  BuildingModel,
  HousingEstateModel,
  PlanModel,
  RepairModel,
  SafecheckStateExecCountModel,
  TaskRecordModel,
  UnitModel,
}
