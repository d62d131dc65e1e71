import { deliver, type Attempt } from '#framework'
import type { Reading } from '../record/reading'
import type { Customer, Facts, Id, MeterRecord } from '../record/types'
import { takeOver } from './drafts'
import { call } from './server'

const NAMES = ['barCode', 'meterNo', 'mobile', 'tel', 'hasDog'] as const

/** What the server knows of a meter and its household. */
export async function queryFacts({ meterId, userNo, taskRecordId }: MeterRecord): Promise<Facts> {
  const { result } = await call<Partial<Facts> | null>('record/queryCollectionInfo', { meterId })
  const { barCode, meterNo, mobile, tel, hasDog } = result ?? {}
  return { meterId, userNo, taskRecordId, barCode, meterNo, mobile, tel, hasDog }
}

/** The version stamps of records, by their ids. */
export async function queryStamps(ids: Id[]) {
  const { result } = await call<{ taskRecordId: Id; lastModifiedTime: string }[] | null>(
    'record/queryLastModifyTimeList',
    { taskRecordIdList: ids.join() },
  )
  return new Map(result?.map((row) => [String(row.taskRecordId), String(row.lastModifiedTime)]))
}

/** The record's stamp, if the server holds these very facts. */
async function findStamp(facts: Facts, meter: MeterRecord) {
  const known = await queryFacts(meter)
  const isSame = NAMES.every((name) => String(known[name] ?? '') === String(facts[name] ?? ''))
  return isSame ? (await queryStamps([facts.taskRecordId])).get(String(facts.taskRecordId)) : undefined
}

/** Answers the record's new stamp: each change of the facts gives it one, and readings with an older are refused. */
export const sendFacts = (facts: Facts, meter: MeterRecord, attempt: Attempt) =>
  deliver({
    attempt,
    send: async () =>
      (await call<string>('record/updateCollectionInfo', { reqJson: JSON.stringify(facts) })).result,
    find: () => findStamp(facts, meter),
  })

/** Before the readings: facts whose answer got lost may have changed the record all the same. */
export async function settleFacts(customer: Customer) {
  const [meter] = customer.recordList
  const { lostFacts } = meter
  if (!lostFacts) return false
  const time = await findStamp(lostFacts, meter)
  if (time) {
    const { meterNo, mobile } = lostFacts
    Object.assign(meter, { time, meterNo })
    // What has arrived with them need not go out again; a number typed since must.
    if (meter.mobile === mobile)
      customer.typedPhones = customer.typedPhones?.filter((name) => name !== 'mobile')
  }
  delete meter.lostFacts
  return true
}

/**
 * Corrects the record in another way than by its facts. Those whose answer got lost would not be known again after
 * it, and the server would take the readings for outdated.
 */
export async function correct<T = unknown>(reading: Reading, path: string, params: object) {
  const { item } = reading
  if (await settleFacts(item)) {
    const { time } = item.recordList[0]
    await takeOver(reading, 0, { time, lostFacts: undefined })
  }
  return call<T>(path, params)
}
