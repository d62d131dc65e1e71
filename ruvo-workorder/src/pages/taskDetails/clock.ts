import { flagExtra } from '#ui'
import { isOn, tenantFlags } from '../../state'
import { workedTime } from '../../record/workTime'
import { askOrder, now } from '../../service/order'
import { isExecuting, type Visit } from './visit'

/** A second press so soon is the rest of the first. */
const PRESSED_AGAIN = 1000
let pressedAt = 0

export const countsTime = () => isOn('woExecuteTimeConsumFlag')

/** Where the tenant counts the time, the form is open while it runs. */
export const isEditable = (visit: Visit) => isExecuting(visit) && (!countsTime() || visit.isCounting)

export function showTime(visit: Visit) {
  const { order, form, clock } = visit
  if (!isExecuting(visit)) {
    clock.seconds = Number(order.costTime ?? 0)
    return
  }
  const startsItself = flagExtra(tenantFlags(), 'woExecuteTimeConsumFlag').isAutoStart === true
  const { isRunning, seconds } = workedTime(form, startsItself)
  visit.isCounting = isRunning
  clock.seconds = seconds
  // Without a start of its own, the time would begin anew at every return.
  if (countsTime() && isRunning && !form.startTime) form.manualStartTime ||= now()
}

export function toggleClock(visit: Visit) {
  if (Date.now() - pressedAt < PRESSED_AGAIN) return
  pressedAt = Date.now()
  const { form } = visit
  if (visit.isCounting) form.costTimes = workedTime(form, true).seconds
  form.manualTimeFlag = !visit.isCounting
  form.manualStartTime = form.manualTimeFlag ? now() : ''
  const more = { type: form.manualTimeFlag ? 1 : 2, timeStr: now() }
  askOrder('saveTimeKeepRecord', form.id, more).catch(() => {})
  showTime(visit)
}
