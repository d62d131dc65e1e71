/*
 * Turns a task's data, the things of the visible area and a filter into the marks and lines that
 * Drawing shows. The task's own things go first, then those of the area, then points and issues;
 * the set of seen ids lets the first one shown win, so a device found in both keeps its role in
 * the task. Pipelines bring their fittings with them. Nothing is kept between calls: each builds a
 * whole scene.
 */
import { isShown, type MapFilter } from '../record/mapFilter'
import { Kind, type MapObject, type TaskWorld } from '../record/mapObjects'
import {
  isBend,
  isPipeline,
  middleOf,
  placeOf,
  type NetworkDevice,
  type Pipeline,
  type Place,
} from '../record/network'
import { stateLook } from '../record/taskKind'
import type { Id, PatrolRecord } from '../record/types'
import type { Line, Mark } from './drawing'
import { devicePicture, isKnown, pictures } from './pictures'

type Thing = NetworkDevice | Pipeline

interface Scene {
  marks: Mark<MapObject>[]
  lines: Line<MapObject>[]
}

/** Devices stand on their places: a danger or point that lies there leaves something of them to be tapped. */
const STANDING = { isUpright: true }

/** Labels tell the state only where somebody has to do something. */
function labelOf({ kind, thing, record, point }: MapObject) {
  const isPoint = kind === Kind.point
  if (!isPoint && !record) return undefined
  // Empty names count as missing, so the text falls from the record's name to the device's and at
  // last to the general word for a pipe.
  const name = (isPoint ? point?.name : record?.recordName || thing?.deviceName) || '管道'
  const { name: state, colour } = stateLook(isPoint, isPoint ? point?.status : record?.status)
  return { text: `${name}(${state})`, colour }
}

/** All that a map shows: the task's own objects, what the visible area has brought, and open hidden dangers. */
export function sceneOf(world: TaskWorld, area: Iterable<Thing>, filter: MapFilter): Scene {
  const { kind: task } = world
  const scene: Scene = { marks: [], lines: [] }
  const recordOf = new Map<Id, PatrolRecord>()
  // In a point task the map stays empty: the state belongs to the points there, and devices get
  // neither a label nor the kind with a record.
  if (!task.isPointTask) for (const record of world.records) recordOf.set(record.deviceId!, record)
  const pointAt = new Map(world.points.map((point) => [point.deviceId, point]))
  const seen = new Set<Id>()

  // Extras are spread last and so win over the label and the defaults. The key joins kind and id,
  // since a point and a device may have the same id.
  const mark = (object: MapObject, place: Place, image: string, more: Partial<Mark<MapObject>> = {}) =>
    scene.marks.push({
      key: `${object.kind}:${object.id}`,
      place,
      image,
      ...labelOf(object),
      data: { ...object, place },
      ...more,
    })

  const addDevice = (
    device: NetworkDevice,
    kind: MapObject['kind'],
    isOfArea: boolean,
    isPartOfPipe = false,
  ) => {
    const { id } = device
    // A lon that is missing, 0 or not a number means that the device has no place.
    if (seen.has(id) || !isKnown(device) || !Number(device.lon)) return
    const object: MapObject = { id, kind, thing: device, record: recordOf.get(id), isOfArea, isPartOfPipe }
    if (!isShown(object, filter, task)) return
    // Noted only after the filter has let the device through, so a hidden one doesn't block the
    // same id from a later source.
    seen.add(id)
    // Only a map without a task tells how precisely a device was measured.
    mark(object, placeOf(device), devicePicture(world.isPlain ? device : { ...device, fix: 0 }), STANDING)
  }

  const addPipeline = (pipeline: Pipeline, isOfArea: boolean) => {
    const { id, nodeDevs = [] } = pipeline
    const object: MapObject = { id, kind: Kind.pipeline, thing: pipeline, record: recordOf.get(id), isOfArea }
    if (seen.has(id) || !isShown(object, filter, task)) return
    seen.add(id)
    // Bends stay in the path, as they give the line its shape; they are left out only when the
    // marks are made.
    const path = nodeDevs.filter((node) => isOfArea || isKnown(node)).map(placeOf)
    scene.lines.push({ key: String(id), path, isFaulty: Number(pipeline.isFault) === 1, data: object })
    // Only a pipeline with a record gets a label, set at its middle as text without a picture. An
    // empty path has no middle and gets none.
    const middle = object.record && middleOf(path)
    if (middle) mark(object, middle, '')
    for (const node of nodeDevs) {
      if (isBend(node) || (isOfArea && Number(node.isFault) === 1)) continue
      // Only on the task's own pipelines does a fitting stand for a point, which then decides its
      // label and whether the filter shows it.
      const point = isOfArea ? undefined : pointAt.get(node.id)
      if (point) {
        const object: MapObject = { id: node.id, kind: Kind.deviceWithPoint, thing: node, point }
        if (isShown(object, filter, task)) mark(object, placeOf(node), devicePicture(node), STANDING)
      } else addDevice(node, isOfArea ? Kind.areaDevice : Kind.device, isOfArea, !isOfArea)
    }
  }

  const add = (thing: Thing, isOfArea: boolean) => {
    if (isPipeline(thing)) return addPipeline(thing, isOfArea)
    const own = recordOf.has(thing.id) ? Kind.deviceWithRecord : Kind.device
    addDevice(thing, isOfArea ? Kind.areaDevice : own, isOfArea)
  }
  // This order has to stay: were the area first, its things would claim the ids and the task's own
  // would be skipped.
  for (const thing of world.things) add(thing, false)
  for (const thing of area) add(thing, true)

  const devices = new Map(world.things.map((thing) => [thing.id, thing]))
  for (const point of task.isPointTask ? world.points : []) {
    const { id, deviceId, lon = 0, lat = 0, status } = point
    const object: MapObject = { id, kind: Kind.point, point, thing: devices.get(deviceId ?? '') }
    // A point without coordinates gets 0 for both and is left off the map.
    if (!Number(lon) || !Number(lat) || !isShown(object, filter, task)) continue
    const image = Number(status) === 1 ? pictures.checkedPoint : pictures.openPoint
    // Points at 1005 lie over issues at 1004, and both over devices, which get 1001 by default.
    mark(object, placeOf({ lon, lat }), image, { size: 28, zIndex: 1005 })
  }
  for (const group of world.issues) {
    const id = group.id ?? group.list[0]?.id ?? ''
    // Issues don't pass through the filter, so they stay visible whatever it hides.
    mark({ id, kind: Kind.issues, group }, placeOf(group), pictures.issue, { zIndex: 1004 })
  }
  return scene
}
