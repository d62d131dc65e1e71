/*
 * Describes the store of downloaded plans, keyed by planId; ordinary and sampling plans are each
 * placed by a position field of their own, which an index combines with finished.
 */
import { ULMDataModel, type IndexSpec } from '#framework'
import { ORDINARY, SAMPLING } from './fields'

/** A downloaded plan. */
export class PlanModel extends ULMDataModel {
  declare planId: string | number
  declare finished?: number

  static override getStoreName() {
    return 'PlanModel'
  }
  static override getKeyPath() {
    return 'planId'
  }
  static override getIndexs(): IndexSpec[] {
    return [{ index: ['finished', ORDINARY] }, { index: ['finished', SAMPLING] }]
  }
  static override getOrderBy() {
    return [ORDINARY, SAMPLING]
  }
}
