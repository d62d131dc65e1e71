import { flagExtra, flagOn, type TenantFlagMap } from '#ui'
import type { WorkingRecord } from './workingRecord'

/** None while there is no record. */
export const Access = { none: 0, edit: 1, read: 2 } as const
const Mode = { add: 0, modify: 1, view: 2 } as const

const HOUR = 3_600_000

/** Hours after which a draft is no longer worth anything; 0: never. */
export function dataTemporaryExpire(tenantFlag: TenantFlagMap) {
  if (!flagOn(tenantFlag, 'dataTemporaryExpireConfig')) return 0
  return Number(tenantFlag.dataTemporaryExpireConfig.extra) || 0
}

export function isExpired(tenantFlag: TenantFlagMap, draft?: { cacheTime?: number }, now = Date.now()) {
  const hours = dataTemporaryExpire(tenantFlag)
  return hours > 0 && !!draft?.cacheTime && now - draft.cacheTime > hours * HOUR
}

/** By its own fields: not sent yet, or still to be changed, and not barred by the server. */
export function isOpen(tenantFlag: TenantFlagMap, { scStatus, editFlag, operationFlag }: WorkingRecord) {
  const isUnsent = scStatus === 0 || (scStatus === 1 && editFlag === true)
  const mayRepeat = Number(flagExtra(tenantFlag, 'submitnItervalFlag').isSameStatus) === 1
  return isUnsent && (Number(operationFlag ?? 1) !== 0 || mayRepeat)
}

interface Circumstances {
  tenantFlag: TenantFlagMap
  isAbandoned: boolean
  fromScatteredHistory: boolean
  /** The record's draft was too old when it was opened. */
  isExpired: boolean
}

export function accessLevel(record: WorkingRecord, around: Circumstances) {
  if (record.taskRecordId === undefined) return Access.none
  const isClosed = around.isAbandoned || around.fromScatteredHistory || around.isExpired
  return isClosed || !isOpen(around.tenantFlag, record) ? Access.read : Access.edit
}

/** What can't be kept can't be typed either. A printed record is done with, though it can still be sent. */
export function formMode({ scStatus, isPrinted }: WorkingRecord, access: number) {
  if (access === Access.read || isPrinted) return Mode.view
  return scStatus === 1 ? Mode.modify : Mode.add
}
