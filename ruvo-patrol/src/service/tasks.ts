/*
 * Loads one patrol task with a single request and reshapes the answer for the map and the lists.
 * Lists that the server answers with null become empty ones, so that they can be walked through
 * without a check. What taskKind makes of the task and its template decides whether progress is
 * counted over points or over records.
 */
import { askServer } from '#framework'
import type { TaskWorld } from '../record/mapObjects'
import { taskKind } from '../record/taskKind'
import type { TaskArea, Id, Task, Template } from '../record/types'

interface Answer {
  patrolTask: Task & { teamName?: string; patrolArea?: TaskArea | null }
  hasSubTemplate: boolean
  patrolTemplate: Template
  patrolPointDetails: TaskWorld['points'] | null
  records: TaskWorld['records'] | null
  devBaseVos: TaskWorld['things'] | null
  issues: TaskWorld['issues'] | null
}

export type TaskDetail = Awaited<ReturnType<typeof loadTask>>

/** A task with all that its map and its lists show. */
export async function loadTask(id: Id) {
  const { result } = await askServer<Answer>({ url: '/app/getTaskRelevantInfoById', params: { id } })
  const { patrolTask: task, patrolTemplate: template, hasSubTemplate } = result
  const world: TaskWorld = {
    kind: taskKind(task, template),
    points: result.patrolPointDetails ?? [],
    records: result.records ?? [],
    things: result.devBaseVos ?? [],
    issues: result.issues ?? [],
  }
  // A point is done at status 1 exactly, a record at any status above 2. Records at 2, 3 and 4
  // give done 2 and open 1.
  const states = world.kind.isPointTask
    ? world.points.map(({ status }) => Number(status) === 1)
    : world.records.map(({ status }) => Number(status) > 2)
  const done = states.filter(Boolean).length
  return {
    task,
    template,
    hasSubTemplate,
    world,
    done,
    open: states.length - done,
    hasRecords: !!result.records,
  }
}
