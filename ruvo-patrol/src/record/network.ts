import type { Id } from './types'

/** A device of the gas network as the maps get it. */
export interface NetworkDevice {
  id: Id
  deviceType: number | string
  /** The kind of fitting of a node; -1: only a bend of the line. */
  nodeType?: number | string
  lon: number | string
  lat: number | string
  isFault?: number | string
  sp?: number | string
  fix?: number | string
  deviceName?: string
  deviceTypeDesc?: string
  address?: string
  addressRemark?: string
  /** 2: its record was rejected in the audit. */
  auditStatus?: number
  /** All that the server knows of it is here, not only what maps need. */
  isDetailed?: boolean
}

/** `deviceType` is 0. */
export interface Pipeline extends Omit<NetworkDevice, 'lon' | 'lat'> {
  nodeDevs?: NetworkDevice[]
  district?: string
}

export type Place = [lng: number, lat: number]

export const isPipeline = (thing: NetworkDevice | Pipeline): thing is Pipeline =>
  Number(thing.deviceType) === 0

export const placeOf = ({ lon, lat }: Pick<NetworkDevice, 'lon' | 'lat'>): Place => [Number(lon), Number(lat)]

export const isBend = ({ deviceType, nodeType }: NetworkDevice) =>
  Number(deviceType) === 4 && Number(nodeType) === -1

/** Where a line's label stands: at its middle vertex, or between the two in the middle. */
export function middleOf(path: Place[]): Place | undefined {
  const at = path.length / 2
  if (path.length % 2) return path[Math.floor(at)]
  const [before, behind] = [path[at - 1], path[at]]
  return before && [(before[0] + behind[0]) / 2, (before[1] + behind[1]) / 2]
}
