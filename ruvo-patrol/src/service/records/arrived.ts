import { askServer } from '#framework'
import { holds, type Answers } from '../../record/content'
import type { RecordParams } from '../../record/opening'
import { isRejected } from '../../record/subTemplate'
import type { Id } from '../../record/types'
import { loadTask } from '../tasks'

/** What goes out of a record. */
export interface SentContent {
  answers: Answers
  /** The hidden dangers that are reported with it, as text. */
  dangers: string
  /** It is not finished yet. */
  isStep: boolean
}

/** A record that the server has got although the answer was lost, and the dangers that came with it. */
export interface ArrivedRecord {
  id: Id
  dangers: string
}

export interface Outcome {
  isTaskDone: boolean
  arrived?: ArrivedRecord
}

/**
 * Has a sending arrived whose answer got lost? Then the server has a record that says just the same, times included.
 * One that the audit has sent back said so before.
 */
export async function findSent(
  params: RecordParams,
  { answers, dangers, isStep }: SentContent,
): Promise<Outcome | undefined> {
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
  if (!isThere || isRejected(result) || !(await holds(result.recordContent, answers))) return undefined
  return { isTaskDone: Number(task.status) > 2, arrived: { id, dangers } }
}
