/*
 * Serves the lists a reader works through: plans, customers still open, customers done, and a
 * search over both. Requests start from the plans or the planned customers in the book, narrow
 * them by the parameters, turn them into rows and mostly cut out one page. Sorting comes before
 * the conversion to rows, because it needs the plan's `sortNo` and the customer behind the entry.
 * Nothing here changes the book.
 */
import { page } from '../pages.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf, isRead, type SimPlanned } from './book.ts'
import { rowsOf } from './customerRow.ts'
import { readConditions } from './reference.ts'

/** What a search looks into. */
const SEARCHED = [
  'userName',
  'userNo',
  'meterNo',
  'mobile',
  'addressDesc',
  'sealCode',
  'meterCaseNo',
] as const

/** Plans and their customers, as a reader works through them. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const row = rowsOf(world)
  // Without a task id the customers of all plans are taken. The id is turned into a string first,
  // so a number sent by the app matches too.
  const ofTask = (taskId: unknown) => book.planned.filter((one) => !taskId || one.taskId === String(taskId))

  /** 1 and 2 by the plan's order, 1 also downwards; 6 by the customers' numbers. */
  const sorted = (planned: SimPlanned[], { sortType, orderBy }: Record<string, any>) => {
    const userNo = (one: SimPlanned) => book.customerOf(one).userNo
    // Sorting works on a copy, since `sort` and `reverse` reorder in place and would otherwise
    // disturb the list that was passed in.
    const list = [...planned].sort((a, b) =>
      String(sortType) === '6' ? userNo(a).localeCompare(userNo(b)) : a.sortNo - b.sortNo,
    )
    // The reversal applies to whichever order was chosen, the one by customers' numbers included.
    return String(orderBy) === '1' ? list.reverse() : list
  }

  // Terms combine with "and": a row must contain each text that was given, while empty ones are
  // skipped. A bar code is stricter, as it must equal the steel number of one of the customer's
  // meters in full.
  const matches = (found: ReturnType<typeof row>, params: Record<string, any>) =>
    SEARCHED.every((key) => !params[key] || String(found[key]).includes(params[key])) &&
    (!params.barCode || found.recordList.some(({ meterSteelNo }) => meterSteelNo === params.barCode))

  return {
    '/meterread/mobile/task/page': ({ params }) => {
      const { finished, planName = '', meterreadPeriod = '' } = params
      // A `finished` of '0' is a real filter here and selects the open plans; a missing or empty
      // value lets both kinds through. The period is compared with the beginning of the plan's
      // date, so a year and month suffice.
      const plans = book.plans
        .map(book.planRow)
        .filter((plan) => finished === undefined || finished === '' || plan.finished === Number(finished))
        .filter((plan) => plan.planName.includes(planName))
        .filter((plan) => plan.planMeterreadDate.startsWith(meterreadPeriod))
      return page(plans, params)
    },
    '/meterread/mobile/task/getTaskById': ({ params }) => {
      const plan = book.planOf(params.taskId)
      return plan ? book.planRow(plan) : failure('计划不存在', '800001')
    },
    '/meterread/mobile/record/multiMeterNotExecList': ({ params }) => {
      // One listed reading is enough to leave out its whole customer, even if he has further
      // meters.
      const left = String(params.excludeRecordIds ?? '').split(',')
      const open = ofTask(params.taskId).filter(
        (one) => !isRead(one) && !one.readings.some(({ taskRecordId }) => left.includes(taskRecordId)),
      )
      return page(sorted(open, params).map(row), params)
    },
    '/meterread/mobile/record/execList': ({ params }) => {
      const done = ofTask(params.taskId).filter(isRead).map(row)
      // Counts customers, not meters, and drops conditions nobody has. Three customers read with
      // '0', '0' and '1' give two entries, with counts 2 and 1.
      return readConditions
        .map(({ id, name }) => ({
          readCondition: id,
          readConditionName: name,
          count: done.filter(({ readCondition }) => readCondition === id).length,
        }))
        .filter(({ count }) => count)
    },
    '/meterread/mobile/record/multiMeterExecListByReadCondition': ({ params }) => {
      const done = ofTask(params.taskId).filter(isRead).map(row)
      return page(
        done.filter(({ readCondition }) => !params.readCondition || readCondition === params.readCondition),
        params,
      )
    },
    '/meterread/mobile/record/multiMeterSearchListNew': ({ params }) => {
      const { taskId, finished, unFinished, readCondition } = params
      // Unlike in the list of plans, '0' for `finished` or `unFinished` means no restriction, just
      // as a missing value does.
      const found = sorted(ofTask(taskId), params)
        .map(row)
        .filter((one) => matches(one, params))
        .filter((one) => !Number(finished) || one.finished)
        .filter((one) => !Number(unFinished) || one.unFinished)
        .filter((one) => !readCondition || one.readCondition === readCondition)
      return page(found, params)
    },
  }
}
