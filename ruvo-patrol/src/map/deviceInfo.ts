import { devicePicture, iotMeterPicture } from './pictures'

interface NodeKind {
  childCode: string
  desc: string
  img: string
  faultImg: string
}

/** What is known of a kind of device; the last fields are those of the water network. */
interface DeviceInfo {
  code: string
  desc: string
  englishDesc?: string
  class?: string
  img?: string
  faultImg?: string
  specialImg?: string
  iotImg?: string
  iotFaultImg?: string
  /** Its sign in the icon font. */
  iconfont?: string
  getDetailUrl?: string
  /** Fittings by their code, from 1; a place is empty where the network has no such fitting. */
  children?: (NodeKind | Record<string, never>)[]
  waterChildren?: NodeKind[]
  windowId?: string
  waterWindowId?: string
  windowClass?: string
  waterWindowClass?: string
  updateUrl?: string
  additionalEntryUrl?: string
}

const pictures = (deviceType: string, nodeType?: string) => ({
  img: devicePicture({ deviceType, nodeType }),
  faultImg: devicePicture({ deviceType, nodeType, isFault: 1 }),
})

const nodes = [
  ...['三通', '盲板', '法兰', '弯头', '变径', '直通', '钢塑转换接头', '定向钻'],
  ...['水质监测点', '压力监测点', '电熔套筒', 'PE端帽', '不锈钢波纹补偿器'],
].map((desc, at): NodeKind => {
  const childCode = String(at + 1)
  return { childCode, desc, ...pictures('4', childCode) }
})
const WATER_ONLY = ['9', '10']

const device = (code: string, desc: string, detail: string, more: Partial<DeviceInfo>): DeviceInfo => ({
  code,
  desc,
  ...pictures(code),
  getDetailUrl: `/search/${detail}Detail`,
  ...more,
})

/** The server knows all of these as meters. */
const METER = { englishDesc: 'FLOwMETER', class: 'larger' }

const ofWater = (code: string, desc: string, iconfont: string, id: string, style: string) =>
  device(code, desc, 'flowmeter', {
    ...METER,
    iconfont,
    windowId: 'flowmeterSec',
    waterWindowId: `water${id}Sec`,
    windowClass: 'flowmeter-sec',
    waterWindowClass: `water-${style}-sec`,
    updateUrl: '/update/flowmeterInfo',
    additionalEntryUrl: '',
  })

/** The kinds of devices by their codes, from 0; the last one is unknown. */
const deviceInfoArr: readonly DeviceInfo[] = [
  { code: '0', desc: '管道', englishDesc: 'GAS LINE', img: '', getDetailUrl: '/search/pipelineDetail' },
  device('1', '阀门', 'valve', {
    englishDesc: 'VALVE',
    specialImg: devicePicture({ deviceType: 1, sp: 1 }),
  }),
  device('2', '凝水缸', 'condenser', { class: 'larger' }),
  device('3', '调压器', 'voltage', { englishDesc: 'VOLTAGE REGULATOR' }),
  {
    code: '4',
    desc: '节点',
    englishDesc: 'NODE',
    img: devicePicture({ deviceType: 4 }),
    getDetailUrl: '/search/nodeDetail',
    children: nodes.map((node) => (WATER_ONLY.includes(node.childCode) ? {} : node)),
    waterChildren: nodes.slice(0, 10),
  },
  device('5', '极性保护', 'polarityProtect', { englishDesc: 'POLARITY PROTECTION', class: 'larger' }),
  device('6', '储配站', 'storageStation', { englishDesc: 'GAS HOLDER STATION', iconfont: '\ue612' }),
  device('7', '门站', 'gateStation', { englishDesc: 'GATE STATION' }),
  device('8', '流量计', 'flowmeter', {
    ...METER,
    iconfont: '\ue631',
    iotImg: iotMeterPicture(false),
    iotFaultImg: iotMeterPicture(true),
  }),
  ofWater('9', '阀井', '\ue644', 'ValveWell', 'valveWell'),
  ofWater('10', '水厂', '\ue646', 'Factory', 'Factory'),
  ofWater('11', '泵站', '\ue643', 'PumpStation', 'pump-station'),
  ofWater('12', '供水站', '\ue648', 'Station', 'station'),
  ofWater('13', '水表', '\ue647', 'Metter', 'metter'),
  ofWater('14', '消防栓', '\ue649', 'FireHydrant', 'fireHydrant'),
  { ...ofWater('15', '阀门', '\ue602', 'Valve', 'valve'), class: undefined, windowId: 'waterValveSec' },
  { code: '-1', desc: '未知' },
]

/** What a device is called that comes without the name of its kind. */
export const kindName = (deviceType: number | string) =>
  deviceInfoArr.find(({ code }) => code === String(deviceType))?.desc ?? ''
