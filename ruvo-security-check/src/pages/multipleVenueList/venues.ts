import { ULMBase } from '#framework'
import type { Id, RecordRow, TaskRecord } from '../../record/types'
import { call } from '../../service/server'

export interface Photo {
  photoKey: string
  photoUrl: string
}

/** A place at one address where gas is used, such as a shop below a flat. */
export interface Venue {
  /** Absent while the server has no record of it yet. */
  id?: Id
  ugclmId: Id
  ugclrCode?: string
  ugclrName: string
  ugclrDescribe?: string
  ugclrPhotos: Photo[]
  ugclrMeterId?: Id
  ugclrMeterNo?: string
  ugclrMeterModel?: string
  meterStateDesc?: string
  /** 1: can be inspected. */
  status: number | ''
  statusDesc?: string
  safecheckStateDesc?: string
  taskRecordId?: Id
}

export interface FreeMeter {
  meterId: Id
  meterNo: string
  meterType?: string
  meterModel?: string
  manufactor?: string
  state?: string
  installDate?: string
}

export type Household = RecordRow & Pick<TaskRecord, 'addressId' | 'userId'> & { ugclmId?: Id }

export const ACTIVE = 1

export const callVenues = <T = unknown>(path: string, params: object) =>
  call<T>(`userGasConsumptionLocation/${path}`, params)

/** What the list of a household's venues is asked for. */
export const venuesOf = ({ taskRecordId, addressId, planId }: Household) => ({
  taskRecordId,
  addressId,
  planId,
})

/** More than any household has. */
const ALL = 100

export const loadVenues = async (household: Household) =>
  (await callVenues<Venue[] | null>('record/list', { startNum: 0, pageSize: ALL, ...venuesOf(household) }))
    .result ?? []

/** Photos travel as text. */
export const photosSent = (photos: Photo[] = []) =>
  photos.length ? JSON.stringify(photos.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl }))) : ''

export function venueOf(row: Omit<Venue, 'ugclrPhotos'> & { ugclrPhotos?: string }): Venue {
  const photos = ULMBase.tryGetJson(row.ugclrPhotos ?? '')
  return { ...row, ugclrPhotos: Array.isArray(photos) ? photos : [] }
}

export const ownerOf = ({ addressId, addressDesc, userId, userNo, userName }: Household) => ({
  addressId,
  addressDesc,
  userId,
  userNo,
  userName,
})

export const meterOf = ({ ugclrMeterId, ugclrMeterNo, ugclrMeterModel }: Venue) => ({
  ugclrMeterId,
  ugclrMeterNo,
  ugclrMeterModel,
})

/** The venue's own inspection; the server makes it when it is first opened. */
export async function inspectionOf(venue: Venue, household: Household) {
  if (venue.taskRecordId) return venue.taskRecordId
  const { id: ugclrId, ugclmId, ugclrCode, ugclrName, ugclrDescribe, ugclrPhotos } = venue
  const { planId, taskRecordId } = household
  const { result } = await callVenues<Id>('task/buildPlanTaskRecord', {
    ugclmId,
    ugclrId,
    ugclrCode,
    ugclrName,
    ugclrDescribe,
    ugclrPhotos: photosSent(ugclrPhotos),
    ...meterOf(venue),
    planId,
    taskRecordId,
    ...ownerOf(household),
  })
  return result
}
