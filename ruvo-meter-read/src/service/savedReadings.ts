import { deleteDraft, openStore, writeDraft } from '#framework'
import { TaskRecordCacheModel } from '../models'
import { holdsWork } from '../record/saved'
import type { Customer } from '../record/types'
import { PREFIX } from '../state'
import { queryStamps } from './facts'
import { doTaskRecordSubmit, type SubmitOptions } from './submit'

export const savedReadings = () => openStore(PREFIX).find<Customer>(TaskRecordCacheModel)

export const deleteSaved = (customer: Customer) =>
  deleteDraft(TaskRecordCacheModel, customer, openStore(PREFIX))

/** Sends a saved reading. It leaves the device when the server has all of it. */
export async function sendSaved(options: SubmitOptions) {
  const { taskRecord } = options
  const isSent = await doTaskRecordSubmit(options)
  if (isSent || !holdsWork(taskRecord)) return deleteSaved(taskRecord)
  await writeDraft(TaskRecordCacheModel, taskRecord, openStore(PREFIX))
}

/** Saved readings whose records have changed on the server since they were downloaded, one entry a record. */
export async function changedMeanwhile(all: Customer[]): Promise<Customer[]> {
  const meters = all.flatMap((customer) => customer.recordList.map((meter) => ({ customer, meter })))
  if (!meters.length) return []
  const stamps = await queryStamps(meters.map(({ meter }) => meter.taskRecordId)).catch(() => undefined)
  return meters
    .filter(({ meter: { taskRecordId, time } }) => {
      return (stamps?.get(String(taskRecordId)) ?? String(time)) !== String(time)
    })
    .map(({ customer }) => customer)
}
