/*
 * Decides whether a customer's meters can be sent, and answers with the message for the reader if
 * not. The tenant's `meterreadSubmitWay` selects which meters are checked: all of them, or only
 * those that differ from the state kept in `reading.origin`. Each selected meter then goes through
 * the same checks.
 */
import { ULMBase } from '#framework'
import { flagOn, Utils } from '#ui'
import { tenantFlags } from '../state'
import { isBackwards } from './meterStatus'
import { fieldsOfMeter, type Reading } from './reading'
import type { MeterRecord } from './types'

/** Utilities that let single meters go without a reading. */
const SINGLE = 1
const ALL = 0

/**
 * For this model a changed condition or way of reading counts as an entry; for others
 * `thisMeterState` does.
 */
const ORDINARY = '11'

/** Whether the reader has done anything with a meter. */
function comparisonData(reading: Reading, index: number) {
  const meter = reading.item.recordList[index]
  const fields = fieldsOfMeter(reading, index)
  const sent = Utils.getTemplatesData(fields, meter)
  // Meters are paired by position, so both record lists must keep the same order.
  const known = Utils.getTemplatesData(fields, reading.origin.recordList[index])
  const chosen =
    String(meter.meterModelId) === ORDINARY ? ['thisReadCondition', 'thisReadWay'] : ['thisMeterState']
  // Compared as texts, so 5 equals "5", and null, undefined and an empty text are alike.
  const isChanged = ['thisMeterNum', ...chosen].some(
    (name) => String(sent[name] ?? '') !== String(known[name] ?? ''),
  )
  return isChanged || !!meter.photoList?.length
}

function problemOf(meter: MeterRecord) {
  const { meterNo, thisMeterNum, photoList } = meter
  if (ULMBase.isEmpty(thisMeterNum)) return `请输入表${meterNo}本次表读数`
  if (flagOn(tenantFlags(), 'photoMustFlag') && !photoList?.length) return `请选择表${meterNo}图片`
  return isBackwards(meter) ? `表${meterNo}本次表读数不能小于上次表读数` : ''
}

/** What the meters still lack; nothing when they can be sent. */
export function meterProblem(reading: Reading) {
  const { recordList } = reading.item
  // A missing flag means that all meters are required; a value other than 0 or 1 skips the checks.
  const way = Number(tenantFlags().meterreadSubmitWay ?? ALL)
  if (way === ALL) return recordList.map(problemOf).find(Boolean) ?? ''
  if (way !== SINGLE) return ''
  const touched = recordList.filter((_, index) => comparisonData(reading, index))
  if (!touched.length) return '请录入表信息'
  return touched.map(problemOf).filter(Boolean).at(-1) ?? ''
}
