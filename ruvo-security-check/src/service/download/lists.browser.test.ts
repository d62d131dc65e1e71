/*
 * Runs the downloads of the two lists and the clearing of a plan against a real store in the
 * browser. Rows are put into the store directly, then the functions run and what is left is
 * counted. The app and its world are started in the first test only, so the later ones depend on
 * it having run.
 */
import { openStore, ulmic } from '#framework'
import { startApp } from '#testing'
import { expect, test } from 'vitest'
import { behave, enterWorld } from '../../../../framework/src/net/samples'
import { RepairModel, SafecheckStateExecCountModel, TaskRecordModel } from '../../models'
import { urls } from '../../urls'
import { downloadAuditReject, downloadProblem } from './lists'
import { clearPlan, countList, countProblems, countRejected } from './stored'

test('a list that the server does not answer for stays on the device', async () => {
  enterWorld('download-lists')
  await startApp({ screens: { Home: { render: () => null } }, config: { UrlConfigDictory: urls } })
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', `checker-${Date.now()}`)
  await openStore().putAll(RepairModel, [{ taskRecordId: 1, handleState: 1, index: 0 }])
  await openStore().putAll(TaskRecordModel, [{ taskRecordId: 2, auditState: 3, auditRejectIndex: 0 }])

  await behave({ outcome: 'error' })
  const arrived = () => undefined
  await expect(downloadProblem(arrived)).rejects.toThrow('未整改下载失败（获取总数）')
  await expect(downloadAuditReject({}, arrived)).rejects.toThrow('审核驳回下载失败（获取总数）')
  // Both rows survive because `downloadList` hands its `clear` over as `onCount`, and a count that
  // fails never gets that far.
  expect([await countProblems(), await countRejected()]).toEqual([1, 1])
})

test('a plan leaves the device with its counts, and takes no other plan’s', async () => {
  const place = { housingEstateId: 'E1', buildingNo: '3', unitNo: '', safecheckState: '3', index: 0 }
  // The two rows differ in nothing but `planId`, so a deletion that went by the place alone would
  // take both.
  const counts = [1, 2].map((planId) => ({ ...place, planId, execCount: 4 }))
  await openStore().putAll(SafecheckStateExecCountModel, counts)
  await clearPlan({ planId: 1 })
  const left = await openStore().find<SafecheckStateExecCountModel>(SafecheckStateExecCountModel)
  expect(left.map(({ planId }) => planId)).toEqual([2])
})

test('rows that came by looking at a list are no download of it', async () => {
  await behave()
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', `onlooker-${Date.now()}`)
  await openStore().putAll(TaskRecordModel, [{ taskRecordId: 2, auditState: 3, auditRejectIndex: 0 }])
  // The row is in the store, yet the list counts 0 until `downloadAuditReject` has come to its
  // last step, `markList`.
  expect(await countList('rejected', 1)).toBe(0)
  await downloadAuditReject({}, () => undefined)
  expect(await countList('rejected', 1)).toBe(1)
})
