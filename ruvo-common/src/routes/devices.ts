/*
 * Routes for the device list, one device, the alarms and the map, each loaded on its first visit.
 * Their pages lie one folder deeper than other screens, below `pages/iot`, while their paths stay
 * flat.
 */
import type { RouteRecordRaw } from 'vue-router'

/** Devices that report by themselves. */
export const deviceRoutes: RouteRecordRaw[] = [
  {
    name: 'COIOTDeviceList',
    path: '/coIOTDeviceList',
    component: () => import('../pages/iot/deviceList/index.vue'),
    meta: { title: '设备管理' },
  },
  {
    name: 'COIOTDeviceDetail',
    path: '/coIOTDeviceDetail',
    component: () => import('../pages/iot/deviceDetail/index.vue'),
    meta: { title: '设备详情' },
  },
  {
    name: 'COIOTAlarmList',
    path: '/coIOTAlarmList',
    component: () => import('../pages/iot/alarmList/index.vue'),
    meta: { title: '告警设备' },
  },
  {
    name: 'COIOTMap',
    path: '/coIOTMap',
    component: () => import('../pages/iot/map/index.vue'),
    meta: { title: '地图显示' },
  },
]
