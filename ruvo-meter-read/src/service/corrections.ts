/*
 * Sends single corrections of a meter ahead of the submit. Each function checks its input, asks
 * the server, and after an accepted answer calls takeOver, which writes the values to the item,
 * the origin and the draft alike, so that they do not count as unsaved work.
 */
import { toast, ULMBase } from '#framework'
import type { TemplateField } from '#ui'
import type { Reading } from '../record/reading'
import { busy } from './busy'
import { meterAttributes, setMeterInfo } from './customerData'
import { takeOver } from './drafts'
import { correct } from './facts'
import { call } from './server'

/** Changes something on the server at once, apart from the submit. */
const change = <T = unknown>(reading: Reading, path: string, params: object) =>
  busy(() => correct<T>(reading, path, params))

export async function updateMeterNo(reading: Reading, index: number) {
  const { userNo, meterId, meterNoTemp: meterNo } = reading.item.recordList[index]
  if (ULMBase.isEmpty(meterNo)) return toast.fail('表号不能为空')
  // A falsy answer ends here: item, origin and draft keep the old number, and no success is told.
  if (!(await change(reading, 'editUser', { userNo, meterId, meterNo }))) return
  await takeOver(reading, index, { meterNo })
  toast.success('更新表号成功')
}

/** Asks a card meter's purchases anew. */
export async function updateMeterInfo(reading: Reading, index: number) {
  const { taskRecordId, meterId } = reading.item.recordList[index]
  if (ULMBase.isEmpty(meterId)) return toast.fail('表具ID为空不可刷新')
  const answer = await busy(() =>
    call<Record<string, any> | null>('refreshRecordUserMeterDetails', { taskRecordId, meterId }),
  )
  const found = answer?.result
  if (ULMBase.isEmpty(found?.totalBuyQty)) return
  // The attributes go onto the item alone; the total bought also reaches origin and draft, through
  // takeOver and under the record's own name for it.
  setMeterInfo(reading, index, found!, meterAttributes())
  await takeOver(reading, index, { totalBuygasQuantity: found!.totalBuyQty })
  toast.success('刷新成功')
}

/** Sends one field, such as a phone number, by itself. */
export async function updateMobile(reading: Reading, { enName, name }: TemplateField, index = 0) {
  const { innerUserNo, recordList } = reading.item
  const { meterreadPeriod, meterId, [enName]: value } = recordList[index]
  if (ULMBase.isEmpty(value)) return toast.fail(`${name}不能为空`)
  if (!(await change(reading, 'editUserMuliti', { innerUserNo, meterreadPeriod, meterId, [enName]: value })))
    return
  // takeOver assigns values to meters only, so the customer's own copy of the number is set here.
  if (enName === 'mobile') reading.item.mobile = value
  await takeOver(reading, index, { [enName]: value })
  toast.success(`更新${name}成功`)
}
