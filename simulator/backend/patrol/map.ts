/*
 * Gives the maps the devices and pipes of the shared network, cut to the frame in view. The map
 * lists are packed, while the device list comes as a page when a page number is asked for. The
 * filters leave the network itself unchanged.
 */
import { TOWN } from '../../place.ts'
import { page } from '../pages.ts'
import { failure, type SimServer } from '../types.ts'
import { DEVICE_TYPES, type SimDevice } from './network.ts'
import { pack } from './packing.ts'
import { patrolWork } from './work.ts'

const isWithin = ({ minLon, maxLon, minLat, maxLat }: Record<string, any>) => {
  const [west, east, south, north] = [minLon, maxLon, minLat, maxLat].map(Number)
  // Without a maxLon, east is NaN or 0 and the whole network passes. The edges count as inside.
  return ({ lon, lat }: SimDevice) => !east || (lon >= west && lon <= east && lat >= south && lat <= north)
}

/** What the maps ask for as they are moved. */
export const server: SimServer = (world) => {
  const { network } = world.share(patrolWork)

  return {
    '/app/getDeviceTypeList': () => ({
      deviceType: Object.entries(DEVICE_TYPES).map(([deviceTypeValue, deviceTypeName]) => ({
        deviceTypeValue,
        deviceTypeName,
      })),
    }),
    '/app/getDistrictList': () => [
      { districtValue: '1', districtName: '城西片区' },
      { districtValue: '2', districtName: '城东片区' },
    ],
    '/patrolIssue/app/issueAndDevPipeCompList': ({ params }) => {
      // One test serves both lists: a pipe is seen as soon as one of its nodes lies in the frame.
      const isSeen = isWithin(params)
      return pack({
        devList: network.devices.filter(isSeen),
        pipeList: network.pipes.filter(({ nodeDevs }) => nodeDevs.some(isSeen)),
      })
    },
    '/patrolIssue/app/issueAndDevCompList': ({ params }) => {
      // Several types come in one text, split at a space or a plus: '3+9' gives regulators and
      // wells.
      const types = String(params.devType ?? '').split(/[ +]/)
      const devices = network.devices
        .filter(isWithin(params))
        .filter(({ deviceType }) => !params.devType || types.includes(String(deviceType)))
        .filter(({ id }) => !params.deviceId || id === params.deviceId)
      if (!params.pageNum) return pack({ devList: devices })
      const answered = page(devices, params, { total: devices.length })
      // page puts the bare list in result; here it is wrapped so that it stands under devList, as
      // in the packed form.
      answered.envelope.result = { devList: answered.envelope.result }
      return answered
    },
    '/patrolIssue/app/trailInfo': () =>
      Array.from({ length: 12 }, (_, at) => ({
        lon: TOWN[0] - 0.0012 + at * 0.0002,
        lat: TOWN[1] - 0.0006 + Math.sin(at / 2) * 0.0003,
      })),
    '/app/queryDevInfo': ({ params }) => network.deviceOf(params.id) ?? failure('设备不存在'),
    '/app/queryPipeInfo': ({ params }) => network.pipeOf(params.id) ?? failure('管道不存在'),
  }
}
