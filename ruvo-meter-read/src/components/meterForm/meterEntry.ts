import { ULMBase } from '#framework'
import { ask, flagOn } from '#ui'
import { nextTick, watch } from 'vue'
import { isCardMeter, isPhotoRequired } from '../../record/meterStatus'
import { meterField, type Reading } from '../../record/reading'
import type { MeterRecord } from '../../record/types'
import {
  acceptAdjustment,
  acceptReading,
  chosenCondition,
  getDoTaskTypeCanAdjust,
  usageOf,
  usageRate,
} from '../../record/usage'
import { isOffline, tenantFlags } from '../../state'
import { aboutUsedChangeBlur } from './entryChecks'

interface Entry {
  reading: Reading
  index: number
  meter: MeterRecord
  /** Opens the work order that a condition asks for. */
  openWorkOrder: () => void
}

const isDigits = (value: unknown) => /^\d*$/.test(String(value ?? ''))

/** What may be typed; anything else is taken back at once. */
function filters(meter: MeterRecord): Record<string, (value: unknown) => boolean> {
  const flags = tenantFlags()
  const reading = (value: unknown) => acceptReading(value, flags, meter.range)
  return {
    thisMeterNum: reading,
    regulatedQuantity: (value) => acceptAdjustment(value, flags),
    ...(flagOn(flags, 'residualQuantityShowFlag')
      ? { residualQuantity: (value: unknown) => acceptReading(value, flags) }
      : {}),
    ...(flagOn(flags, 'mechanicalNumAndMagcardBalanceShowFlag')
      ? { mechanicalNum: isDigits, magcardBalance: isDigits }
      : {}),
  }
}

export function updateUsage({ item, trials }: Reading, index: number) {
  const flags = tenantFlags()
  const meter = item.recordList[index]
  const before = String(meter.usedQuantity ?? '')
  const usage = usageOf(meter, flags)
  const isRated = !isOffline() && flagOn(flags, 'mrdExceptionAlertFlag') && !!flags.exceptionAlertPercentage
  const usedRate = isRated ? usageRate(usage.usedQuantity, meter.averageDosage?.[0]?.value) : ''
  Object.assign(meter, usage, { usedRate })
  item.usedQuantity = usage.usedQuantity
  if (String(usage.usedQuantity) === before) return
  trials[index].isOffered = Number(usage.usedQuantity) > 0
  trials[index].fee = ''
}

/** Another reading needs another answer to whether the dial went through zero. */
function followReading({ reading, index, meter }: Entry) {
  if (flagOn(tenantFlags(), 'overrangeFlag')) meter.overrangeFlag = false
  if (isCardMeter(meter)) meter.totalQuantity = meter.thisMeterNum
  updateUsage(reading, index)
}

function requirePhoto({ reading, index, meter }: Entry) {
  const photos = meterField(reading, index, 'photoList')
  if (photos) photos.required = Number(isPhotoRequired(meter, tenantFlags()))
}

/** Some conditions bring the last reading along, or ask for a work order. */
async function followCondition({ meter, openWorkOrder }: Entry, takeBack: () => void) {
  const condition = chosenCondition(meter.thisReadCondition)
  const asksFor = (digit: string) => String(condition?.dictFlag ?? '').includes(digit)
  const turnsIntoOrders = flagOn(tenantFlags(), 'turnWorkOrderFlag')
  if (turnsIntoOrders && meter.workorderInfo && !asksFor('3')) {
    // Asked first: a reader who keeps the order keeps his reading, too.
    const question = { message: '确认取消创建的工单吗？', confirmButtonText: '是', cancelButtonText: '否' }
    if (!(await ask(question))) return takeBack()
    meter.workorderInfo = ''
  }
  if (asksFor('4')) Object.assign(meter, { thisMeterNum: meter.lastMeterNum, regulatedQuantity: 0 })
  else if (asksFor('2') && ULMBase.isEmpty(meter.thisMeterNum)) meter.thisMeterNum = meter.lastMeterNum
  if (!asksFor('4') && !getDoTaskTypeCanAdjust(condition)) meter.regulatedQuantity = ''
  if (turnsIntoOrders && asksFor('3')) openWorkOrder()
}

/**
 * Has a meter's figures follow what is typed, as long as its fields are there. What was loaded stays as it is: only
 * changes count. Answers how to end it.
 */
export function followEntries(entry: Entry) {
  const { reading, index, meter } = entry
  const stops: (() => void)[] = []
  const same = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

  for (const [name, isAccepted] of Object.entries(filters(meter))) {
    let accepted = meter[name]
    const follow = (value: unknown) => {
      if (!isAccepted(value)) return void (meter[name] = accepted ?? '')
      const isNew = !same(value, accepted)
      accepted = value
      if (!isNew) return
      if (name === 'thisMeterNum') followReading(entry)
      else if (name === 'regulatedQuantity') updateUsage(reading, index)
    }
    // After the drawing: the field must see the refused text before it sees it taken back.
    stops.push(watch(() => meter[name], follow, { flush: 'post' }))
  }

  requirePhoto(entry)
  const conditionOf = () => chosenCondition(meter.thisReadCondition)?.value
  let held = meter.thisReadCondition
  let isReverted = false
  const followChoice = async () => {
    const before = held
    held = meter.thisReadCondition
    requirePhoto(entry)
    if (isReverted) return void (isReverted = false)
    await followCondition(entry, () => {
      isReverted = true
      meter.thisReadCondition = before
    })
    updateUsage(reading, index)
    await nextTick()
    await aboutUsedChangeBlur(meter)
  }
  stops.push(watch(conditionOf, followChoice))
  stops.push(
    watch([() => meter.averageDosage?.[0]?.value, () => meter.overrangeFlag], () =>
      updateUsage(reading, index),
    ),
  )
  return () => stops.forEach((stop) => stop())
}
