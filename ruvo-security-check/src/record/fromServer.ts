/*
 * Turns the server's answer about one household into the record that the form edits. The problem,
 * device and meter lists are split off in the server's own shape, and a state and signature fields
 * are derived from the answer, the tenant's flags and the list it was opened from. The gas types
 * are then read from that result, whereas the ban on drafts is worked out from the untouched
 * answer.
 */
import { ULMBase } from '#framework'
import { joinKey } from '#shared'
import { flagExtra, flagOn, type TemplateOption, type TenantFlagMap } from '#ui'
import { isOpen } from './access'
import type { MeterEntry, WorkingRecord } from './workingRecord'
import type { CollectionRecord, ProblemRecord } from './itemTypes'
import type { Meter, TaskRecord } from './types'

const HOUR = 3_600_000
const BY_PROXY = 2
const REJECTED = 3
const FIRST_STATE = '1'
const OPEN_DANGERS = '2'

/** The record with its items and meters still as the server lists them. */
export interface FlatRecord {
  record: WorkingRecord
  problems: ProblemRecord[]
  collections: CollectionRecord[]
  meters: Meter[]
}

interface Reading {
  tenantFlag: TenantFlagMap
  /** The list that the record was opened from. */
  type?: string
  rateDataSourceList: TemplateOption[]
}

/**
 * The rejected case is tested first and so also wins for the audit list. Otherwise a record with
 * scStatus 0 and state "4" opens as "1", but keeps "4" when it comes from the audit list.
 */
function stateOf(answer: TaskRecord, { tenantFlag, type }: Reading) {
  const { safecheckState, scStatus, auditState } = answer
  const isCleared = flagOn(tenantFlag, 'rejectSafecheckShieldEchoDataFlag')
  const isRejected = Number(auditState) === REJECTED && isOpen(tenantFlag, answer as unknown as WorkingRecord)
  if (isRejected && isCleared) return OPEN_DANGERS
  return type !== 'audit' && scStatus === 0 ? FIRST_STATE : safecheckState
}

/**
 * Ids are compared as text, so 5 finds "5"; a rating whose id has no label is dropped.
 */
function signatureOf(answer: TaskRecord, labels: TemplateOption[]) {
  const ratings = (answer.safeSatisfactionDetailReqs ?? []).flatMap(({ detailId, detailLevel }) => {
    const option = labels.find(({ value }) => String(value) === String(detailId))
    return option ? { text: option.label, key: detailId, rate: Number(detailLevel) } : []
  })
  return {
    signature__evaluate: answer.satisfactionType,
    signature__replace: Number(answer.signatureType) === BY_PROXY,
    signature__rate: ratings,
  }
}

/** The server's record as the form takes it. What the server leaves empty counts as not there. */
export function readRecord(answer: TaskRecord, reading: Reading): FlatRecord {
  const { problemList, deviceCollectionRecordList, meterList, ...plain } = answer
  // The derived state stands after the spread and so replaces the server's. The filter below
  // removes only "" and null: 0 and false are answers and stay.
  const given = Object.entries({ ...plain, safecheckState: stateOf(answer, reading) })
  const record = {
    ...Object.fromEntries(given.filter(([, value]) => value !== '' && value !== null)),
    ...signatureOf(answer, reading.rateDataSourceList),
  } as WorkingRecord
  return {
    record,
    problems: problemList || [],
    collections: deviceCollectionRecordList || [],
    meters: meterList || [],
  }
}

export const wrapMeter = (meter: Meter): MeterEntry => ({
  data: { ...meter },
  title: meter.meterNo,
  meterId: meter.meterId,
})

/** What the server holds about the devices, by answer key. */
export const originalOf = (collections: CollectionRecord[]): Record<string, string> =>
  Object.fromEntries(
    collections.map(({ collectionId, sortNo, collectionValue }) => [
      joinKey(collectionId, sortNo),
      collectionValue,
    ]),
  )

/**
 * With meters present the record's own gas type is ignored. The Set compares without conversion,
 * so 1 and "1" would count as two types.
 */
export function gasTypesOf({ meters, record }: FlatRecord) {
  const types = meters.length ? meters.map(({ gasTypeId }) => gasTypeId) : [record.gasType]
  return [...new Set(types.filter((type) => !ULMBase.isEmpty(type)))] as (string | number)[]
}

interface Pause {
  safecheckSate: string | number
  noTemporaryStorageTime?: number
}

/** For some hours after a visit the tenant wants no drafts of the next one. */
export function isDraftBarred(tenantFlag: TenantFlagMap, answer: TaskRecord, now = Date.now()) {
  if (!flagOn(tenantFlag, 'dataNoTemporaryStorageTime') || !answer.lastExecTime) return false
  const pauses: Pause[] = flagExtra(tenantFlag, 'dataNoTemporaryStorageTime').list ?? []
  const pause = pauses.find(({ safecheckSate }) => String(safecheckSate) === String(answer.safecheckState))
  // Slashes make engines read a text like "2024/05/01 10:00:00" as local time, where the form with
  // dashes is not parsed everywhere.
  const last = new Date(answer.lastExecTime.replace(/-/g, '/')).getTime()
  // With 2 hours set for the state, a visit at 10:00 bars drafts until just before 12:00. A state
  // without a pause adds 0 hours.
  return now < last + (pause?.noTemporaryStorageTime ?? 0) * HOUR
}
