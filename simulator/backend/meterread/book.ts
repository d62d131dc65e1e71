import { day } from '../time.ts'
import { households, type Household } from '../town.ts'
import type { SimWorld } from '../world.ts'

/** A plan of a reader; the server calls it a task. */
export interface SimPlan {
  taskId: string
  planId: string
  planName: string
  planTypeName: string
  planMeterreadDate: string
  sysUserName: string
  /** 1 open; 4, 6, 7, 99 closed. */
  taskState: number
}

/** One meter in one plan, beside what the town knows of it. */
export interface SimReading {
  taskRecordId: string
  meterId: string
  /** 0 not read, 1 read, 2 sent back by the audit. */
  recordState: number
  editFlag: boolean
  /** Changes with every version; who sends an older one is refused. */
  time: string
  /** All that a reader has sent. */
  sent: Record<string, any>
}

export interface SimPlanned {
  taskId: string
  userId: string
  sortNo: number
  tagIds: string
  readings: SimReading[]
}

export interface ReadingBook {
  plans: SimPlan[]
  planned: SimPlanned[]
}

let versions = 0
export const newVersion = () => `${Date.now()}${String(++versions).padStart(4, '0')}`

const PERIOD = day().slice(0, 7)
export const period = PERIOD.replace('-', '')

const plan = (taskId: string, planName: string, more: Partial<SimPlan> = {}): SimPlan => ({
  taskId,
  planId: `JH${taskId}`,
  planName,
  planTypeName: '民用抄表',
  planMeterreadDate: `${PERIOD}-01`,
  sysUserName: '林小舟',
  taskState: 1,
  ...more,
})

const PLANS: [SimPlan, (customer: Household) => boolean][] = [
  [plan('8001', `明湖苑3栋 ${PERIOD}`), ({ buildingNo }) => buildingNo === '3栋'],
  [plan('8002', `明湖苑5栋 ${PERIOD}`), ({ buildingNo }) => buildingNo === '5栋'],
  [plan('8003', `东篱小区 ${PERIOD}`), ({ housingEstateId }) => housingEstateId === 'E2'],
  [plan('8004', `城西商户 ${PERIOD}`, { planTypeName: '工商抄表' }), ({ userType }) => userType === '2'],
]

/** In the half-read plan these customers are done. */
const READ_ALREADY = ['贺兰英', '杜若', '谢长青', '司徒静', '任远']

/** What a reader has sent for a meter that has been read. */
const sentFor = (lastMeterNum: number, at: number) => ({
  thisMeterNum: lastMeterNum + 12 + at,
  usedQuantity: 12 + at,
  confirmQuantity: lastMeterNum + 12 + at,
  thisReadCondition: at === 3 ? '1' : '0',
  meterreadTime: `${day(-1)} 09:${10 + at}:00`,
})

function plannedFor({ taskId }: SimPlan, customer: Household, at: number): SimPlanned {
  const isRead = READ_ALREADY.includes(customer.userName)
  const gas = customer.meters.filter(({ kind }) => kind < 6)
  return {
    taskId,
    userId: customer.userId,
    sortNo: at + 1,
    tagIds: customer.hasDog ? '3' : '',
    readings: gas.map(({ meterId, lastMeterNum }, place) => ({
      taskRecordId: `${taskId}${String(at + 1).padStart(3, '0')}${place}`,
      meterId,
      recordState: isRead ? 1 : 0,
      editFlag: !isRead,
      time: newVersion(),
      sent: isRead ? sentFor(lastMeterNum, at) : {},
    })),
  }
}

/** All plans of a world with their customers: `world.share(readingBook)`. */
function readingBook(): ReadingBook {
  const known = households().filter(({ userNo }) => userNo)
  const planned = PLANS.flatMap(([plan, isIn]) =>
    known.filter(isIn).map((customer, at) => plannedFor(plan, customer, at)),
  )
  return { plans: PLANS.map(([plan]) => plan), planned }
}

export const isRead = ({ readings }: SimPlanned) =>
  readings.every(({ recordState, editFlag }) => recordState === 1 && !editFlag)

/** A world's book together with its customers. */
export function bookOf(world: SimWorld) {
  const book = world.share(readingBook)
  const customers = world.share(households)
  const customerOf = ({ userId }: SimPlanned) => customers.find((one) => one.userId === userId)!
  const byReading = (taskRecordId: unknown) =>
    book.planned.find(({ readings }) => readings.some((one) => one.taskRecordId === String(taskRecordId)))
  /** A plan as lists show it, with how far it has come. */
  const planRow = (plan: SimPlan) => {
    const planned = book.planned.filter(({ taskId }) => taskId === plan.taskId)
    const done = planned.filter(isRead)
    const meters = (of: SimPlanned[]) => of.reduce((sum, { readings }) => sum + readings.length, 0)
    return {
      ...plan,
      executedCount: meters(done),
      recordTotal: meters(planned),
      userTotal: planned.length,
      finished: Number(plan.taskState !== 1 || done.length === planned.length),
    }
  }
  return {
    ...book,
    planRow,
    customers,
    customerOf,
    byReading,
    reading: (taskRecordId: unknown) =>
      byReading(taskRecordId)?.readings.find((one) => one.taskRecordId === String(taskRecordId)),
    byNo: (userNo: unknown) => customers.find((one) => one.userNo && one.userNo === String(userNo)),
    meter: (meterId: unknown) =>
      customers.flatMap(({ meters }) => meters).find((one) => one.meterId === String(meterId)),
    planOf: (taskId: unknown) => book.plans.find((one) => one.taskId === String(taskId)),
  }
}
