import { ULMDataModel, type IndexSpec } from '#framework'

/** A list of a plan's places: those within the place above, one of them, and all that go with the plan. */
const placeIndexes = (above: string[], own: string): IndexSpec[] => [
  { index: [...above, 'index'] },
  { index: [...above, own], unique: true },
  { index: ['planId'] },
]

/** A housing estate of a downloaded plan. */
export class HousingEstateModel extends ULMDataModel {
  declare planId: string | number
  declare housingEstateId: string | number

  static override getStoreName() {
    return 'HousingEstateModel'
  }
  static override getKeyPath() {
    return ['planId', 'housingEstateId']
  }
  static override getIndexs() {
    return placeIndexes(['planId'], 'housingEstateId')
  }
  static override getOrderBy() {
    return ['index']
  }
}

/** A building of a downloaded housing estate. */
export class BuildingModel extends ULMDataModel {
  declare planId: string | number
  declare housingEstateId: string | number
  declare buildingNo: string

  static override getStoreName() {
    return 'BuildingModel'
  }
  static override getKeyPath() {
    return ['planId', 'housingEstateId', 'buildingNo']
  }
  static override getIndexs() {
    return placeIndexes(['planId', 'housingEstateId'], 'buildingNo')
  }
  static override getOrderBy() {
    return ['index']
  }
}

/** A unit of a downloaded building. */
export class UnitModel extends ULMDataModel {
  declare planId: string | number
  declare housingEstateId: string | number
  declare buildingNo: string
  declare unitNo: string

  static override getStoreName() {
    return 'UnitModel'
  }
  static override getKeyPath() {
    return ['planId', 'housingEstateId', 'buildingNo', 'unitNo']
  }
  static override getIndexs() {
    return placeIndexes(['planId', 'housingEstateId', 'buildingNo'], 'unitNo')
  }
  static override getOrderBy() {
    return ['index']
  }
}
