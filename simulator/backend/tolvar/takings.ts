/*
 * Builds the list of payments taken by one collector and lets further ones be added. `taking`
 * turns a customer, an amount and codes into a record and looks up the labels itself; `samples`
 * calls it for the first customers of the town. `takings` is the factory for `world.share`, and
 * `take` puts new records at the head of that shared list.
 */
import { day, formatNow } from '../time.ts'
import { households, type Household } from '../town.ts'
import type { SimWorld } from '../world.ts'

export const CASH = '0000'
export const PAID = 2

export const payTypes: Record<string, string> = {
  [CASH]: '现金支付',
  '0103': '微信扫码支付',
  '0203': '支付宝扫码支付',
  '0503': '工商银行',
}
/**
 * Indexed by `payState`, so the order is fixed: position 2 has to stay the paid one to match
 * `PAID`.
 */
const payStates = ['支付失败', '待支付', '已支付']
export const paySources: Record<string, string> = { P0201: '工单', P0202: '安检', P0203: '抄表' }

/** Money that a collector has taken, or tried to take, at a customer's door. */
export interface Taking {
  payId: string
  sysUserId: string
  userName: string
  userNo: string
  addressDesc: string
  payMoney: number
  realPayMoney: number
  payType: string
  payTypeCH: string
  payState: number
  payStateCH: string
  paySource: string
  paySourceCH: string
  createTime: string
  /** The handover with which the cash has gone to the counter. */
  recordId?: string
  handoverTime?: string
}

const COLLECTOR = '8001'
/**
 * Counts for the whole module and not per world, so a second world's ids go on where the first
 * stopped.
 */
let count = 0

export function taking(
  { userName, userNo, addressDesc }: Household,
  payMoney: number,
  payType: string,
  paySource: string,
  { payState = PAID, createTime = formatNow() } = {},
): Taking {
  return {
    payId: `PAY${++count}`,
    sysUserId: COLLECTOR,
    userName,
    userNo,
    addressDesc,
    payMoney,
    realPayMoney: payState === PAID ? payMoney : 0,
    payType,
    payTypeCH: payTypes[payType],
    payState,
    payStateCH: payStates[payState],
    paySource,
    paySourceCH: paySources[paySource],
    createTime,
  }
}

const AMOUNTS = [50, 126.4, 37.92, 200, 58.5, 94.8, 31.6]

function samples() {
  const customers = households().filter(({ userNo }) => !!userNo)
  const sources = Object.keys(paySources)
  return customers.slice(0, 26).map((customer, at) => {
    const payType = at % 3 ? CASH : Object.keys(payTypes)[1 + (at % 2)]
    const createTime = `${day(-at)} 1${at % 8}:2${at % 6}:00`
    // Positions 6 and 24 fail and 15 is pending; all three are multiples of 3 and so not cash,
    // which means that sample cash is always paid.
    const payState = at % 9 === 6 ? at % 2 : PAID
    const source = sources[at % 2 ? 2 : 0]
    const one = taking(customer, AMOUNTS[at % AMOUNTS.length], payType, source, { payState, createTime })
    if (at <= 12 || payType !== CASH) return one
    // The older cash is at the counter by now.
    const week = Math.floor(at / 7)
    // Position 13 is taken 13 days back, falls in week 1 and is handed over on `day(-6)`. Cash of
    // the same week and source shares one `recordId`.
    return { ...one, recordId: `H${week}${source}`, handoverTime: `${day(1 - week * 7)} 17:05:00` }
  })
}

/** All takings, newest first: `world.share(takings)`. */
export const takings = () => ({ list: samples() })

export function take(world: SimWorld, one: Taking) {
  world.share(takings).list.unshift(one)
}
