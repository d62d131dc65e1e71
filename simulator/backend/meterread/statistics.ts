import { page } from '../pages.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { bookOf } from './book.ts'
import { customerRow } from './customerRow.ts'
import { readConditions } from './reference.ts'

/** Figures of the readers' work. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const readingsOf = (taskId?: string) =>
    book.planned
      .filter((one) => !taskId || one.taskId === String(taskId))
      .flatMap((one) => customerRow(one, book.customerOf(one), book.planOf(one.taskId)).recordList)
  const isRead = ({ recordState }: { recordState: number }) => recordState === 1
  const counts = (taskId?: string) => {
    const all = readingsOf(taskId)
    const done = all.filter(isRead)
    return { all, done, used: done.reduce((sum, one: any) => sum + Number(one.usedQuantity || 0), 0) }
  }
  return {
    '/meterread/mobile/task/analyzeInfo': ({ params }) =>
      page(
        book.plans.map((plan) => {
          const { all, done, used } = counts(plan.taskId)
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
      const { all, done } = counts(params.taskId)
      return {
        shouldReadMeterNum: all.length,
        meterreadNum: done.length,
        noMeterreadNum: all.length - done.length,
      }
    },
    '/meterread/mobile/record/multiMeterStatisticsSearchList': ({ params }) => readingsOf(params.taskId),
    '/meterread/mobile/user/meterReadFeeQuery': () =>
      book.customers
        .filter(({ bills }) => bills.length)
        .map((one) => ({
          innerUserNo: one.innerUserNo,
          userName: one.userName,
          userAddress: one.addressDesc,
          balance: 0,
          meterReadDate: one.bills[0].billDate,
          feesMoney: one.bills.reduce((sum, { feeTotal }) => sum + feeTotal, 0).toFixed(2),
        })),
    '/meterread/mobile/statistic/getSysUserWorkStatistics': () => {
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
