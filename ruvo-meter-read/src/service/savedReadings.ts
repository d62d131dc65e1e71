import { askServer, deleteDraft, openStore, writeDraft } from '#framework'
import { TaskRecordCacheModel } from '../models'
import type { Customer, Id } from '../record/types'
import { holdsWork } from '../record/saved'
import { doTaskRecordSubmit, type SubmitOptions } from './submit'

const PREFIX = 'meterreadnew'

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
  const taskRecordIdList = meters.map(({ meter }) => meter.taskRecordId).join()
  const url = '/meterread/mobile/record/queryLastModifyTimeList'
  const answer = await askServer<{ taskRecordId: Id; lastModifiedTime: string }[] | null>({
    url,
    prefixName: PREFIX,
    params: { taskRecordIdList },
  }).catch(() => undefined)
  const times = new Map(
    answer?.result?.map((row) => [String(row.taskRecordId), String(row.lastModifiedTime)]),
  )
  return meters
    .filter(
      ({ meter }) => (times.get(String(meter.taskRecordId)) ?? String(meter.time)) !== String(meter.time),
    )
    .map(({ customer }) => customer)
}
