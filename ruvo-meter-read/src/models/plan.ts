/*
 * Declares two stores that both use taskId as their key, so a plan's record and its download count
 * are found by the same id and each store holds one entry for a plan.
 */
import { ULMDataModel, type IndexSpec } from '#framework'

/** A downloaded plan. */
export class MeterReadPlanModel extends ULMDataModel {
  declare taskId: string | number

  static override getStoreName() {
    return 'MeterReadPlanModel'
  }
  static override getKeyPath() {
    return 'taskId'
  }
  static override getIndexs(): IndexSpec[] {
    // Puts finished before the name, and only the name is marked for fuzzy matching.
    return [{ index: ['finished', { key: 'planName', fuzzy: true }] }]
  }
}

/** How many customers of a plan are on the device. */
export class PlanDownloadModel extends ULMDataModel {
  declare taskId: string | number
  declare download: number

  static override getStoreName() {
    return 'PlanDownloadModel'
  }
  static override getKeyPath() {
    return 'taskId'
  }
}
