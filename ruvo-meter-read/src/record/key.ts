import type { Customer, CustomerEntry } from './types'

type Meters = Pick<Customer, 'recordList'>

/** The ids of a customer's meter records: sorted as texts, so 10 comes before 9. */
export const taskRecordIds = ({ recordList }: Partial<Meters>) =>
  (recordList ?? [])
    .map(({ taskRecordId }) => String(taskRecordId ?? ''))
    .sort()
    .join()

/** A customer as lists hand him to the reading form. */
export const listEntry = (customer: Customer): CustomerEntry => ({
  taskId: customer.taskId,
  innerUserNo: customer.innerUserNo,
  userNo: customer.userNo,
  taskRecordId: customer.taskRecordId,
  taskRecordIds: customer.taskRecordIds || taskRecordIds(customer),
})

/** The key of a customer on the device. In one plan he may stand twice, with other meters. */
export const recordKey = (customer: Customer) => {
  const { taskId, innerUserNo, taskRecordIds } = listEntry(customer)
  return [taskId, innerUserNo, taskRecordIds].join('||')
}
