/*
 * Serves inspections that belong to no plan: a customer is searched for or added, gets a fresh
 * visit, and the finished visits are listed and counted later. Customers and visits are held for
 * the whole world, and the handlers push new ones onto those lists instead of keeping their own.
 * Searches share one matching rule, and everything about finished visits goes through the same
 * sorted list and the same notion of time.
 */
import { page } from '../pages.ts'
import { day } from '../time.ts'
import { households, type Household } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { metersOf, newInspection, visitsOf, type Inspection } from './inspections.ts'

type Row = Record<string, any>

const CUSTOMER = ['userName', 'userNo', 'addressDesc'] as const
const CODES = ['meterNo', 'barCodeId', 'rfId'] as const

/**
 * An empty or missing parameter doesn't narrow the search, and the given ones must all match as
 * parts of the text. A telephone may match either number of the customer. Each meter code may be
 * found on a different meter, since the codes are checked one by one.
 */
const isMeant = (customer: Household, params: Row) =>
  CUSTOMER.every((key) => !params[key] || customer[key].includes(params[key])) &&
  (!params.telephone || `${customer.mobile} ${customer.telephone}`.includes(params.telephone)) &&
  CODES.every((key) => !params[key] || customer.meters.some((meter) => meter[key].includes(params[key])))

/**
 * The Map drops repeated places: a value keeps the position of its first appearance and the label
 * of its last.
 */
const places = (rows: [value: string, label: string][]) =>
  [...new Map(rows)].map(([value, label]) => ({ label, value }))

/** Customers outside any plan: found or added, inspected, and looked at afterwards. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const customers = world.share(households)
  let number = 0
  // Puts an unfinished visit on the list and returns just its id, which the caller needs for every
  // later call. An empty plan id marks the visit as casual, and the record search below relies on
  // that.
  const visit = (customer: Household, planId = '') => {
    // The counter is padded to three digits, so the first visit is 86001 and the twelfth 86012.
    const taskRecordId = `86${String(++number).padStart(3, '0')}`
    visits.all.push(newInspection(taskRecordId, planId, customer.userId))
    return { taskRecordId }
  }
  const rowOf = (customer: Household) => ({
    ...customer,
    userTypeId: customer.userType,
    alreadyFlag: customer.userName === '常乐',
    meterList: metersOf(customer),
  })
  // The time sent with the result wins; the stored one serves visits that came without it.
  const timeOf = ({ sent, lastExecTime }: Inspection) => sent.execTime ?? lastExecTime
  // The filter makes a new array, so sorting newest first leaves the order of the visits
  // themselves alone. Times are compared as texts, which works as long as they share one format.
  const done = () =>
    visits.all.filter(({ scStatus }) => scStatus === 1).sort((a, b) => (timeOf(a) < timeOf(b) ? 1 : -1))

  return {
    '/safecheck/mobile/scatter/bizUserInfoList': ({ params }) =>
      page(customers.filter((customer) => isMeant(customer, params)).map(rowOf), params),

    '/safecheck/mobile/scatter/secondarySafeCheckList': ({ params }) => {
      // Every fifth customer counts as due, at positions 2, 7, 12 and so on. The position is that
      // in the full list, so a search doesn't change who is due.
      const due = customers.filter((customer, at) => at % 5 === 2 && isMeant(customer, params))
      const rows = due.map((customer) => ({
        ...customer,
        areaId: customer.areasId,
        lastSafeCheckState: '有隐患未处理',
        taskRecordId: visits.all.find(({ userId }) => userId === customer.userId)?.taskRecordId,
        planId: 'PL1',
      }))
      return page(rows, params)
    },

    '/safecheck/mobile/scatter/bulidPlanTaskRecord': ({ params }) => {
      const customer = customers.find(({ addressId }) => addressId === params.addressId)
      return customer ? visit(customer) : failure('未查询到用户')
    },

    '/safecheck/mobile/scatter/areaList': () =>
      places(customers.map(({ areasId, areaName }) => [areasId, areaName])),
    '/safecheck/mobile/scatter/housingEstateList': ({ params }) =>
      places(
        customers
          .filter(({ areasId }) => areasId === params.areasId)
          .map(({ housingEstateId, housingEstateName }) => [housingEstateId, housingEstateName]),
      ),
    '/safecheck/mobile/scatter/isRfIdRepeat': ({ params }) => {
      // The meter being edited is left out, so keeping its own tag isn't reported as a repeat.
      const others = customers
        .flatMap(({ meters }) => meters)
        .filter(({ meterId }) => meterId !== params.meterId)
      const bound = new Set(others.map(({ rfId }) => rfId))
      return String(params.rfIds ?? '')
        .split(',')
        .filter((rfId) => rfId && bound.has(rfId))
    },
    '/safecheck/mobile/user/addUser': ({ params }) => {
      const { user, planId } = JSON.parse(params.reqJson)
      // A customer without a number passes, because an empty number can't clash.
      if (user.userNo && customers.some(({ userNo }) => userNo === user.userNo))
        return failure('用户号已存在')
      // Someone of the same estate lends the fields that the form doesn't ask for, such as the
      // area; failing that, the first customer does.
      const [neighbour] = customers.filter(({ housingEstateId }) => housingEstateId === user.housingEstateId)
      // Taken before the push: with 40 customers the new one is N40, its address AN40 and its
      // first meter MN400.
      const id = `N${customers.length}`
      // The order of the spreads matters: borrowed values first, then what was typed, then the new
      // ids, so that no meter keeps the id of the one it was copied from.
      const meters = (user.meterList ?? []).map((meter: Row, at: number) => ({
        ...(neighbour ?? customers[0]).meters[0],
        ...meter,
        meterId: `M${id}${at}`,
        addressId: `A${id}`,
      }))
      // Ids, bills and meters come last for the same reason; otherwise the new customer would
      // carry the neighbour's bills and address id.
      const customer: Household = {
        ...(neighbour ?? customers[0]),
        ...user,
        userId: id,
        userType: user.userTypeId,
        addressId: `A${id}`,
        bills: [],
        meters,
      }
      customers.push(customer)
      return visit(customer, String(planId))
    },

    '/safecheck/mobile/scatter/recordHistory': ({ params }) => {
      const rows = done().filter((one) => !params.date || timeOf(one).startsWith(params.date))
      return page(
        rows.map((one) => {
          const { userNo, userName, addressDesc, safecheckStateName, auditState, taskRecordId } =
            visits.row(one)
          const texts = { userNo, userName, addressDesc, safeCheckState: safecheckStateName }
          return { ...texts, taskRecordId, auditState, isAbandoned: !!one.isAbandoned, execTime: timeOf(one) }
        }),
        params,
      )
    },
    '/safecheck/mobile/scatter/countByDate': ({ params }) =>
      String(params.date || day())
        .split(',')
        .map((date) => {
          const ofDay = done().filter((one) => timeOf(one).startsWith(date))
          // States below 5 count as entered. A visit without a state gives NaN and is counted in
          // the total only.
          const entered = ofDay.filter(({ safecheckState }) => Number(safecheckState) < 5)
          return { date, total: ofDay.length, enterCount: entered.length }
        }),
    '/safecheck/mobile/record/queryScatterSafeCheckRecordBySearch': ({ params }) => {
      // Visits made for a plan are left out here, though the history above shows them too.
      const rows = done().filter(({ planId, safecheckState: state }) => {
        return !planId && (!params.safecheckState || state === params.safecheckState)
      })
      return page(rows.filter((one) => isMeant(visits.customerOf(one), params)).map(visits.row), params)
    },
  }
}
