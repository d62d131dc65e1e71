import { askServer, formatTime, ULMBase } from '#framework'
import { flattenUnits, Utils, type TemplateField, type TemplateGroup } from '#ui'
import type { Id, SubTask, SubTaskCache } from '../record/types'

/** A meter without a number is chosen by this mark, and sent without one. */
export const NO_NUMBER = 'meterNoIsNull'

export async function loadGroups(cache: SubTaskCache, templetType: Id): Promise<TemplateGroup[]> {
  if (!cache.templet[templetType]) {
    const { result } = await askServer({ url: '/workorder/mobile/templet/show', params: { templetType } })
    cache.templet[templetType] = JSON.stringify(result ?? [])
  }
  return ULMBase.tryGetJson(cache.templet[templetType])
}

export async function loadRecords(cache: SubTaskCache, workerId: Id, taskTypeId: Id): Promise<SubTask[]> {
  if (!cache.selectList[taskTypeId]) {
    const url = '/workorder/mobile/task/selectList'
    const { result } = await askServer({ url, params: { workerId, taskTypeId } })
    cache.selectList[taskTypeId] = JSON.stringify(result ?? {})
  }
  return ULMBase.tryGetJson(cache.selectList[taskTypeId]).list ?? []
}

/** The fields of a kind of sub-task, as far as its form is on the device. */
export const cachedFields = (cache: SubTaskCache, templetType: Id): TemplateField[] => {
  const groups: TemplateGroup[] = ULMBase.tryGetJson(cache.templet[templetType] ?? '[]')
  return flattenUnits(groups.flatMap(({ templetDetailList }) => templetDetailList))
}

const ORDER = ['delete', 'update', 'insert']

/** What the server doesn't know yet, in the order in which it is told. */
export const unsentTasks = (cache?: SubTaskCache) =>
  Object.values(cache?.value ?? {})
    .flat()
    .filter(({ offlineStatus, isOfflineSubmit }) => ORDER.includes(offlineStatus) && !isOfflineSubmit)
    .sort((a, b) => ORDER.indexOf(a.offlineStatus) - ORDER.indexOf(b.offlineStatus))

export const formatPhotoTime = (time?: number | string) =>
  time ? formatTime(time, 'YYYY-MM-DD HH:mm:ss') : undefined

function valuesOf(cache: SubTaskCache, task: SubTask): Record<string, unknown> {
  const values = Utils.getTemplatesData(cachedFields(cache, task.templetType), task)
  for (const key of ['meterNo', 'oldMeterNo']) {
    if (String(values[key] ?? '').includes(NO_NUMBER)) values[key] = ''
  }
  return values
}

const FAILED = { failed: '任务信息提交失败！', unanswered: '网络异常，请稍后再试' }

/**
 * A new record may have arrived although its answer got lost, or the app ended before: then the server has one that
 * the device doesn't know, with the values that were sent.
 */
async function findArrived(cache: SubTaskCache, { taskTypeId, tried }: SubTask, workerId: Id) {
  const url = '/workorder/mobile/task/selectList'
  const { result } = await askServer<{ list?: SubTask[] } | null>(
    { url, params: { workerId, taskTypeId } },
    FAILED,
  )
  const known = (cache.value[taskTypeId] ?? []).map(({ taskId }) => String(taskId))
  const texts = Object.entries(tried!).filter(([, value]) => !!value && typeof value !== 'object')
  return result?.list?.find(
    (record) =>
      !known.includes(String(record.taskId)) &&
      texts.every(([key, value]) => String(record[key]) === String(value)),
  )
}

interface Sending {
  workerId: Id
  maxPhotoTime?: string
  /** Writes the draft. */
  keep: () => Promise<unknown>
}

/** Tells the server of one record, which then counts as the server's own. */
export async function sendTask(
  cache: SubTaskCache,
  task: SubTask,
  { workerId, maxPhotoTime, keep }: Sending,
) {
  const arrived = task.tried && (await findArrived(cache, task, workerId))
  if (arrived) Object.assign(task, { taskId: arrived.taskId, offlineStatus: 'update' })
  const { offlineStatus: change, taskId, taskTypeId, taskTypeName } = task
  let params: Record<string, unknown> = { workerId, taskId, taskTypeId }
  if (change !== 'delete') {
    const values = valuesOf(cache, task)
    if (change === 'insert') {
      task.tried = values
      await keep()
    }
    const ids = { taskTypeId, taskTypeName, workerId, ...(change === 'update' && { taskId }) }
    params = { reqJson: JSON.stringify({ ...values, ...ids, ...(maxPhotoTime && { maxPhotoTime }) }) }
  }
  const { result } = await askServer({ url: `/workorder/mobile/task/${change}`, params }, FAILED)
  if (change === 'delete') task.isOfflineSubmit = true
  else task.offlineStatus = 'origin'
  if (change === 'insert') task.taskId = result?.taskId
  delete task.tried
  await keep()
}
