import { asModel, openStore } from '#framework'
import { TaskRecordCacheModel } from '../models'
import { recordKey } from '../record/key'
import type { Customer } from '../record/types'

const asCustomer = (draft: object) => draft as Customer

/** Shows customers as the reader has left them, where he has. */
export async function overlayDrafts(customers: Customer[]): Promise<Customer[]> {
  const store = openStore()
  return Promise.all(
    customers.map(async (customer) => {
      const draft = await store.get(asModel(TaskRecordCacheModel, customer)).catch(() => undefined)
      // His place in the plan may have changed since he was read.
      return draft ? { ...asCustomer(draft), sortNo: customer.sortNo } : customer
    }),
  )
}

/** The keys of a plan's open customers who have a draft. */
export async function draftKeys(taskId: unknown): Promise<string[]> {
  const drafts = await openStore()
    .find<Customer>(TaskRecordCacheModel, { taskId, unFinished: 1 })
    .catch(() => [])
  return drafts.map(recordKey)
}
