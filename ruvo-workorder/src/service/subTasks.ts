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

function sentValues(cache: SubTaskCache, task: SubTask, maxPhotoTime?: string) {
  const { taskTypeId, taskTypeName, workerId, taskId, offlineStatus } = task
  const values = Utils.getTemplatesData(cachedFields(cache, task.templetType), task)
  for (const key of ['meterNo', 'oldMeterNo']) {
    if (String(values[key] ?? '').includes(NO_NUMBER)) values[key] = ''
  }
  const ids = { taskTypeId, taskTypeName, workerId, ...(offlineStatus === 'update' && { taskId }) }
  return JSON.stringify({ ...values, ...ids, ...(maxPhotoTime && { maxPhotoTime }) })
}

const FAILED = { failed: '任务信息提交失败！', unanswered: '网络异常，请稍后再试' }

/** Tells the server of one record, which then counts as the server's own. */
export async function sendTask(cache: SubTaskCache, task: SubTask, workerId: Id, maxPhotoTime?: string) {
  const { offlineStatus: change, taskId, taskTypeId } = task
  const isGone = change === 'delete'
  const params = isGone
    ? { workerId, taskId, taskTypeId }
    : { reqJson: sentValues(cache, task, maxPhotoTime) }
  const { result } = await askServer({ url: `/workorder/mobile/task/${change}`, params }, FAILED)
  if (isGone) task.isOfflineSubmit = true
  else task.offlineStatus = 'origin'
  if (change === 'insert') task.taskId = result?.taskId
}
