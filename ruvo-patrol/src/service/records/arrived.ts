import { askServer } from '#framework'
import { holds } from '../../record/content'
import type { RecordParams } from '../../record/opening'
import type { TemplateItem } from '../../record/types'
import { loadTask } from '../tasks'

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
