import { askServer } from '#framework'
import { holds } from '../../records/content'
import type { RecordParams } from '../../records/open'
import { loadTask } from '../../taskDetail'
import type { TemplateItem } from '../../types'

/**
 * Has a sending arrived whose answer got lost? Then the server has a record that says just the same, times included.
 * A second one would report its dangers again.
 */
export async function findSent(params: RecordParams, sent: TemplateItem[][], isStep: boolean) {
  const { task, world } = await loadTask(params.taskId)
  const ofDevice = world.records.find(({ deviceId }) => String(deviceId) === String(params.deviceId))
  const id = params.recordId ?? ofDevice?.id
  if (!id) return undefined
  const { result } = await askServer({
    url: '/app/record/getRecordByIdMobile',
    params: { id },
    method: 'get',
  })
  const isThere = isStep ? Number(result.status) === 2 : Number(result.status) > 2
  if (!isThere || !(await holds(result.recordContent, sent))) return undefined
  return { isTaskDone: Number(task.status) > 2 }
}
