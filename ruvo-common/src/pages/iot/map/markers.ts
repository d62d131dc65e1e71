/*
 * Builds the markers that a map draws, for a plain position, for the user's own and for a device.
 * They differ in image and anchor, and the one for a device also carries its data along.
 */
import type { MapMarker } from '#ui'
import me from '../../../assets/me.svg'
import type { IotDeviceIds } from '../../../components/iotDevice/service'
import alarm from './pins/alarm.svg'
import device from './pins/device.svg'
import fault from './pins/fault.svg'
import normal from './pins/normal.svg'
import offline from './pins/offline.svg'

type Position = [number, number]

export interface DeviceMark extends IotDeviceIds {
  longitude: number | string
  latitude: number | string
  runningState?: string
}

/**
 * A Map knows its own entries alone: a state such as "constructor" finds nothing here and falls
 * back to the general device image, as a missing state does.
 */
const pins = new Map(Object.entries({ normal, offline, alarm, fault }))

export const placeMarker = (position: Position): MapMarker => ({ position, image: device })

export const ownMarker = (position: Position): MapMarker => ({ position, image: me, anchor: 'middle' })

/** A device in the colour of its running state. */
export const deviceMarker = (data: DeviceMark): MapMarker<DeviceMark> => ({
  position: [Number(data.longitude), Number(data.latitude)],
  image: pins.get(data.runningState ?? '') ?? device,
  data,
})
