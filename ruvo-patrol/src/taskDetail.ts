/*
 * Asks the server for a task with its map objects, and for the device types and districts that are
 * offered as check options. loadTask puts empty lists in place of null ones before it counts, so a
 * task without points or records has 0 done and 0 open. No failure is caught here: a request that
 * fails rejects to the caller.
 */
import { askServer } from '#framework'
import type { CheckOption } from './components/map/checkGroup.vue'
import { NO_DISTRICT } from './map/filter'
import type { TaskWorld } from './map/scene'
import type { TaskArea } from './map/taskArea'
import { taskKind } from './map/taskKind'
import { listOf, resultOf } from './questions'
import type { Id, Task, Template } from './types'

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
  const states = world.kind.isPointTask
    ? world.points.map(({ status }) => Number(status) === 1)
    : world.records.map(({ status }) => Number(status) > 2)
  const done = states.filter(Boolean).length
  // hasRecords looks at the raw answer, because world.records no longer tells null from an empty
  // list: [] gives true, null gives false.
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

export async function deviceTypes(): Promise<CheckOption[]> {
  const found = await resultOf<{
    deviceType?: { deviceTypeValue: string; deviceTypeName: string }[]
  } | null>('/app/getDeviceTypeList', {}, 'post')
  // The values are declared as text and become numbers here, "3" turning into 3; an answer of null
  // gives no options.
  return (found?.deviceType ?? []).map(({ deviceTypeValue, deviceTypeName }) => ({
    value: Number(deviceTypeValue),
    name: deviceTypeName,
  }))
}

export async function districts(): Promise<CheckOption[]> {
  const found = await listOf<{ districtValue: Id; districtName: string }>('/app/getDistrictList', {}, 'post')
  const named = found.map(({ districtValue, districtName }) => ({ value: districtValue, name: districtName }))
  // This entry is added after the server's districts, so it can be chosen even when the server
  // names none.
  return [...named, { value: NO_DISTRICT, name: '未知区域' }]
}
