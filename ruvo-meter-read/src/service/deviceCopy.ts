import { formatTime, openStore, type RequestFailure } from '#framework'
import { MeterReadPlanModel, PlanDownloadModel, TaskRecordModel } from '../models'
import type { Id, Plan } from '../record/types'
import { PREFIX } from '../state'
import { call } from './server'

const ALL = 10_000

/** "2024-05". */
export const getNowMonth = () => formatTime(Date.now(), 'YYYY-MM')

/** States in which nothing can be read for a plan any more. */
const CLOSED = [4, 6, 7, 99]
const GONE = '800001'

export const askForPlan = (taskId: Id) =>
  call<Plan | ''>(
    'task/getTaskById',
    { taskId },
    { force: true, texts: { failed: '更新计划失败,', unanswered: '更新计划失败' } },
  )

/** Takes a plan's customers off the device; what a reader has typed for them stays. */
export async function clearCustomers(taskId: Id) {
  const store = openStore(PREFIX)
  await store.delete(new PlanDownloadModel({ taskId }))
  await store.deleteFound(TaskRecordModel, { taskId })
}

export const countCustomers = (taskId: Id) => openStore(PREFIX).count(TaskRecordModel, { taskId })

/** Notes for the lists how much of a plan is on the device. */
export async function markDownload(taskId: Id, download = 0) {
  const store = openStore(PREFIX)
  const mark = new PlanDownloadModel({ taskId, download })
  await (download ? store.put(mark) : store.delete(mark))
}

export async function downloadsOf(): Promise<Record<Id, number>> {
  const stored = await openStore(PREFIX)
    .find<PlanDownloadModel>(PlanDownloadModel)
    .catch(() => [])
  return Object.fromEntries(stored.map(({ taskId, download }) => [taskId, download]))
}

async function forget(taskId: Id) {
  await clearCustomers(taskId)
  await openStore(PREFIX).delete(new MeterReadPlanModel({ taskId }))
}

/** Whether the server has closed a plan; without a clear answer it has not. */
async function isClosed(taskId: Id) {
  try {
    const { result } = await askForPlan(taskId)
    return result === '' || CLOSED.includes(Number(result?.taskState))
  } catch (failure) {
    return (failure as RequestFailure).response?.responseCode === GONE
  }
}

const plansHere = () => openStore(PREFIX).find<Plan>(MeterReadPlanModel)

/** Where the work goes month by month, other months' plans leave the device. */
export async function cleanMonths() {
  const params = { startNum: 0, pageSize: ALL, finished: 0, meterreadPeriod: getNowMonth() }
  const answer = await call<Plan[] | null>('task/page', params, { force: true }).catch(() => undefined)
  if (!answer) return
  const current = new Set((answer.result ?? []).map(({ taskId }) => String(taskId)))
  const held = [...(await plansHere()).map(({ taskId }) => taskId), ...Object.keys(await downloadsOf())]
  for (const taskId of new Set(held.map(String))) if (!current.has(taskId)) await forget(taskId)
}

/** Plans that were closed meanwhile leave the device with their customers. */
export async function cleanPlans() {
  const ids = (await plansHere()).map(({ taskId }) => taskId)
  const closed = await Promise.all(ids.map(isClosed))
  for (const [at, taskId] of ids.entries()) if (closed[at]) await forget(taskId)
}
