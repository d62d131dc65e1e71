import type { PageLocation } from '#framework'
import { formPage } from '../../moves'
import type { Id } from '../../record/types'
import { hasRight, type Right, type Rights } from '../../service/user'

export interface ScannedDevice {
  deviceId: Id
  lat: Id
  lon: Id
  /** "0": looked after by tasks, "1": by events. */
  qrcodeSystemType: string
}

export interface DeviceAction {
  name: string
  page?: PageLocation
  /** Pictures to look at, and what is said when there are none. */
  pictures?: 'operationDesc' | 'riskTip'
  missing?: string
}

/** What can be done with a device hangs on how it is looked after, and on what the user may do. */
export function deviceActions(device: ScannedDevice, rights: Rights): DeviceAction[] {
  const { deviceId, lat, lon: lng, qrcodeSystemType } = device
  const byTasks = qrcodeSystemType === '0'
  const byEvents = qrcodeSystemType === '1'
  const may = (right: Right) => hasRight(rights, right)
  const offered: [boolean, DeviceAction][] = [
    [byTasks, { name: '地图定位', page: { name: 'PAOneDeviceMap', params: { deviceId, lat, lng } } }],
    [byTasks && may('showCreatTask'), { name: '新建任务', page: formPage('PACreateTask', { id: deviceId }) }],
    [byEvents && may('showCreatEvent'), { name: '新建事件', page: formPage('PAAddDealEvent', { deviceId }) }],
    [
      byTasks,
      {
        name: '关联任务',
        page: { name: 'deviceTaskList', params: { deviceParams: { ...device, id: deviceId } } },
      },
    ],
    [byEvents, { name: '关联事件', page: { name: 'PADeviceEventList', params: { deviceId } } }],
    [
      true,
      { name: '执行记录', page: { name: 'PADeviceExeRecord', params: { id: deviceId, qrcodeSystemType } } },
    ],
    [
      byEvents && may('showTips'),
      { name: '操作规程', pictures: 'operationDesc', missing: '暂未设置操作规程' },
    ],
    [byEvents && may('showTips'), { name: '风险提示', pictures: 'riskTip', missing: '暂未设置风险提示' }],
  ]
  return offered.flatMap(([isOffered, action]) => (isOffered ? [action] : []))
}
