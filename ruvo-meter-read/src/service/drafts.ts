import { asModel, openStore, sameDraft, writeDraft } from '#framework'
import { TaskRecordCacheModel } from '../models'
import { recordKey } from '../record/key'
import type { Reading } from '../record/reading'
import type { Customer, MeterRecord } from '../record/types'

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

/** Writes the draft for which an app that has ended had no time. Answers whether the device has it. */
export async function writeTyped(typed: object) {
  const last = await openStore()
    .get(asModel(TaskRecordCacheModel, typed))
    .catch(() => undefined)
  if (last && sameDraft(TaskRecordCacheModel, last, typed)) return true
  return writeDraft(TaskRecordCacheModel, typed).then(
    () => true,
    () => false,
  )
}

/** A meter's number stands in all fields where it can be corrected. */
function followNumber(meter: MeterRecord) {
  const { meterNo, meterSysData } = meter
  if ('meterNoTemp' in meter) meter.meterNoTemp = meterNo
  if (meterSysData) meterSysData.meterNo = meterNo
}

/** What the server has taken on its own counts as its record, and is no unsaved work of the reader. */
export async function takeOver(reading: Reading, index: number, values: Partial<MeterRecord>) {
  const { item, origin, draft } = reading
  for (const record of [item, origin, draft as Customer | undefined]) {
    const meter = record?.recordList[index]
    if (!meter) continue
    Object.assign(meter, values)
    record!.typedPhones = record!.typedPhones?.filter((name) => !(name in values))
    if ('meterNo' in values) followNumber(meter)
  }
  if (draft && !reading.isSent) await writeDraft(TaskRecordCacheModel, draft).catch(console.error)
}
