import { ULMBase } from '#framework'
import type { Customer, MeterRecord } from './types'

/** What may be done with a record. */
export const Access = { nothing: 0, edit: 1, view: 2 } as const

const isCustomer = (customer?: Partial<Customer> | null): customer is Customer =>
  !!customer && !ULMBase.isEmptyObject(customer)

/** A customer can be read while one of his meters can. */
export function isCanDoTask(customer?: Partial<Customer> | null) {
  if (!isCustomer(customer)) return Access.nothing
  const meters = customer.recordList ?? []
  return meters[0]?.taskRecordId && meters.some(({ editFlag }) => editFlag) ? Access.edit : Access.view
}

/** Not read yet, sent back by the audit, or still to be corrected. */
export const isMeterOpen = ({ recordState, editFlag }: Pick<MeterRecord, 'recordState' | 'editFlag'>) =>
  recordState === 0 || recordState === 2 || (recordState === 1 && !!editFlag)

export const isAllDone = ({ recordList }: Pick<Customer, 'recordList'>) =>
  !!recordList[0]?.taskRecordId && !recordList.some(isMeterOpen)

/** The mode of a meter's fields: 0 can be filled in, 2 only looked at. */
export const modeOf = (meter?: MeterRecord) => (meter?.taskRecordId && !meter.editFlag ? 2 : 0)
