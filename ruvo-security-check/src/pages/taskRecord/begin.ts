/*
 * Takes the inspector from a loaded record to the point where he can work, asking what must be
 * settled on the way. The steps run in order: signature, clock, attendance, an overdue draft, the
 * silent meter. Each wait may outlast his stay on the record, so `isHere` is asked again before
 * anything more is shown. Only the question about materials runs beside this chain.
 */
import { toast, ulmic } from '#framework'
import { noteMaterialCheck } from '#shared'
import { ask, choose, flagOn, tell } from '#ui'
import { tenantFlags } from '../../state'
import { mustClockIn, takeLeftSignature } from './handOff'
import { forget } from './keeping'
import { locate } from './photoMarks'
import { askAboutSilentMeter } from './questions'
import type { RecordScreen } from './screen'
import { lookAround } from './sideQueries'
import { isEditable, type Inspection } from './visit'
import { toMaterials } from './ways'

type IsHere = () => boolean

async function askForMaterials(visit: Inspection, screen: RecordScreen, isHere: IsHere) {
  const isAgreed = await ask({ message: '是否立即查验物料', stillHolds: isHere })
  if (!isHere()) return
  // Noted whatever the answer was, but not if he has left the record meanwhile.
  noteMaterialCheck(visit.item.taskRecordId)
  if (isAgreed) screen.leaveFor(toMaterials(visit, true))
}

async function clockIn(screen: RecordScreen, isHere: IsHere) {
  if (ulmic.runtime.env.isDev) return toast.show('需签到')
  // The way back closes the notice, and is no way past it.
  while (isHere()) {
    if (!(await tell({ title: '请先签到', confirmButtonText: '去签到' }))) continue
    return screen.ulmOpenPage({ name: 'COAttendance', params: { from: 'safecheck' } })
  }
}

/** Whether the inspector goes on with a draft that the server's record has left behind. */
async function isOverdueWanted() {
  const goesOn = await choose({
    title: '当前存在过期的暂存数据',
    message: '是否清除暂存重新录入？\n如果继续将存在无法提交的风险',
    confirmButtonText: '继续',
    cancelButtonText: '删除缓存',
  })
  // Only an explicit false deletes the draft; any other answer goes on with it, so nothing is lost
  // by accident.
  return goesOn !== false
}

/** The record is there; the inspector can work. `isHere`: he still looks at it. */
export async function begin(visit: Inspection, screen: RecordScreen, isHere: IsHere) {
  visit.isReady = true
  locate(visit)
  // Not awaited, so a slow answer does not hold up the signature or the clock.
  lookAround(visit).then((isMaterialCheckDue) => {
    if (isMaterialCheckDue && isHere()) askForMaterials(visit, screen, isHere)
  })
  // Settled before the signature is taken over, so whatever that changes in the record does not
  // decide whether the clock starts.
  const isFormOpen = isEditable(visit) && !visit.item.isPrinted
  await takeLeftSignature(visit)
  if (!isHere()) return
  if (isFormOpen && !flagOn(tenantFlags(), 'manualTimeForSafecheck')) visit.isTiming = true
  if (await mustClockIn(visit)) await clockIn(screen, isHere)
  if (!isHere()) return
  const isForcedOut = flagOn(tenantFlags(), 'forceSubmissionOfExpiredData')
  // The question stands last, so it is put only when the tenant's flag is set and an editable
  // draft is overdue. If the draft is deleted, `turnTo` takes over and the silent meter is not
  // asked about.
  if (isForcedOut && isEditable(visit) && visit.isOverdue && !(await isOverdueWanted())) {
    await forget(visit)
    return screen.turnTo()
  }
  if (isHere()) await askAboutSilentMeter(visit)
}
