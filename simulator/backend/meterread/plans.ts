/*
 * Changes the plans themselves: closes them, hands them to another reader and rearranges the
 * customers within them. The handlers write straight into the objects of the book, so later
 * requests that read the same book see the result without a further step. Two ways of ordering
 * exist side by side: moving one customer shifts his neighbours, while the batch update writes the
 * numbers as sent.
 */
import { page } from '../pages.ts'
import { people } from '../staff.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf } from './book.ts'

const CLOSED = 4

/** Plans are closed, handed over and put into another order. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  // Plans can be handed to people of this department alone. The list offered to the app and the
  // check of the receiver both use it, so they cannot disagree.
  const readers = people.filter(({ department }) => department === 'D01')
  return {
    '/meterread/mobile/record/closeTask': ({ params }) => {
      const plan = book.planOf(params.taskId)
      if (!plan) return failure('计划不存在', '800001')
      plan.taskState = CLOSED
      return null
    },
    '/meterread/mobile/queryCanDispatchTaskPageList': ({ params }) => {
      const { planName = '', meterreadPeriod = '' } = params
      const plans = book.plans
        .map(book.planRow)
        .filter((plan) => !plan.finished && plan.planName.includes(planName))
        .filter((plan) => plan.planMeterreadDate.startsWith(meterreadPeriod))
      return page(plans, params)
    },
    '/meterread/mobile/getMeterReadUserList': () =>
      readers.map(({ accountNo, userName }) => ({ sysUserId: accountNo, sysUserName: userName })),
    '/meterread/mobile/meterReadTaskDispatchToFront': ({ params }) => {
      const receiver = readers.find(({ accountNo }) => accountNo === params.receiverId)
      if (!receiver) return failure('转派人员不存在')
      const ids = String(params.taskIdList).split(',')
      // The remaining plans are worked out before `splice` empties the array, because arguments
      // are evaluated first. Refilling the same array, not assigning a new one, keeps it valid for
      // others that hold it.
      book.plans.splice(0, book.plans.length, ...book.plans.filter(({ taskId }) => !ids.includes(taskId)))
      return null
    },
    '/meterread/mobile/changeSort': ({ params }) => {
      const moved = book.byReading(params.taskRecordId)
      if (!moved) return failure('记录不存在')
      const wanted = Number(params.sortNo)
      // Moving from 5 to 2 pushes 2, 3 and 4 up to 3, 4 and 5; moving from 2 to 5 pulls 3, 4 and 5
      // down to 2, 3 and 4. If the place stays the same, nobody matches.
      const isUp = wanted < moved.sortNo
      for (const one of book.planned.filter(({ taskId }) => taskId === moved.taskId)) {
        if (isUp && one.sortNo >= wanted && one.sortNo < moved.sortNo) one.sortNo++
        if (!isUp && one.sortNo <= wanted && one.sortNo > moved.sortNo) one.sortNo--
      }
      // Has to come after the loop, which compares the neighbours with the old number.
      moved.sortNo = wanted
      return null
    },
    '/meterread/mobile/task/batchUpdateAddrSortNo': ({ params }) => {
      const { taskId, addrSortNoList } = JSON.parse(params.reqJson)
      // Neighbours are not shifted here, so the list sent must itself give a consistent order. An
      // address code without a customer in the plan is passed over.
      for (const { addrCode, sortNo } of addrSortNoList) {
        const planned = book.planned.find(
          (one) => one.taskId === String(taskId) && book.customerOf(one).addressId === addrCode,
        )
        if (planned) planned.sortNo = Number(sortNo)
      }
      return null
    },
    '/meterread/mobile/record/queryLastModifyTimeList': ({ params }) =>
      String(params.taskRecordIdList)
        .split(',')
        .map((taskRecordId) => ({ taskRecordId, lastModifiedTime: book.reading(taskRecordId)?.time })),
  }
}
