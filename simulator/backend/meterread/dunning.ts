/*
 * Runs one collection task over the customers who have a number and unpaid bills. The records are
 * made when the server is set up, and each visit reported is added to its record; having a visit
 * is what moves a record, and finally the task, from open to done. The list of due bills stands
 * apart from this: it reads the customers' present bills at each request.
 */
import { page } from '../pages.ts'
import { formatNow, day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf } from './book.ts'

interface Visit {
  collUserName: string
  collDate: string
  collResult: string
  collType: string
  photoUrls: string
}

interface Owing {
  collRecordId: string
  collTaskId: string
  userId: string
  /** What he owed when the task was made. */
  due: string
  visits: Visit[]
}

/** Customers who are visited for what they owe. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const owing = book.customers.filter(({ userNo, bills }) => userNo && bills.length)
  // The amount is fixed here as text with two decimals, so bills of 20.5 and 10 stay '30.50' in
  // the record even if they change later. Ids count from C1.
  const records: Owing[] = owing.map(({ userId, bills }, at) => ({
    collRecordId: `C${at + 1}`,
    collTaskId: 'CT1',
    userId,
    due: bills.reduce((sum, { feeTotal }) => sum + feeTotal, 0).toFixed(2),
    visits: [],
  }))
  const isDone = ({ visits }: Owing) => visits.length > 0
  const row = (record: Owing) => {
    const customer = book.customers.find(({ userId }) => userId === record.userId)!
    // The newest visit comes first, so this is the latest one, or undefined before any visit,
    // which leaves the payment and visit columns empty.
    const [last] = record.visits
    return {
      collRecordId: record.collRecordId,
      userName: customer.userName,
      userNo: customer.userNo,
      address: customer.addressDesc,
      addressDesc: customer.addressDesc,
      tel: customer.mobile,
      startPayDate: day(-40),
      payMoney: record.due,
      payType: last ? '现金支付' : '',
      collType: last?.collType ?? '',
      collTime: last?.collDate ?? '',
    }
  }
  return {
    '/meterread/mobile/collTask/queryCollTaskList': ({ params }) => {
      const execCount = records.filter(isDone).length
      const task = {
        collTaskId: 'CT1',
        taskName: '城东片区催收',
        remark: '优先两个月以上',
        deadlineDate: day(12),
        execCount,
        totalCount: records.length,
      }
      // The task is in state 1 only when all records have a visit: with 4 of 5 visited it is
      // listed for taskState 0, and after the fifth for taskState 1. A missing taskState becomes
      // NaN and lists nothing.
      const state = Number(execCount === records.length)
      return page(state === Number(params.taskState) ? [task] : [], params)
    },
    '/meterread/mobile/collTaskRecord/queryCollRecordList': ({ params }) => {
      // A missing filter becomes an empty string, which every text includes, so it excludes
      // nobody.
      const { userName = '', userNo = '', addressDesc = '' } = params
      // Must filter by state before mapping, because the rows no longer carry the visits that
      // decide it.
      const found = records
        .filter((record) => Number(isDone(record)) === Number(params.collState))
        .map(row)
        .filter(
          (one) =>
            one.userName.includes(userName) &&
            one.userNo.includes(userNo) &&
            one.address.includes(addressDesc),
        )
      return page(found, params)
    },
    '/meterread/mobile/collTaskRecord/syncCollRecord': ({ params }) => {
      const record = records.find(({ collRecordId }) => collRecordId === params.collRecordId)
      if (!record) return failure('催收记录不存在')
      const { collResult = '已缴费', photoUrls = '' } = params
      // Put in front, since the row takes the first entry as the latest visit and the history is
      // listed in this order.
      record.visits.unshift({
        collUserName: '林小舟',
        collDate: formatNow(),
        collResult,
        collType: '上门催收',
        photoUrls,
      })
      return null
    },
    '/meterread/mobile/collTaskRecord/queryCollRecordHistories': ({ params }) =>
      page(records.find(({ collRecordId }) => collRecordId === params.collRecordId)?.visits ?? [], params),
    '/meterread/mobile/record/queryUserDueBillList': ({ params }) => {
      const { userName = '', userNo = '', addressDesc = '' } = params
      const found = book.customers.filter(
        (one) =>
          one.bills.length &&
          one.userName.includes(userName) &&
          one.userNo.includes(userNo) &&
          one.addressDesc.includes(addressDesc),
      )
      const sum = (bills: { feeTotal: number }[]) =>
        bills.reduce((total, { feeTotal }) => total + feeTotal, 0)
      // A missing or unreadable startNum counts as 0. The pageSize has no such fallback: without
      // it the end of the slice is NaN and the list is empty.
      const start = Number(params.startNum) || 0
      // The count and the amount cover everyone found, while billList holds one page: startNum 20
      // and pageSize 10 give places 20 to 29.
      return {
        totalCount: found.length,
        totalAmount: sum(found.flatMap(({ bills }) => bills)).toFixed(2),
        billList: found.slice(start, start + Number(params.pageSize)).map((one) => ({
          taskRecordId: one.userId,
          userName: one.userName,
          userNo: one.userNo,
          userAddress: one.addressDesc,
          billsDueAmount: sum(one.bills).toFixed(2),
          billDetailList: one.bills,
        })),
      }
    },
  }
}
