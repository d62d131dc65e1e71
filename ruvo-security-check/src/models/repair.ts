/*
 * Describes the store of households with dangers, keyed by their task record. Each index begins
 * with handleState, and the longest sets the searched fields between it and the position.
 */
import { ULMDataModel, type IndexSpec } from '#framework'
import { searched } from './fields'

/**
 * The names enter the index in this order, so moving one changes the index.
 */
const SEARCH = searched(
  'userName',
  'userNo',
  'maxHiddenDangerLevelKey',
  'meterNo',
  'telephone',
  'addressDesc',
  'areaId',
  'housingEstateId',
)

/** A downloaded household with dangers to be put right. */
export class RepairModel extends ULMDataModel {
  declare taskRecordId: string | number
  declare handleState: number

  static override getStoreName() {
    return 'RepairModel'
  }
  static override getKeyPath() {
    return 'taskRecordId'
  }
  static override getIndexs(): IndexSpec[] {
    return [
      { index: ['handleState', 'index'] },
      { index: ['handleState'] },
      { index: ['handleState', ...SEARCH, 'index'] },
    ]
  }
  static override getOrderBy() {
    return ['index']
  }
}
