import { isPipeline, placeOf, type NetworkDevice, type Pipeline, type Place } from './network'
import { isRejected } from './subTemplate'
import { stateLook, type StateLook, type TaskKind } from './taskKind'
import type { Id, Issue, PatrolPoint, PatrolRecord } from './types'

/** What a map shows, by the numbers that the hidden-danger report knows. */
export const Kind = {
  device: 1,
  point: 2,
  issues: 3,
  pipeline: 4,
  deviceWithPoint: 5,
  deviceWithRecord: 6,
  areaDevice: 7,
} as const

export interface IssueGroup {
  id?: Id
  lon: number | string
  lat: number | string
  issueName: string
  list: Issue[]
}

/** Something on the map that can be tapped. */
export interface MapObject {
  id: Id
  kind: (typeof Kind)[keyof typeof Kind]
  /** The device or pipeline, also the one that a point stands on. */
  thing?: NetworkDevice | Pipeline
  record?: PatrolRecord
  point?: PatrolPoint
  group?: IssueGroup
  /** It came with the visible area and goes with it. */
  isOfArea?: boolean
  /** A fitting on a pipeline that the task names: the pipeline has the record. */
  isPartOfPipe?: boolean
  place?: Place
}

/** What a task's map is drawn from. */
export interface TaskWorld {
  kind: TaskKind
  points: (PatrolPoint & { lon?: number | string; lat?: number | string })[]
  records: PatrolRecord[]
  /** What the task names itself. */
  things: (NetworkDevice | Pipeline)[]
  issues: IssueGroup[]
  /** There is no task: the map shows the network itself. */
  isPlain?: boolean
}

/** The object on the map that a device from a list, or from its code, stands for. */
export function objectOfDevice(device: NetworkDevice, { world }: { world: TaskWorld }): MapObject {
  const { id } = device
  const place = placeOf(device)
  const point = world.points.find(({ deviceId }) => deviceId === id)
  if (point && world.kind.isPointTask) return { id: point.id, kind: Kind.point, point, thing: device, place }
  const record = world.records.find(({ deviceId }) => deviceId === id)
  if (!world.kind.hasOwnDevices)
    return { id, kind: Kind.areaDevice, thing: device, record, place, isOfArea: true }
  return { id, kind: record ? Kind.deviceWithRecord : Kind.device, thing: device, record, place }
}

/** What can be done with an object. */
export type Action = 'patrol' | 'view' | 'execute' | 'audit' | 'report'

export interface ObjectView {
  title: string
  line: string
  address: string
  state?: StateLook
  isRejected: boolean
  actions: { text: string; action: Action }[]
}

const isDone = ({ status }: PatrolRecord) => Number(status) > 2

/** What is offered for a record, or for an object that has none yet. */
function recordActions({ kind, thing, record }: MapObject, task: TaskKind, isReporting: boolean) {
  const isCounted =
    !task.isPointTask && (kind === Kind.pipeline || kind === Kind.deviceWithRecord || !task.isForPipes)
  if (!isCounted || !thing || kind === Kind.device) return []
  const execute = { text: '执行', action: 'execute' as const }
  if (!record) return task.hasOwnDevices ? [] : [execute]
  if (isDone(record)) return [{ text: '查看', action: 'view' as const }]
  return isReporting ? [] : [execute]
}

function pointActions({ point }: MapObject, isReporting: boolean): ObjectView['actions'] {
  if (!point) return []
  if (Number(point.status) === 1) return [{ text: '查看', action: 'view' }]
  return isReporting ? [] : [{ text: '巡检', action: 'patrol' }]
}

/** What the window over an object says and offers. While a danger is reported, its place is chosen and nothing else. */
export function viewOf(object: MapObject, task: TaskKind, isReporting = false): ObjectView {
  const { kind, thing, record, point } = object
  const isPoint = kind === Kind.point || kind === Kind.deviceWithPoint
  const hasState = isPoint || (!task.isPointTask && !(kind === Kind.areaDevice && task.isForPipes))
  const wasRejected = !!record && isRejected(record)
  const actions = isPoint ? pointActions(object, isReporting) : recordActions(object, task, isReporting)
  if (wasRejected) actions.push({ text: '查看审核详情', action: 'audit' })
  if (task.isDaily) actions.push({ text: isReporting ? '确定并开始隐患上报' : '隐患上报', action: 'report' })
  const name = kind === Kind.point ? point?.name : thing?.deviceName
  const recordName = kind === Kind.deviceWithRecord && !task.isPointTask && record?.recordName
  const type = thing?.deviceTypeDesc ?? (thing && isPipeline(thing) ? '管道' : '')
  return {
    title: recordName || name || '',
    line: kind === Kind.deviceWithPoint ? '' : type,
    address: (isPoint && point?.address) || thing?.address || '',
    state: hasState ? stateLook(isPoint, isPoint ? point?.status : record?.status) : undefined,
    isRejected: wasRejected,
    actions,
  }
}
