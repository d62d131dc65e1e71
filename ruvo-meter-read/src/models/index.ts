import type { ModelClass } from '#framework'
import { MeterReadPlanModel, PlanDownloadModel } from './plan'
import { TaskRecordModel } from './taskRecord'
import { TaskRecordCacheModel } from './taskRecordDraft'

export { MeterReadPlanModel, PlanDownloadModel, TaskRecordCacheModel, TaskRecordModel }

/** What others may read of this package's records on the device. */
export const dataModel: Record<string, ModelClass> = { PlanDownloadModel, TaskRecordCacheModel }
