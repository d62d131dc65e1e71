/*
 * Computes figures about the readers' work from the current state of the book. Planned customers
 * become rows, rows are flattened into single readings, and the counts, quantities and water
 * charges are derived from those at each request, so nothing has to be kept up to date. A task id
 * narrows most of them to one plan, and leaving it out spans all plans. The payment figures are
 * constants apart from the number of unpaid customers, and the trend over eight days follows a
 * formula, not the book.
 */
import { page } from '../pages.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { bookOf } from './book.ts'
import { customerRow } from './customerRow.ts'
import { readConditions } from './reference.ts'

/** Figures of the readers' work. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  // Builds the rows anew at each call, so readings stored in the meantime are included.
  const rowsOf = (taskId?: string) =>
    book.planned
      .filter((one) => !taskId || one.taskId === String(taskId))
      .map((one) => customerRow(one, book.customerOf(one), book.planOf(one.taskId)))
  // One entry per meter, not per customer: someone with two meters counts twice in figures based
  // on this.
  const readingsOf = (taskId?: string) => rowsOf(taskId).flatMap(({ recordList }) => recordList)
  const isRead = ({ recordState }: { recordState: number }) => recordState === 1
  // A quantity may be missing, empty or a string. `|| 0` turns the first two into zero, and
  // `Number` makes sure that '5' and '7' add up to 12 instead of being joined.
  const usedOf = (readings: any[]) =>
    readings.reduce((sum: number, { usedQuantity }) => sum + Number(usedQuantity || 0), 0)
  /** What each customer of a utility for water owes for what was read. */
  const chargesOf = (taskId?: string) =>
    rowsOf(taskId).map(({ addressDesc, recordList }) => {
      // Charges cover the meters already read, even while others of the same customer are open;
      // `isDone` needs all of them. For 10 units used this gives 35.00 for water, 8.00 for sewage
      // and 43.00 in total.
      const used = usedOf(recordList.filter(isRead))
      return {
        addressDesc,
        isDone: recordList.every(isRead),
        totalUsedQuantity: used,
        totalUsedPrice: (used * 3.5).toFixed(2),
        totalSewagePrice: (used * 0.8).toFixed(2),
        totalPrice: (used * 4.3).toFixed(2),
      }
    })
  // The used quantity is summed over the finished readings alone, so a figure on an open reading
  // does not count.
  const counts = (taskId?: string) => {
    const all = readingsOf(taskId)
    const done = all.filter(isRead)
    return { all, done, used: usedOf(done) }
  }
  return {
    '/meterread/mobile/task/analyzeInfo': ({ params }) =>
      page(
        book.plans.map((plan) => {
          const { all, done, used } = counts(plan.taskId)
          // Derived by subtraction, so that executed and open readings add up to `recordTotal`.
          const notExecutedCount = all.length - done.length
          return {
            ...plan,
            recordTotal: all.length,
            totalGasQuantity: used,
            executedCount: done.length,
            notExecutedCount,
          }
        }),
        params,
      ),
    '/meterread/mobile/statistic/getPayStatistic': () => ({
      unpaidNum: book.customers.filter(({ bills }) => bills.length).length,
      paidNum: 9,
      wechatNum: 4,
      wechatAmount: 212.5,
      alipayNum: 3,
      alipayAmount: 160,
      cashNum: 2,
      cashAmount: 98.4,
    }),
    '/meterread/mobile/record/multiMeterStatisticsSearchTotal': ({ params }) => {
      // The three numbers count meters, as their names say, and the last two add up to the first.
      const { all, done } = counts(params.taskId)
      return {
        shouldReadMeterNum: all.length,
        meterreadNum: done.length,
        noMeterreadNum: all.length - done.length,
      }
    },
    '/meterread/mobile/record/multiMeterStatisticsSearchList': ({ params }) => readingsOf(params.taskId),
    '/meterread/mobile/record/waterChargeStatisticsSearchTotal': ({ params }) => {
      // The amount below adds the totals already rounded to two places, so it agrees with the sum
      // of the prices shown in the list.
      const charges = chargesOf(params.taskId)
      return {
        totalInnerUserCount: charges.length,
        executedInnerUserCount: charges.filter(({ isDone }) => isDone).length,
        totalPriceAmount: charges.reduce((sum, { totalPrice }) => sum + Number(totalPrice), 0).toFixed(2),
      }
    },
    '/meterread/mobile/record/waterChargeStatisticsSearchList': ({ params }) => chargesOf(params.taskId),
    '/meterread/mobile/record/queryWaterStatistic': () => ({
      totalHouseholds: rowsOf().length,
      totalMeterNum: readingsOf().length,
      totalUsedQuantity: counts().used,
    }),
    '/meterread/mobile/user/meterReadFeeQuery': () =>
      book.customers
        .filter(({ bills }) => bills.length)
        .map((one) => {
          // Customers without bills were filtered out just before, so `bills[0]` below exists. The
          // same sum is sent as the total and as the money due, since no other fee is added.
          const owed = one.bills.reduce((sum, { feeTotal }) => sum + feeTotal, 0).toFixed(2)
          return {
            innerUserNo: one.innerUserNo,
            userName: one.userName,
            userAddress: one.addressDesc,
            balance: 0,
            meterReadDate: one.bills[0].billDate,
            costTotal: owed,
            otherFee: '0.00',
            feesMoney: owed,
          }
        }),
    '/meterread/mobile/statistic/getSysUserWorkStatistics': () => {
      // Covers all plans. The breakdown goes by each meter's own condition and keeps conditions
      // with a count of 0.
      const { done, used } = counts()
      return {
        totalUsedQuantity: used,
        num: done.length,
        readConditionList: readConditions.map(({ id, name }) => ({
          readCondition: name,
          num: done.filter((one: any) => one.thisReadCondition === id).length,
        })),
      }
    },
    '/meterread/mobile/statistic/getSysUserTrendStatistics': () =>
      Array.from({ length: 8 }, (_, at) => ({
        meterreadDate: day(at - 7).slice(5),
        num: 6 + ((at * 5) % 9),
      })),
  }
}
