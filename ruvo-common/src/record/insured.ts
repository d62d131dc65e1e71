import { ULMBase } from '#framework'

export interface InsuredRecord {
  ocrId: string
  insureStatus?: string
  insureStatusDes?: string
  insuranceAmount?: string | number
  insureDate?: string
  insuranceExpireDate?: string
  custName?: string
  userNo?: string
  addrDesc?: string
  custTypeDesc?: string
  insuranceTypeDes?: string
  insuranceOrderNo?: string
  saleStaffName?: string
  staffName?: string
  /** A date, or milliseconds since 1970. */
  chargeTime?: string | number
}

export const Status = { ended: '0', inForce: '1', revocable: '2', over: '3', unknown: '98', ending: '99' }

/** So long before its end an insurance is marked. */
const SOON = 15 * 24 * 3600_000

/** The state as it is shown: the phone's clock knows best which insurance is about to end. */
export function withStatus<T extends InsuredRecord>(record: T, now = Date.now()): T {
  const { insureStatus, insuranceExpireDate = '' } = record
  const left = Date.parse(insuranceExpireDate) - now
  const as = (status: string, text: string) => ({ ...record, insureStatus: status, insureStatusDes: text })
  if (insureStatus === Status.inForce && left < SOON) return as(Status.ending, '即将失效')
  if (!ULMBase.isEmpty(insureStatus)) return record
  if (!insuranceExpireDate) return as(Status.unknown, '未知')
  if (left < 0) return as(Status.ended, '已失效')
  return left < SOON ? as(Status.ending, '即将失效') : as(Status.inForce, '投保中')
}

export const hasEnded = ({ insureStatus = '' }: InsuredRecord) =>
  [Status.ended, Status.over].includes(insureStatus)
