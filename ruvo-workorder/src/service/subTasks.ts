import { askServer, deliver, formatTime, ULMBase } from '#framework'
import { flattenUnits, Utils, type TemplateField, type TemplateGroup } from '#ui'
import { NO_NUMBER } from '../record/meters'
import type { Id, SubTask, SubTaskCache } from '../record/types'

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

function valuesOf(cache: SubTaskCache, task: SubTask): Values {
  const values = Utils.getTemplatesData(cachedFields(cache, task.templetType), task)
  for (const key of ['meterNo', 'oldMeterNo']) {
    if (String(values[key] ?? '').includes(NO_NUMBER)) values[key] = ''
  }
  return values
}

const FAILED = { failed: '任务信息提交失败！', unanswered: '网络异常，请稍后再试' }

type Values = Record<string, unknown>

/** A new record whose answer got lost: the one that the device doesn't know, with the values that were `sent`. */
async function findArrived(cache: SubTaskCache, taskTypeId: Id, workerId: Id, sent: Values) {
  const url = '/workorder/mobile/task/selectList'
  const { result } = await askServer<{ list?: SubTask[] } | null>(
    { url, params: { workerId, taskTypeId } },
    FAILED,
  )
  const known = (cache.value[taskTypeId] ?? []).map(({ taskId }) => String(taskId))
  const texts = Object.entries(sent).filter(([, value]) => !!value && typeof value !== 'object')
  const arrived = result?.list?.find(
    (record) =>
      texts.length > 0 &&
      !known.includes(String(record.taskId)) &&
      texts.every(([key, value]) => String(record[key]) === String(value)),
  )
  return arrived?.taskId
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
  const { taskTypeId, taskTypeName } = task
  const query = (params: Record<string, unknown>) =>
    askServer({ url: `/workorder/mobile/task/${task.offlineStatus}`, params }, FAILED)
  const find = (sent: Values) => findArrived(cache, taskTypeId, workerId, sent)
  if (task.offlineStatus === 'delete') {
    const { sent } = task.attempt ?? {}
    // One that was new may have arrived without an answer, or not at all.
    const taskId = task.taskId ?? (sent && (await find(JSON.parse(sent))))
    if (taskId) await query({ workerId, taskId, taskTypeId })
    task.isOfflineSubmit = true
    return keep()
  }
  const values = valuesOf(cache, task)
  const send = () => {
    const ids = { taskTypeId, taskTypeName, workerId, taskId: task.taskId }
    return query({ reqJson: JSON.stringify({ ...values, ...ids, ...(maxPhotoTime && { maxPhotoTime }) }) })
  }
  if (task.offlineStatus === 'insert') {
    task.attempt ??= {}
    task.taskId = await deliver<Id | undefined, Values>({
      attempt: task.attempt,
      content: values,
      find: (_attempt, sent) => find(sent),
      // What was changed since is an update of it.
      correct: (taskId) => Object.assign(task, { taskId, offlineStatus: 'update' }),
      async send() {
        const { result } = await send()
        return task.taskId ?? result?.taskId
      },
    })
  } else await send()
  delete task.attempt
  task.offlineStatus = 'origin'
  await keep()
}
