import { ULMBase } from '#framework'
import type { Id } from './types'
import type { OtherSystemData } from './workingRecord'

/** With what a record is opened. What a link brings is text. */
export interface EntryParams extends OtherSystemData {
  currentIndex?: Id
  taskRecordIdList?: Id[]
  total?: Id
  loadMore?: boolean | string
  /** Which list or product has opened it. */
  type?: string
  isAbandoned?: boolean | string | number
  fromScatteredHistory?: Id
  /** The other product's visit was found on the device already. */
  offlineSupport?: boolean
  /** The question of the list that the next households are taken from, and where it goes on. */
  listParams?: Record<string, any>
  startNum?: Id
  searchParams?: string
}

/** A record that is only there once the server has made it. */
const MADE_BY_SERVER = ['noPlan', 'user', 'meterread', 'workorder']

export const isForced = ({ type = '', offlineSupport }: EntryParams) =>
  MADE_BY_SERVER.includes(type) && !offlineSupport

export const isFlag = (value: unknown) => value === true || value === 1 || value === '1' || value === 'true'

const ADDRESS_KEYS = ['userNo', 'productCode', 'relateId', 'relateIdType']

/** Another product's page can open the app with a customer in its address. */
function fromAddress(address: string): OtherSystemData | undefined {
  const query = address.split('?')[1]?.split('#')[0] ?? ''
  const pairs = Object.fromEntries(query.split('&').map((pair) => pair.split('=', 2)))
  if (!ADDRESS_KEYS.every((key) => key in pairs)) return undefined
  const { userNo, productCode, signUrl, ...otherData } = pairs
  return { signUrl, userNo, productCode, otherData }
}

/** The other product that has opened this screen for its customer, if there is one. */
export function visitorOf(params: EntryParams, address: string): OtherSystemData | undefined {
  const isGiven = !!params.otherData && !ULMBase.isEmptyObject(params.otherData)
  if (isGiven && !params.offlineSupport) return { ...params }
  // The address stays as long as the page lives, and a list's households are not the customer it names.
  return params.taskRecordIdList?.length ? undefined : fromAddress(address)
}

/** What brings the record. */
export function recordRequest(params: EntryParams, taskRecordId: Id | undefined, visitor?: OtherSystemData) {
  const abandoned = isFlag(params.isAbandoned) ? { isAbandoned: 1 } : {}
  if (!visitor) return { path: 'record/detail', params: { taskRecordId, ...abandoned } }
  const { userNo, productCode, otherData } = visitor
  return {
    path: 'record/otherSystemUserSafe',
    params: { userNo, productCode, ...otherData, ...abandoned },
  }
}
