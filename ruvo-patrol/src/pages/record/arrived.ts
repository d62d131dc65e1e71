import { askServer } from '#framework'
import { readContent } from '../../records/content'
import type { RecordParams } from '../../records/open'
import { loadTask } from '../../taskDetail'
import type { TemplateItem } from '../../types'

const answersOf = (forms: TemplateItem[][]) =>
  forms.flatMap((items, at) =>
    items.map(({ nameEn, subGroup, value }): [string, string] => [
      `${at} ${Number(subGroup) || 0} ${nameEn}`,
      String(value ?? ''),
    ]),
  )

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
  if (isStep ? Number(result.status) !== 2 : Number(result.status) < 3) return undefined
  const stored = new Map(answersOf((await readContent(result.recordContent)).forms))
  if (!answersOf(sent).every(([name, answer]) => stored.get(name) === answer)) return undefined
  return { isTaskDone: Number(task.status) > 2 }
}
