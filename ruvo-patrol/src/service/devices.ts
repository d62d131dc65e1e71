import { askServer, tellFailure } from '#framework'
import { Kind, type MapObject } from '../record/mapObjects'
import type { Attribute, Device, Id, PatrolPoint } from '../record/types'
import { listOf, resultOf } from './server'

/** What the server knows of a device, or of a pipeline. */
export const deviceDetails = (id: Id, kind?: MapObject['kind']) =>
  resultOf<Partial<Device> | null>(kind === Kind.pipeline ? '/app/queryPipeInfo' : '/app/queryDevInfo', {
    id,
  })

export const pointDetails = (id: Id) => resultOf<PatrolPoint>('/app/getPointInfoById', { id })

/** The same as `deviceDetails`, line by line. */
export const deviceAttributes = (id: Id) => listOf<Attribute>('/app/getDeviceDetail', { id })

/** Rejects for a code that stands for no device. */
export const deviceByCode = (id: string) =>
  askServer<Attribute[] | null>({ url: '/app/getDevInfoByQrcode', params: { id } })

/** What is known of a device or pipeline beyond what the map needs; a window can do without. */
export async function withDetails(object: MapObject): Promise<MapObject> {
  const { kind, id, thing } = object
  if (!thing || kind === Kind.point || kind === Kind.deviceWithPoint) return object
  const details = await deviceDetails(id, kind).catch(tellFailure)
  return details ? { ...object, thing: { ...thing, ...details, id, isDetailed: true } } : object
}
