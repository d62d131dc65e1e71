import { TOWN } from '../place.ts'
import { day } from './time.ts'

/**
 * The customers of the made-up gas utility. Products hand them to each other by `userNo`, so all samples are made
 * from these; `world.share(households)` gives the ones of a world, where a corrected phone number counts for all.
 */
export interface Household {
  userNo: string
  /** The number within the house. */
  innerUserNo: string
  userId: string
  userName: string
  mobile: string
  telephone: string
  /** 1 a household, 2 a business. */
  userType: string
  areasId: string
  areaName: string
  housingEstateId: string
  housingEstateName: string
  buildingNo: string
  unitNo: string
  roomNo: string
  addressId: string
  addressDesc: string
  lng: number
  lat: number
  meters: TownMeter[]
  /** What he owes, newest first. */
  bills: Bill[]
  hasDog: boolean
}

export interface TownMeter {
  meterId: string
  meterNo: string
  /** 1 card with volume, 2 card with money, 3 networked, 4 paid afterwards, 5 a business's flowmeter, 6 water. */
  kind: 1 | 2 | 3 | 4 | 5 | 6
  meterModel: string
  manufactor: string
  addressId: string
  /** 1 left, 2 right. */
  inletDirection: string
  installDate: string
  barCodeId: string
  rfId: string
  cardNo: string
  totalBuygasQuantity: number
  totalBuygasAmount: number
  lastMeterNum: number
}

export interface Bill {
  feeId: string
  feeTypeDes: string
  billDate: string
  feeQuantity: number
  feeTotal: number
}

export const PRICE = 3.16

const MODELS: Record<TownMeter['kind'], string> = {
  1: 'IC卡膜式燃气表 G2.5',
  2: 'IC卡金额表 G2.5',
  3: '物联网燃气表 G4',
  4: '膜式燃气表 G2.5',
  5: '气体涡轮流量计 DN80',
  6: '旋翼式水表 DN20',
}
const MAKERS = ['栖川仪表', '临江表业', '远山计量']

function meter(number: number, kind: TownMeter['kind'], addressId: string): TownMeter {
  const isCard = kind === 1 || kind === 2
  const lastMeterNum = 200 + ((number * 37) % 1900)
  const totalBuygasQuantity = isCard ? lastMeterNum + 40 : lastMeterNum
  return {
    meterId: `M${number}`,
    meterNo: `QC${20_000_000 + number * 13}`,
    kind,
    meterModel: MODELS[kind],
    manufactor: MAKERS[number % 3],
    addressId,
    inletDirection: number % 2 ? '1' : '2',
    installDate: `${2012 + (number % 11)}-0${1 + (number % 9)}-1${number % 10}`,
    barCodeId: `69${number * 7}`,
    rfId: `04A2${(number * 97).toString(16).toUpperCase()}`,
    cardNo: isCard ? `6208${number * 11}` : '',
    totalBuygasQuantity,
    totalBuygasAmount: Math.round(totalBuygasQuantity * PRICE * 100) / 100,
    lastMeterNum,
  }
}

/** A room of an estate, or a place of its own. */
interface Address {
  area: [id: string, name: string]
  estate: [id: string, name: string]
  buildingNo?: string
  unitNo?: string
  roomNo: string
  /** Way from the town's middle, in thousandths of a degree. */
  way: [east: number, north: number]
}

function household(number: number, userName: string, { area, estate, way, ...room }: Address): Household {
  const { buildingNo = '', unitNo = '', roomNo } = room
  const addressId = `A${number}`
  return {
    userNo: String(number),
    innerUserNo: String(number),
    userId: `U${number}`,
    userName,
    mobile: `138000${String(number - 9000).padStart(5, '0')}`,
    telephone: '',
    userType: '1',
    areasId: area[0],
    areaName: area[1],
    housingEstateId: estate[0],
    housingEstateName: estate[1],
    buildingNo,
    unitNo,
    roomNo,
    addressId,
    addressDesc: `${estate[1]}${buildingNo}${unitNo}${roomNo}`,
    lng: Number((TOWN[0] + way[0] / 1000).toFixed(6)),
    lat: Number((TOWN[1] + way[1] / 1000).toFixed(6)),
    meters: [meter(number, ((number % 4) + 1) as TownMeter['kind'], addressId)],
    bills: [],
    hasDog: false,
  }
}

const EAST: Address['area'] = ['A1', '城东片区']
const WEST: Address['area'] = ['A2', '城西片区']
const LAKE = { area: EAST, estate: ['E1', '明湖苑'], way: [3, 2] } satisfies Partial<Address>
const HEDGE = { area: EAST, estate: ['E2', '东篱小区'], way: [-4, 3] } satisfies Partial<Address>

/** Two homes on each floor. */
const home = (at: number) => `${Math.floor(at / 2) + 1}0${(at % 2) + 1}`

const TOWER =
  '沈砚秋 罗青禾 顾南星 邵一帆 叶知秋 韩江雪 温庭玉 江晚舟 陈知微 许怀瑾 白鹿鸣 阿依努尔·买买提 ' +
  '宋时雨 唐棠 方既白 夏侯青 魏紫 孟小川 丁香 范长庚 余音 黄河清 薛宝山'
const HOUSE = '贺兰英 杜若 谢长青 司徒静 任远 石磊 姜小满 金秋实 毛豆豆 郭禾 马行舟 卓玛 曹植树 侯鸣'
const LANE = '钱塘 纪晓风 柳三月 尹千帆 常乐 龙井生'

const BUSINESSES: [name: string, estate: string, address: string, east: number, north: number][] = [
  ['望溪酒店', '滨河路', '栖川市滨河路18号', 1, -2],
  ['枫林里社区食堂', '枫林里', '栖川市枫林里7栋', -3, -3],
  ['栖川纺织二厂', '纺织路', '栖川市纺织路5号', 6, -4],
  ['栖川老茶馆 & 书屋', '文庙街', '栖川市文庙街41号', -2, 1],
]

/** All customers, as they are before anybody has worked with them. */
export function households(): Household[] {
  const tower = TOWER.split(' ').map((name, at) =>
    household(10_015 + at, name, { ...LAKE, buildingNo: '3栋', unitNo: '2单元', roomNo: home(at) }),
  )
  const house = HOUSE.split(' ').map((name, at) =>
    household(10_101 + at, name, { ...LAKE, buildingNo: '5栋', roomNo: home(at) }),
  )
  const lane = LANE.split(' ').map((name, at) =>
    household(10_151 + at, name, { ...HEDGE, roomNo: `${at * 2 + 1}号` }),
  )
  const businesses = BUSINESSES.map(([name, estate, addressDesc, ...way], at) => {
    const place: Address = { area: WEST, estate: [`E${at + 5}`, estate], roomNo: '', way }
    const customer = household(10_201 + at, name, place)
    const meters = [meter(10_201 + at, 5, customer.addressId)]
    return { ...customer, addressDesc, userType: '2', telephone: `0571-860${201 + at}`, meters }
  })
  const all = [...tower, ...house, ...lane, ...businesses]
  for (const customer of all) SPECIAL[customer.userName]?.(customer)
  return all
}

/** What he used some months ago and hasn't paid. */
function owe(customer: Household, back: number, feeQuantity: number) {
  const billDate = day(-30 * back).slice(0, 7)
  const feeTotal = Math.round(feeQuantity * PRICE * 100) / 100
  const feeId = `F${customer.userNo}${billDate.replace('-', '')}`
  customer.bills.push({ feeId, feeTypeDes: '气费', billDate, feeQuantity, feeTotal })
}

/** What makes some of them worth a visit, by name. */
const SPECIAL: Record<string, (customer: Household) => void> = {
  /** Two meters of different kinds. */
  罗青禾: (customer) => void customer.meters.push(meter(20_016, 3, customer.addressId)),
  /** Three meters, one of them in the cellar. */
  许怀瑾: (customer) => {
    customer.meters.push(meter(20_024, 1, customer.addressId), meter(30_024, 4, 'A30024'))
  },
  顾南星: (customer) => {
    owe(customer, 1, 21)
    owe(customer, 2, 18)
    customer.hasDog = true
  },
  陈知微: (customer) => owe(customer, 1, 15),
  石磊: (customer) => {
    owe(customer, 1, 33)
    owe(customer, 3, 12)
  },
  /** Nobody knows how to reach him. */
  孟小川: (customer) => void (customer.mobile = ''),
  /** Not in the customer system yet. */
  毛豆豆: (customer) => void Object.assign(customer, { userNo: '', innerUserNo: '' }),
  /** Pays for water too. */
  钱塘: (customer) => void customer.meters.push(meter(20_151, 6, customer.addressId)),
}
