import { placeOf, type NetworkDevice } from './network'
import { Kind, type MapObject } from './objects'
import type { TaskDetail } from '../taskDetail'

/** The object on the map that a device from a list, or from its code, stands for. */
export function objectOfDevice(device: NetworkDevice, { world }: TaskDetail): MapObject {
  const { id } = device
  const place = placeOf(device)
  const point = world.points.find(({ deviceId }) => deviceId === id)
  if (point && world.kind.isPointTask) return { id: point.id, kind: Kind.point, point, thing: device, place }
  const record = world.records.find(({ deviceId }) => deviceId === id)
  if (!world.kind.hasOwnDevices)
    return { id, kind: Kind.areaDevice, thing: device, record, place, isOfArea: true }
  return { id, kind: record ? Kind.deviceWithRecord : Kind.device, thing: device, record, place }
}
