import { ULMBase } from '#framework'
import { DraftState } from '#ui'
import type { Customer, MeterRecord } from './types'

/** A customer's readings on this device, and where they stand in a run that sends them. */
export type SavedReading = Customer & { state: number }

/** Complete, or with corrections of their own to send; and not changed on the server meanwhile. */
export const canSubmit = ({ isValidate, needUpdateUserMeter, isOverdueData }: Customer) =>
  !isOverdueData && !!(isValidate || needUpdateUserMeter)

export const asSaved = (customer: Customer): SavedReading => ({
  ...customer,
  state: canSubmit(customer) ? DraftState.ready : DraftState.blocked,
})

/** Of another month than this, "202405"; a reading that doesn't tell its month stays. */
export function isOfOtherMonth({ recordList }: Customer, month: string) {
  const period = recordList[0]?.meterreadPeriod
  return !!period && !String(period).startsWith(month)
}

/** Something a reader has typed or photographed is still in it. */
export const holdsWork = ({ recordList }: Customer) =>
  recordList.some(
    ({ thisMeterNum, photoList }) => !!thisMeterNum || thisMeterNum === 0 || !!photoList?.length,
  )

const UNREAD = 0

/** What a reader has entered for a meter, as it went out. */
export type SentReading = Pick<MeterRecord, 'taskRecordId' | 'thisMeterNum' | 'photoList'>

const photoKeys = ({ photoList }: SentReading) => (photoList ?? []).map(({ photoKey }) => photoKey).join()

/** Whether the server's record holds the readings that were sent: they may have arrived although its answer got lost. */
export function hasArrived(sent: SentReading[], known?: Customer) {
  const read = sent.filter(({ thisMeterNum }) => !ULMBase.isEmpty(thisMeterNum))
  const isKnown = (reading: SentReading) =>
    known?.recordList?.some(
      (meter) =>
        String(meter.taskRecordId) === String(reading.taskRecordId) &&
        meter.recordState !== UNREAD &&
        !meter.editFlag &&
        Number(meter.thisMeterNum) === Number(reading.thisMeterNum) &&
        photoKeys(meter) === photoKeys(reading),
    )
  return read.length > 0 && read.every(isKnown)
}

const isGiven = (limit: unknown) => limit !== undefined && limit !== ''

/** A search whose limits were typed the wrong way round, put right. */
export function ascending<Search extends { min?: unknown; max?: unknown }>(search: Search): Search {
  const { min, max } = search
  const isTurned = isGiven(min) && isGiven(max) && Number(min) > Number(max)
  return isTurned ? { ...search, min: max, max: min } : search
}

/** Two limits as the device's search takes them; a missing one is open. */
export const usageRange = (min: unknown = '', max: unknown = '') =>
  isGiven(min) || isGiven(max) ? `${min},${max}` : ''
