import { people } from '../staff.ts'
import { day } from '../time.ts'
import { households, type Household, type TownMeter } from '../town.ts'
import type { SimWorld } from '../world.ts'
import { safecheckStates } from './reference.ts'

/** One visit of a plan, or one outside any. What the customer is like stands in the town's own list. */
export interface Inspection {
  taskRecordId: string
  planId: string
  userId: string
  sortNo: number
  safecheckState: string
  /** 0 still to be done, 1 sent in. */
  scStatus: number
  editFlag?: boolean
  /** 1 waits, 2 passed, 3 rejected. */
  auditState?: number
  operationFlag: number
  isAbandoned?: boolean
  lastExecTime: string
  /** Changes with every version; who sends an older one is refused. */
  time: string
  /** All that an inspector has sent. */
  sent: Record<string, any>
  history: Record<string, any>[]
  tagIds: string
  appointmentTime?: string
  /** A venue's own inspection belongs to that of its household. */
  parentTaskRecordId?: string
  multipleLocation?: boolean
}

export const PLAN = 'PL1'
/** They are over: some months ago, and more than a year. */
export const OLD_PLAN = 'PL4'
export const OLDEST_PLAN = 'PL5'

/** The housing estates of each plan. */
export const PLANNED: Record<string, string[]> = {
  [PLAN]: ['E1'],
  PL2: ['E2'],
  PL3: ['E5', 'E6', 'E7', 'E8'],
  [OLD_PLAN]: ['E2'],
  [OLDEST_PLAN]: ['E2'],
}

let versions = 0
export const newVersion = () => `${Date.now()}${String(++versions).padStart(4, '0')}`

export const newInspection = (taskRecordId: string, planId: string, userId: string): Inspection => ({
  taskRecordId,
  planId,
  userId,
  sortNo: 0,
  safecheckState: '1',
  scStatus: 0,
  auditState: undefined,
  operationFlag: 1,
  lastExecTime: '',
  time: newVersion(),
  sent: {},
  history: [],
  tagIds: '',
})

const LAST_WEEK = `${day(-7)} 10:20:00`

/** What an earlier visit has found at the stove. */
const FOUND = {
  safecheckState: '2',
  execTime: LAST_WEEK,
  remark: '客户称月底前更换',
  problemList: [
    { objectId: '1101', sortNo: 0, objectValue: '11011', problemId: 'P1', finishState: '1', remark: '' },
  ],
  deviceCollectionRecordList: [
    { collectionId: '2101', sortNo: 0, collectionValue: '21011', collectionRecordId: 'C1' },
  ],
}

const done = { scStatus: 1, safecheckState: '2', lastExecTime: LAST_WEEK, sent: FOUND }

/** Nothing was found. */
const wellAt = (execTime: string) => ({
  scStatus: 1,
  safecheckState: '1',
  lastExecTime: execTime,
  sent: { safecheckState: '1', execTime, remark: '用气正常' },
})

/** When the households of old plans were inspected, in days from today. */
const OVER: Record<string, number> = { [OLD_PLAN]: -120, [OLDEST_PLAN]: -490 }

/** They were inspected outside any plan. */
const CASUAL = ['枫林里社区食堂', '栖川老茶馆 & 书屋']

/** What makes some of them worth opening, by the customer's name. */
const SPECIAL: Record<string, Partial<Inspection>> = {
  石磊: { operationFlag: 0 },
  任远: { ...done, editFlag: true, auditState: 3 },
  谢长青: { ...done, editFlag: true, auditState: 1 },
  杜若: { tagIds: '3,5' },
  卓玛: { isAbandoned: true },
  望溪酒店: { multipleLocation: true },
}

/** The open and finished visits of a world. */
export function inspections(): Inspection[] {
  const customers = households()
  const planned = Object.entries(PLANNED).flatMap(([planId, estates]) =>
    customers
      .filter(({ housingEstateId }) => estates.includes(housingEstateId))
      .map((customer) => ({ planId, ...customer })),
  )
  const casual = customers.filter(({ userName }) => CASUAL.includes(userName))
  const inPlans = planned.map(({ planId, userId, userName }, at) => ({
    ...newInspection(String(70_001 + at), planId, userId),
    sortNo: at + 1,
    ...(OVER[planId] ? { ...wellAt(`${day(OVER[planId])} 09:15:00`), auditState: 2 } : {}),
    ...SPECIAL[userName],
  }))
  const outside = casual.map(({ userId }, at) => ({
    ...newInspection(String(86_901 + at), '', userId),
    ...wellAt(`${day(-3)} 14:30:00`),
    auditState: 1,
  }))
  return [...inPlans, ...outside]
}

const kindName = (kind: TownMeter['kind']) => ({ meterTypeId: String(kind), gasTypeId: '1' })

export const metersOf = ({ meters }: Household) =>
  meters
    .filter(({ kind }) => kind < 6)
    .map(({ kind, lastMeterNum, ...meter }) => ({
      ...meter,
      ...kindName(kind),
      state: 0,
      lastMeterreadNum: lastMeterNum,
      communicationTime: kind === 3 ? `${day(-1)} 03:00:00` : '',
    }))

const tagNames = ['独居老人', '出租房', '养狗', '长期无人', '需预约']

/** A row of a list. */
export function rowOf(visit: Inspection, customer: Household) {
  const isDone = visit.scStatus === 1 && visit.auditState !== 3
  const [meter] = customer.meters
  return {
    taskRecordId: visit.taskRecordId,
    planId: visit.planId,
    sortNo: visit.sortNo,
    safecheckState: visit.safecheckState,
    scStatus: visit.scStatus,
    editFlag: visit.editFlag,
    auditState: visit.auditState,
    operationFlag: visit.operationFlag,
    lastExecTime: visit.lastExecTime,
    appointmentTime: visit.appointmentTime,
    // The record of a household with several venues stands for them all.
    parentTaskRecordId: visit.parentTaskRecordId ?? (visit.multipleLocation ? visit.taskRecordId : undefined),
    multipleLocation: visit.multipleLocation,
    time: visit.time,
    userId: customer.userId,
    itemType: 1,
    userNo: customer.userNo,
    userName: customer.userName,
    mobile: customer.mobile,
    telephone: customer.telephone,
    addressId: customer.addressId,
    addressDesc: customer.addressDesc,
    housingEstateId: customer.housingEstateId,
    buildingNo: customer.buildingNo,
    unitNo: customer.unitNo,
    meterNo: meter?.meterNo ?? '',
    barCodeId: meter?.barCodeId ?? '',
    rfId: meter?.rfId ?? '',
    cardNo: meter?.cardNo ?? '',
    safecheckStateName: safecheckStates.find(({ key }) => key === visit.safecheckState)?.value ?? '',
    finished: Number(isDone),
    unFinished: Number(!isDone),
    finishFlag: Number(isDone),
    lastLatitude: customer.lat,
    lastLongitude: customer.lng,
  }
}

/** All of it, as a form opens it. */
export function recordOf(inspection: Inspection, customer: Household) {
  const { sent, history, tagIds } = inspection
  const isKnown = !!customer.userNo
  return {
    ...sent,
    ...rowOf(inspection, customer),
    userType: customer.userType,
    gasType: '1',
    contactTel: '',
    updateRemark: customer.hasDog ? '院内有狗，进门前请先打电话' : '',
    addrResidentialTypeDesc: '住宅',
    majorFlag: customer.userType === '2',
    tagIds,
    tags: tagIds
      .split(',')
      .map((id) => tagNames[Number(id) - 1])
      .filter(Boolean)
      .join(','),
    meterList: metersOf(customer),
    coordinatIds: sent.coordinators ?? '',
    problemList: sent.problemList ?? [],
    deviceCollectionRecordList: sent.deviceCollectionRecordList ?? [],
    lastSafecheckTime: isKnown ? day(-365) : '',
    lastSafecheckInfo: isKnown ? `${day(-365)} ${people[0].userName} 正常` : '',
    historyList: history,
  }
}

/** A world's visits together with their customers. */
export function visitsOf(world: SimWorld) {
  const all = world.share(inspections)
  const customers = world.share(households)
  const customerOf = ({ userId }: Inspection) => customers.find((one) => one.userId === userId)!
  return {
    all,
    customerOf,
    find: (taskRecordId: unknown) => all.find((one) => one.taskRecordId === String(taskRecordId)),
    row: (one: Inspection) => rowOf(one, customerOf(one)),
    record: (one: Inspection) => recordOf(one, customerOf(one)),
  }
}
