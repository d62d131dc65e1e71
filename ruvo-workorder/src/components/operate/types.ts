import type { SubRecordType } from '#ui'
import type { Id } from '../../record/types'

/** A kind of work within an order, with a form of its own. */
export interface TaskType extends SubRecordType {
  /** The order, as the calls about its sub-tasks name it. */
  workerId: Id
  templetType: Id
  typeId: string | number
  userNo: string
  addressId: Id
  /** A text, or the chosen option. */
  orgCode: unknown
}

/** A meter or a model of meters, as far as it fills the fields of a form. */
export type MeterRecord = Record<string, any>
