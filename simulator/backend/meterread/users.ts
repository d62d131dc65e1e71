/*
 * Looks customers up directly in the book, without regard to plans, and shows their details, bills
 * and past readings. The search gives a short row, and its `userNo` is what the detail and the
 * bill query take to find the customer again. Names, meters and debts come from the book, while
 * past payments and readings are made up by position, stepping back from today.
 */
import { page } from '../pages.ts'
import { day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf } from './book.ts'

/**
 * Days per step back in the histories. The entry at position 0 lies 30 days back and the one at
 * position 2 lies 90.
 */
const MONTH = 30

/** Customers outside all plans, as the query shows them. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  return {
    '/meterread/mobile/user/queryUserList': ({ params }) => {
      // Missing terms default to an empty string, which matches any text.
      const { userName = '', userNo = '', meterNo = '', address = '', sealCode = '' } = params
      // All terms must match at once. A seal code is taken to be 'F' followed by the customer's
      // number, so 'F10' finds numbers that start with 10. A customer without meters is not found
      // even if no meter number was given, as `some` is false for an empty list.
      const found = book.customers.filter(
        (one) =>
          one.userName.includes(userName) &&
          one.userNo.includes(userNo) &&
          one.addressDesc.includes(address) &&
          `F${one.userNo}`.includes(sealCode) &&
          one.meters.some((meter) => meter.meterNo.includes(meterNo)),
      )
      return page(
        found.map((one) => ({ userName: one.userName, userNo: one.userNo, address: one.addressDesc })),
        params,
      )
    },
    '/meterread/mobile/user/getUserDetail': ({ params }) => {
      const customer = book.byNo(params.userNo)
      if (!customer) return failure('未查询到用户')
      // Decides the balances below: with bills of 20.5 the debt reads '20.50' and both balances
      // '0.00', while without a debt they show a credit of '36.50'. The opening date is taken from
      // the first meter, so the customer needs at least one.
      const owed = customer.bills.reduce((sum, { feeTotal }) => sum + feeTotal, 0)
      return {
        userName: customer.userName,
        userNo: customer.userNo,
        address: customer.addressDesc,
        addressDesc: customer.addressDesc,
        openDate: customer.meters[0].installDate,
        contactPhone: customer.telephone,
        mobile: customer.mobile,
        consumpattrDesc: customer.userType === '2' ? '商业用气' : '居民用气',
        recordOperatorName: '林小舟',
        actualSavingSum: owed.toFixed(2),
        savingSum: owed ? '0.00' : '36.50',
        accountBalance: owed ? '0.00' : '36.50',
        taskId: book.planned.find(({ userId }) => userId === customer.userId)?.taskId ?? '',
        meterList: customer.meters.map((meter) => ({
          meterId: meter.meterId,
          meterNo: meter.meterNo,
          meterTypeDes: meter.meterModel,
          accumulativeAmount: meter.lastMeterNum,
          thisMeterNum: meter.lastMeterNum,
          usedQuantity: 17,
          yearsAmount: 198,
        })),
      }
    },
    '/meterread/mobile/user/billQuery': ({ params }) =>
      book.byNo(params.userNo)
        ? ['微信', '现金', '银行代扣'].map((payModelDes, at) => ({
            payModelDes,
            payDate: day(-MONTH * (at + 1)),
            feeAmount: (52.3 + at).toFixed(2),
          }))
        : [],
    '/meterread/mobile/user/queryMeterreadHistoryList': ({ params }) =>
      Array.from({ length: 6 }, (_, at) => ({
        meterNo: params.meterNo,
        readConditionDes: '正常',
        meterReadTime: `${day(-MONTH * (at + 1))} 09:30`,
        usedQuantity: 15 + at,
      })),
  }
}
