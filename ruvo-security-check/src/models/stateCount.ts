import { ULMDataModel, type IndexSpec } from '#framework'

const BUILDING = ['planId', 'housingEstateId', 'buildingNo']

/** How many households of a place ended in one execution state. */
export class SafecheckStateExecCountModel extends ULMDataModel {
  declare planId: string | number
  declare safecheckState: string | number
  declare execCount: number

  static override getStoreName() {
    return 'SafecheckStateExecCountModel'
  }
  static override getKeyPath() {
    return [...BUILDING, 'unitNo', 'safecheckState']
  }
  /** None is unique: two units of a building may have households in the same state. */
  static override getIndexs(): IndexSpec[] {
    return [
      { index: [...BUILDING, 'unitNo', 'index'] },
      { index: [...BUILDING, 'index'] },
      { index: [...BUILDING, 'unitNo', 'safecheckState'] },
      { index: [...BUILDING, 'safecheckState'] },
      { index: ['planId'] },
    ]
  }
  static override getOrderBy() {
    return ['index']
  }
}
