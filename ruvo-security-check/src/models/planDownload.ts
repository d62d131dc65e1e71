import { ULMDataModel } from '#framework'

/** How many households of a plan are on the device. */
export class PlanDownloadModel extends ULMDataModel {
  declare planId: string | number
  declare download: number

  static override getStoreName() {
    return 'PlanDownloadModel'
  }
  static override getKeyPath() {
    return 'planId'
  }
  static override getOrderBy() {
    return ['index']
  }
}
