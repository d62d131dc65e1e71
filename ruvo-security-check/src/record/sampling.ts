/*
 * Lays out a sampled inspection for display. The tables pair each label with the field that holds
 * its value, and samplingCards picks tables by how far the inspection has come; samplingValue
 * resolves the same keys against the loaded detail. Codes come in as unknown and go through
 * Number, so 2 and "2" count alike.
 */
import { ULMBase } from '#framework'
import type { SamplingDetail } from './followUpTypes'

type Row = [label: string, key: keyof SamplingDetail]

export const BASIC: Row[] = [
  ['用户号', 'userNo'],
  ['用户名称', 'userName'],
  ['安检人', 'sysUserName'],
  ['安检时间', 'execTime'],
]
const RESULT: Row[] = [
  ['抽检结果', 'resultsCodeDesc'],
  ['抽检备注', 'remark'],
  ['抽检人', 'operator'],
  ['抽检时间', 'checkTime'],
]
const CONFIRMATION: Row[] = [
  ['抽检结果确认', 'evaluateCodeDesc'],
  ['抽检结果备注', 'evaluateRemark'],
  ['确认人', 'evaluateOperator'],
  ['确认时间', 'evaluateTime'],
]
const APPEAL: Row[] = [
  ['抽检申诉意见', 'appealOpinionCodeDesc'],
  ['抽检申诉备注', 'appealRemark'],
  ['申诉处理人', 'appealOperator'],
  ['申诉处理时间', 'appealTime'],
]

const TITLES: Record<number, string> = {
  1: '待执行详情',
  2: '抽检结果确认',
  3: '申诉中详情',
  4: '已确认详情',
  99: '作废详情',
}
const TO_CONFIRM = 1
const CONFIRMED = 2
const APPEALED = 2

export const samplingTitle = (status: unknown) => TITLES[Number(status)] ?? '详情'

/** What a screen knows of a sampled inspection before it has loaded it. */
export interface Sampled {
  ssctrStatus?: unknown
  evaluateCode?: unknown
  checkFinished?: unknown
}

/** The cards that a sampled inspection has reached. */
export function samplingCards({ ssctrStatus, evaluateCode, checkFinished }: Sampled, isRegister: boolean) {
  const result = { title: '抽检信息', rows: RESULT, hasPhotos: true }
  // A register goes by checkFinished alone and gets the result card or nothing.
  if (isRegister) return Number(checkFinished) === 1 ? [result] : []
  const status = Number(ssctrStatus)
  // Cards add up: status 3 with evaluateCode 2 gives all three, status 2 without it just the
  // result. A missing status becomes NaN, which passes neither comparison.
  return [
    ...(status > TO_CONFIRM ? [result] : []),
    ...(status > CONFIRMED ? [{ title: '抽检确认', rows: CONFIRMATION, hasPhotos: false }] : []),
    ...(Number(evaluateCode) === APPEALED ? [{ title: '申诉处理', rows: APPEAL, hasPhotos: false }] : []),
  ]
}

/** "-" until the record is there; what it lacks shows as 0. */
export const samplingValue = (detail: SamplingDetail | undefined, key: keyof SamplingDetail) =>
  detail ? detail[key] || 0 : '-'

export function photosIn(text?: string): { photoKey: string; photoUrl: string }[] {
  // Parsed text that is not an array, such as a single object, counts as no photos.
  const photos = ULMBase.tryGetJson(text ?? '')
  return Array.isArray(photos) ? photos : []
}
