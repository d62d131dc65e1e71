/*
 * Carries out what an inspector can do about a customer or a whole visit apart from filling in the
 * form: link to the signing page, fetch the meters anew, revoke, blacklist, or give up a casual
 * visit. Requests to change something on the server are made only after a question or popup. Most
 * run inside the screen's `sendOnce()`, and success is told after the awaited call, so a failing
 * call skips the toast and what follows it.
 */
import { asModel, openStore, tellFailure, toast, ulmic } from '#framework'
import { blacklist, productSettings } from '#shared'
import { ask, flagExtra, flagOn } from '#ui'
import { markRaw } from 'vue'
import { TaskRecordCacheModel, TaskRecordModel } from '../../models'
import { wrapMeter } from '../../record/fromServer'
import type { Meter } from '../../record/types'
import { tenantFlags } from '../../state'
import { cancelOneOff } from '../../service/oneOffRecord'
import { call } from '../../service/server'
import { forget } from './keeping'
import type { RecordScreen } from './screen'
import { isEditable, type Inspection } from './visit'

/** The page on which the customer signs on his own phone. */
export function signingLink({ item }: Inspection) {
  const { userInfo, tenantInfo } = ulmic.store.state.tolvar
  const base = flagExtra(tenantFlags(), 'qrUserSignBaseConfig').domainName || productSettings.signingPage
  // Missing values become empty strings, as URLSearchParams would otherwise write the word
  // "undefined" or "null" into the link.
  const query = new URLSearchParams({
    id: String(item.taskRecordId ?? ''),
    n: userInfo.accountNo ?? '',
    type: userInfo.accountType ?? '',
    v: String(ulmic.const.version ?? ''),
    t: tenantInfo.tenantId ?? '',
  })
  return `${base}/#/sign?${query}`
}

/** Corrections that are still to be sent outlast the server's list; the rest is no change of the record. */
async function takeMeters(visit: Inspection, meters: Meter[]) {
  const { item, origin } = visit
  // Keys are strings so that an id matches whether it comes as 7 or '7'. With meter 7 corrected
  // and the server sending 7 and 9, the entry for 7 stays as it is and 9 is wrapped anew.
  const corrected = new Map(
    (item.meterList ?? [])
      .filter(({ data }) => data.isUpdateInfo)
      .map((entry) => [String(entry.meterId), entry]),
  )
  item.meterList = meters.map((meter) => corrected.get(String(meter.meterId)) ?? wrapMeter(meter))
  // The origin gets the server's meters without the corrections, so a comparison with it still
  // shows these as changes, but not the refresh itself.
  visit.origin = markRaw(asModel(TaskRecordCacheModel, { ...origin, meterList: meters.map(wrapMeter) }))
  const store = openStore()
  const downloaded = await store.get(asModel(TaskRecordModel, { taskRecordId: item.taskRecordId }))
  // The downloaded record holds the meters unwrapped, unlike the form. Without the check, a record
  // of nothing but meters would be put in the store.
  if (downloaded) await store.put(asModel(TaskRecordModel, { ...downloaded, meterList: meters }))
}

export const refreshMeters = (visit: Inspection, screen: RecordScreen) =>
  screen.sendOnce(async () => {
    const { userNo, addressId } = visit.item
    const params = { dataType: 0, startPage: 0, userNo, addressId }
    const { result } = await call<Meter[] | null>('syncUser/syncSingleUser', params)
    await takeMeters(visit, result ?? [])
    toast.success('更新成功')
    return isEditable(visit) ? screen.balanceRefresh() : undefined
  })

export async function revoke({ item }: Inspection, screen: RecordScreen) {
  if (!(await ask({ message: '确认撤回已执行安检单？' }))) return
  await screen.sendOnce(async () => {
    await call('recordRevoke', { taskRecordId: item.taskRecordId })
    toast.success('撤回成功')
    // The way back is handed to `sendOnce()` as a function instead of being taken here.
    return () => screen.ulmBackPage()
  })
}

export async function pullBlack({ item }: Inspection, screen: RecordScreen) {
  // With this flag the popup takes over, and neither the question nor the request below is
  // reached.
  if (flagOn(tenantFlags(), 'syncBlackListToPreFlag')) return screen.openPopup('pullBlack')
  if (!(await ask({ message: '确定拉黑吗？' }))) return
  await screen.sendOnce(async () => {
    await blacklist({ userNo: item.userNo ?? '' })
    toast.success('拉黑成功！')
  })
}

/** A visit outside any plan is there only as long as somebody works on it. Answers whether it was given up. */
export async function giveUpCasual(visit: Inspection) {
  const { item, cancellation } = visit
  if (!(await ask({ message: '是否放弃安检' }))) return false
  const endLoading = toast.loading()
  try {
    // The cancellation has to succeed first: if it fails, the draft is not forgotten and the
    // answer is false.
    await cancelOneOff(item.taskRecordId!, cancellation)
    item.editFlag = false
    await forget(visit)
    return true
  } catch (failure) {
    tellFailure(failure)
    return false
  } finally {
    endLoading()
  }
}
