/*
 * Filters a world's visits into the lists an inspector works from. Most list handlers give rows a
 * test on the visit; rows turns the matches into rows and applies the place and text filters, some
 * handlers then sort them, and listedOf cuts out the page and fills it with whole records. Moving
 * and reserving change the shared visits in place, so the next list shows the new order or
 * appointment.
 */
import type { SimServer } from '../types.ts'
import { safecheckStates } from './reference.ts'
import { lastInspection } from './finished.ts'
import { visitsOf, type Inspection } from './inspections.ts'
import { listedOf } from './listed.ts'
import { SAMPLING_PLANS } from './plans.ts'

const PLACE = ['planId', 'housingEstateId', 'buildingNo', 'unitNo'] as const
const TYPED = [
  'userName',
  'userNo',
  'meterNo',
  'telephone',
  'addressDesc',
  'rfId',
  'barCodeId',
  'cardNo',
] as const
const SORT_KEYS: Record<string, 'addressDesc' | 'sortNo' | 'userNo'> = {
  0: 'addressDesc',
  1: 'sortNo',
  3: 'userNo',
}

type Params = Record<string, any>

/** The lists of households: still to be done, done, rejected, given up, and what a search finds. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const page = listedOf(world)

  // An absent or empty param filters nothing. Places must be equal as text, so unitNo 1 doesn't
  // find 11, while typed fields need only contain what was given: userNo 12 finds 3124.
  const rows = (params: Params, isWanted: (visit: Inspection) => boolean) =>
    visits.all
      .filter(isWanted)
      .map(visits.row)
      .filter(
        (row) =>
          PLACE.every((key) => !params[key] || String(row[key]) === params[key]) &&
          TYPED.every((key) => !params[key] || String(row[key] ?? '').includes(params[key])),
      )
  // Digits inside a text are compared by value, so 9 comes before 10. An unknown sort type keeps
  // the order of the visits, which descFlag can still reverse. Both steps change the array itself;
  // rows hands out a new one, so visits.all keeps its order.
  const inOrder = (found: ReturnType<typeof rows>, { addressSortType, descFlag }: Params) => {
    const key = SORT_KEYS[addressSortType]
    if (key) found.sort((a, b) => String(a[key]).localeCompare(String(b[key]), 'zh', { numeric: true }))
    return descFlag === 'true' ? found.reverse() : found
  }
  const isDone = (visit: Inspection) => !visit.isAbandoned && !!visits.row(visit).finished

  return {
    '/safecheck/mobile/record/page': ({ params }) => {
      const { userType, lastState } = params
      const isWanted = (visit: Inspection) => {
        const { userId, userType: type } = visits.customerOf(visit)
        // lastState may name several states: with 2,3 a customer stays whose last inspection ended
        // in either.
        const { safecheckState: last }: Params = lastInspection(visits.all, userId)
        return (!userType || type === userType) && (!lastState || lastState.split(',').includes(last))
      }
      // rowOf counts a visit that was sent in but has auditState 3 as unfinished, so a rejected
      // one turns up here too.
      const isOpen = (visit: Inspection) => !visit.isAbandoned && !!visits.row(visit).unFinished
      return page(
        inOrder(
          rows(params, (visit) => isOpen(visit) && isWanted(visit)),
          params,
        ),
        params,
      )
    },
    '/safecheck/mobile/record/getSafecheckStateExecCount': ({ params }) => {
      const done = rows(params, isDone)
      return safecheckStates
        .map(({ key, value }) => ({
          planId: params.planId,
          housingEstateId: params.housingEstateId ?? '',
          buildingNo: params.buildingNo ?? '',
          unitNo: params.unitNo ?? '',
          safecheckState: key,
          safecheckStateName: value,
          execCount: done.filter(({ safecheckState }) => safecheckState === key).length,
        }))
        .filter(({ execCount }) => execCount)
    },
    '/safecheck/mobile/record/pageBySafecheckState': ({ params }) =>
      page(
        rows(params, isDone).filter(
          ({ safecheckState }) => !params.safecheckState || safecheckState === params.safecheckState,
        ),
        params,
      ),
    '/safecheck/mobile/record/auditReject/page': ({ params }) =>
      page(
        rows({}, ({ auditState }) => auditState === 3),
        params,
      ),
    '/safecheck/mobile/record/queryAbandonRecords': ({ params }) =>
      page(
        rows(params, ({ isAbandoned }) => !!isAbandoned).map((row) => ({
          ...row,
          abandonReason: '房屋已拆除',
        })),
        params,
      ),
    '/safecheck/mobile/record/bySearch': ({ params }) => {
      const isAbandoned = Number(params.isAbandoned) === 1
      // With planType 20 only visits of SAMPLING_PLANS are found, otherwise only the others, which
      // include those outside any plan. For given-up visits the finished and unFinished params are
      // ignored.
      const found = rows(params, (visit) => !!visit.isAbandoned === isAbandoned).filter(
        (row) =>
          SAMPLING_PLANS.includes(String(row.planId)) === (Number(params.planType) === 20) &&
          (!params.safecheckState || row.safecheckState === params.safecheckState) &&
          (['finished', 'unFinished'] as const).every(
            (key) => isAbandoned || !params[key] || String(row[key]) === params[key],
          ),
      )
      return page(inOrder(found, params), params)
    },
    '/safecheck/mobile/plan/moveRecordSortNo': ({ params }) => {
      const from = visits.all.findIndex(({ taskRecordId }) => taskRecordId === params.taskRecordId)
      // Looked up before the visit is taken out, so it lands on the number asked for: moving 1 to
      // 3 turns A B C D into B C A D. A number that no visit has puts it at the end.
      const to = visits.all.findIndex(({ sortNo }) => sortNo === Number(params.targerSortNo))
      const [moved] = visits.all.splice(from, 1)
      visits.all.splice(to < 0 ? visits.all.length : to, 0, moved)
      // Numbers run through the whole list, across plans, and visits outside any plan, which start
      // with 0, get one here too.
      visits.all.forEach((visit, at) => (visit.sortNo = at + 1))
      return null
    },
    '/safecheck/mobile/record/reservation': ({ params }) => {
      for (const id of [params.taskRecordIds].flat()) {
        const visit = visits.find(id)
        if (visit) visit.appointmentTime = params.appointmentTime
      }
      return null
    },
    '/safecheck/mobile/sms/sendSafecheckSMS': () => null,
  }
}
