/*
 * Simulates 46 reporting devices with readings, curves and alarms. Devices and alarms are built
 * once when the server starts, each field derived from the device's index, so lists, details and
 * the map agree with one another. Readings are not stored: `wave` computes them from a number or a
 * point in time, and the same input gives the same value again. Queries pass through `matching`,
 * which combines exact keys with text filters, and lists leave through `records`.
 */
import dayjs from 'dayjs'
import { TOWN } from '../../place.ts'
import { pageInResult } from '../pages.ts'
import { day } from '../time.ts'
import { households } from '../town.ts'
import type { SimRequest, SimServer } from '../types.ts'

/**
 * Heads both the state and the category choices. `isOpen` reads it as no restriction, so no real
 * state or category may use this code.
 */
const ALL = '0'

const organisations = [
  { label: '城东运维站', value: '1001' },
  { label: '城西运维站', value: '1002' },
]

const states = [
  { name: '全部', code: ALL },
  { name: '正常', code: 'normal', icon: 'passed' },
  { name: '离线', code: 'offline', icon: 'closed-eye' },
  { name: '告警', code: 'alarm', icon: 'warning-o' },
  { name: '故障', code: 'fault', icon: 'setting-o' },
]

const categories = [
  { name: '全部', code: ALL },
  { name: '流量计', code: '1', icon: 'chart-trending-o' },
  { name: '调压箱', code: '2', icon: 'cluster-o' },
  { name: '气体探测器', code: '3', icon: 'bell' },
  { name: '远传阀门', code: '4', icon: 'exchange' },
]

/**
 * Ids follow the position, '1' to '7'; reordering the names would change what an id means.
 */
const alarmTypes = [
  '压力超限',
  '泄漏浓度超标',
  '电池电压低',
  '通信中断',
  '温度异常',
  '流量突变',
  '箱门未关',
].map((name, at) => ({ name, id: String(at + 1) }))

/**
 * Place, user name and address. Some are blank, overlong or hold special characters, so the
 * devices made from them do too.
 */
const places = [
  ['明湖苑', '明湖苑物业', '栖川市明湖路26号明湖苑'],
  ['枫林里', '枫林里社区食堂', '栖川市枫林里7栋'],
  ['东篱小区', '东篱小区', '栖川市东篱路3号'],
  ['滨河路', '望溪酒店', '栖川市滨河路18号'],
  [
    '学院街',
    '栖川学院',
    '栖川市学院街道学院街112号栖川学院东校区第三学生公寓一层西侧食堂后厨外墙南侧调压间（请从消防通道进入，钥匙在值班室）',
  ],
  ['青石巷', '', '栖川市青石巷12号'],
  ['纺织路', '栖川纺织二厂', '栖川市纺织路5号'],
  ['北关', '北关菜市场', ''],
  ['开发区', '栖川食品厂', '栖川市开发区未知路段'],
  ['文庙街', '栖川老茶馆 & 书屋', '栖川市文庙街41号'],
]

/**
 * Needed only to give a device the number of a real household when the user names agree.
 */
const customers = households()

interface Device {
  deviceId: string
  iotDeviceId: string
  deviceNo: string
  deviceName: string
  orgCode: string
  firstCategory: string
  runningState: string
  userName: string
  userNo: string
  phone: string
  address: string
  createTime: string
  /**
   * Longitude is a number and latitude a text, and both are null for a device without a position;
   * convert before calculating.
   */
  longitude: number | string | null
  latitude: number | string | null
  alarmTags: { alarmId: string; alarmName: string }[]
}

/** How many alarms the devices in alarm are marked with, in turn. */
const tagCounts = [2, 1, 7, 3]

/** The states in turn: most devices are well. */
const mix = ['normal', 'normal', 'alarm', 'normal', 'offline', 'normal', 'alarm', 'normal', 'fault']

/**
 * Picks each property by a remainder of `at`, with different divisors so that the combinations
 * vary. For `at` = 2 that gives D1003 in 东篱小区, category 3, in alarm with tagCounts[2] = 7 tags,
 * and number QC3 followed by 20300 + 74, so QC320374.
 */
function makeDevice(at: number): Device {
  const [place, userName, address] = places[at % places.length]
  // The 1 skips the entry for all categories, which no device can have.
  const category = categories[1 + (at % 4)]
  const runningState = mix[at % mix.length]
  // Indexes 5, 12, 19 and so on get no coordinates and never show on the map.
  const isPlaced = at % 7 !== 5
  // A spiral: close to the town's middle, and none upon another.
  const [angle, distance] = [at * 2.4, 0.0014 * Math.sqrt(at)]
  const tags = runningState === 'alarm' ? tagCounts[at % tagCounts.length] : 0
  return {
    deviceId: `D${1001 + at}`,
    iotDeviceId: `IOT-${7001 + at}`,
    deviceNo: `QC${category.code}${String(20_300 + at * 37)}`,
    deviceName: `${place}${category.name}`,
    orgCode: organisations[at % 6 === 4 ? 1 : 0].value,
    firstCategory: category.code,
    runningState,
    userName,
    userNo: customers.find((customer) => customer.userName === userName)?.userNo ?? `8${100_200 + at * 13}`,
    phone: at % 5 ? `138000${String(20_000 + at)}` : '',
    address,
    createTime: day(-at * 9 - 3),
    longitude: isPlaced ? TOWN[0] + distance * Math.cos(angle) : null,
    latitude: isPlaced ? String(TOWN[1] + distance * Math.sin(angle)) : null,
    alarmTags: alarmTypes.slice(0, tags).map(({ id, name }) => ({ alarmId: id, alarmName: name })),
  }
}

/** `back`: how many came after it on the same device. */
function makeAlarm(device: Device, back: number) {
  // The number of tags shifts the type, so devices do not all start with the same alarm. With 2
  // tags and `back` 0 it is index 2, which is id '3', though the device is tagged '1' and '2'.
  const type = alarmTypes[(back + device.alarmTags.length) % alarmTypes.length]
  return {
    alarmId: `${device.deviceId}-${back}`,
    alarmType: type.id,
    alarmName: type.name,
    alarmLevel: 1 + (back % 3),
    alarmStatus: back % 4 === 3 ? 0 : 1,
    createTime: dayjs()
      .subtract(back * 11 * 60 + (Number(device.userNo) % 97) * 5, 'minute')
      .format('YYYY-MM-DD HH:mm:ss'),
    deviceTypeName: categories.find(({ code }) => code === device.firstCategory)!.name,
    deviceNo: device.deviceNo,
    address: device.address,
    detailJson: back % 5 === 4 ? null : { 报警值: `${(12 + back * 0.7).toFixed(1)}`, 阈值: '10.0' },
    iotDeviceId: device.iotDeviceId,
    deviceId: device.deviceId,
  }
}

/** One swing a day, with a little unrest. */
const wave = (hour: number, middle: number, swing: number) =>
  Math.round((middle + swing * Math.sin(hour * (Math.PI / 12)) + (swing / 9) * Math.sin(hour * 1.7)) * 100) /
  100

/** Name, unit, middle and swing of what a category measures. */
const measured: Record<string, [name: string, unit: string, middle: number, swing: number][]> = {
  1: [
    ['瞬时流量', 'm³/h', 36, 14],
    ['管道压力', 'kPa', 2.6, 0.3],
    ['气体温度', '℃', 17, 5],
  ],
  2: [
    ['进口压力', 'kPa', 180, 12],
    ['出口压力', 'kPa', 2.4, 0.2],
  ],
  3: [['气体浓度', '%LEL', 3, 2]],
  4: [['阀前压力', 'kPa', 2.7, 0.2]],
}

/**
 * One icon for each measure by position; a category with more than three measures would need more
 * icons here.
 */
const icons = ['chart-trending-o', 'underway-o', 'fire-o']

/**
 * Looks up `measured` by category code, so a new category needs an entry there or this throws. The
 * digits of the device id stand in for the hour, which gives each device steady values of its own.
 */
const runningData = ({ firstCategory, deviceId }: Device) => [
  ...measured[firstCategory].map(([name, unit, middle, swing], at) => ({
    attributeKey: `value${at}`,
    name,
    icon: icons[at],
    value: wave(Number(deviceId.slice(1)), middle, swing),
    valueType: '1',
    unit,
  })),
  {
    attributeKey: 'valve',
    name: '阀门状态',
    icon: 'exchange',
    value: '1',
    valueType: '2',
    interactiveTranslationDes: { 0: '关闭', 1: '开启' },
  },
  { attributeKey: 'leaks', name: '当日泄漏次数', icon: 'warning-o', value: 0, valueType: '1', unit: '次' },
  { attributeKey: 'signal', name: '信号强度', icon: 'wireless', value: '', valueType: '1', unit: 'dBm' },
]

const HOUR = 3_600_000
const POINTS = 170

/**
 * Builds one curve per measure as pairs of milliseconds and value. `wave` gets hours counted from
 * the epoch, so a moment has the same value whatever range is asked for, and `shift` keeps the
 * curves of one device from running in parallel.
 */
function course(device: Device, startTime: string, endTime: string) {
  // With a T instead of the space the text is in ISO form, which is read as local time when it has
  // no zone.
  const [from, to] = [startTime, endTime].map((text) => new Date(text.replace(' ', 'T')).getTime())
  // Never finer than a quarter of an hour, and coarser for long ranges: a day gives 15-minute
  // steps and 97 points, a week steps of about 59 minutes and 171 points.
  const step = Math.max(HOUR / 4, (to - from) / POINTS)
  // The curve stops at the present even if the range goes on. A range wholly in the future would
  // count below zero, which `Array.from` must not see as a negative length to fill, hence the 0.
  const count = Math.max(0, Math.floor((Math.min(to, Date.now()) - from) / step) + 1)
  const times = Array.from({ length: count }, (_, at) => from + at * step)
  return Object.fromEntries(
    measured[device.firstCategory].map(([name, unit, middle, swing], shift) => [
      name,
      { unit, list: times.map((at) => [at, wave(at / HOUR + shift * 5, middle, swing)]) },
    ]),
  )
}

/**
 * Decides for every filter whether it restricts at all: absent, empty and '0' do not.
 */
const isOpen = (asked: unknown) => asked === undefined || asked === '' || asked === ALL

const holds = (text: string, part: unknown) => isOpen(part) || text.includes(String(part))

/** This server's own form of a page. */
function records<T>(rows: T[], params: Record<string, any>) {
  // Renames the fields of the common page: `pageNum` becomes `current` and `list` becomes
  // `records`.
  const { list, pageNum, total } = pageInResult(rows, params)
  return { current: pageNum, total, records: list }
}

/** Devices that report by themselves, with their readings and alarms. */
export const server: SimServer = () => {
  const devices = Array.from({ length: 46 }, (_, at) => makeDevice(at))
  // One current alarm per tag but three at most, so a device with 7 tags lists 3. Devices without
  // tags have none.
  const current = devices.flatMap((device) =>
    device.alarmTags.slice(0, 3).map((_, at) => makeAlarm(device, at)),
  )
  // Each device has two past alarms, well or not. Adding the index to `back` spreads them further
  // into the past.
  const past = devices.flatMap((device, at) => [makeAlarm(device, at + 4), makeAlarm(device, at + 9)])

  // The caller names the keys that must match exactly; the alarm type and the three texts are
  // checked on every call if given.
  const matching = ({ params }: SimRequest, keys: (keyof Device)[]) =>
    devices.filter(
      (device) =>
        keys.every((key) => isOpen(params[key]) || device[key] === params[key]) &&
        (isOpen(params.alarmType) || device.alarmTags.some(({ alarmId }) => alarmId === params.alarmType)) &&
        holds(device.deviceNo, params.deviceNo) &&
        holds(device.userName, params.userName) &&
        holds(device.address, params.address),
    )
  // Expects an id taken from the device list; the callers read the result without a check.
  const deviceOf = ({ params }: SimRequest) => devices.find(({ deviceId }) => deviceId === params.deviceId)!

  return {
    '/third/datasource/getIotOrg': () => organisations,
    '/third/datasource/getIotFirstCategoryAndStatus': () => ({
      firstCategory: categories,
      runningState: states,
    }),
    '/third/datasource/getIotAlarmTypes': () => alarmTypes,
    '/third/datasource/getIotRunningStateCount': (request) => {
      // Starts at zero so that states without a device are still reported. `runningState` is left
      // out of the keys, as a chosen state would otherwise empty the other counts.
      const counts: Record<string, number> = { normal: 0, offline: 0, alarm: 0, fault: 0 }
      for (const { runningState } of matching(request, ['orgCode', 'firstCategory'])) counts[runningState]++
      return { runningState: counts }
    },
    '/third/datasource/getIotDeviceList': (request) =>
      records(matching(request, ['orgCode', 'firstCategory', 'runningState']), request.params),
    '/third/datasource/getIotDeviceDetail': (request) => {
      const device = deviceOf(request)
      const category = categories.find(({ code }) => code === device.firstCategory)!
      return { ...device, deviceTypeName: category.name, runningData: runningData(device) }
    },
    '/third/datasource/getIotBoardDataTable': (request) => ({
      collectMap: course(deviceOf(request), request.params.startTime, request.params.endTime),
    }),
    '/third/datasource/getIotBoardAlarmList': (request) => {
      // The alarm type is taken out before `matching`, which would compare it with the device's
      // tags. Here it has to fit the alarm itself, and the two can differ.
      const { alarmType, alarmSeq, ...params } = request.params
      const owners = matching({ ...request, params }, ['orgCode', 'firstCategory', 'deviceId'])
      const ids = new Set(owners.map(({ deviceId }) => deviceId))
      // `filter` makes a new array, so sorting leaves the stored alarms in their order. The times
      // sort correctly as text, newest first.
      const rows = (alarmSeq === '1' ? past : current)
        .filter((alarm) => ids.has(alarm.deviceId) && (isOpen(alarmType) || alarm.alarmType === alarmType))
        .sort((a, b) => b.createTime.localeCompare(a.createTime))
      return records(rows, params)
    },
    '/third/datasource/getIotDeviceGisTag': (request) => {
      const { westLongitude, eastLongitude, southLatitude, northLatitude } = request.params
      // Null must be ruled out first because `Number(null)` is 0, which could lie within the
      // bounds. Devices exactly on an edge are left out.
      const isSeen = (device: Device) =>
        device.longitude !== null &&
        Number(device.longitude) > Number(westLongitude) &&
        Number(device.longitude) < Number(eastLongitude) &&
        Number(device.latitude) > Number(southLatitude) &&
        Number(device.latitude) < Number(northLatitude)
      return matching(request, ['orgCode', 'firstCategory', 'runningState'])
        .filter(isSeen)
        .map(({ longitude, latitude, runningState, iotDeviceId, deviceId }) => ({
          longitude,
          latitude,
          runningState,
          iotDeviceId,
          deviceId,
        }))
    },
  }
}
