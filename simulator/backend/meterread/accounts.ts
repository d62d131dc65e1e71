/*
 * Answers the reading form's questions about fees, prices, past readings and contact data, looking
 * customers and meters up through the book. Most answers are derived from the customer's bills or
 * the meter's last number, mixed with fixed sample figures. One route also writes: it changes the
 * found meter and customer in place and gives the reading a new version, which the caller has to
 * keep for its next request.
 */
import { day } from '../time.ts'
import { PRICE, type Household } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf, newVersion, period } from './book.ts'

/**
 * Rounds each bill to whole cents before adding, so that fractions such as 0.1 + 0.2 leave no
 * stray digits in the sum. Callers divide by 100 to get yuan.
 */
const cents = (customer: Household) =>
  customer.bills.reduce((sum, { feeTotal }) => sum + Math.round(feeTotal * 100), 0)

/** What a customer owes and pays, as the reading form asks for it. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  return {
    '/meterread/mobile/user/feeQuery': ({ params }) => {
      const customer = book.byNo(params.userNo)
      if (!customer) return failure('未查询到用户')
      // Debt is shown as a negative balance: bills of 20.5 and 10 give 3050 cents, 30.5 owed and a
      // balance of -30.5. With nothing owed the balance is a fixed 36.5.
      const owed = cents(customer) / 100
      return {
        accountBalance: owed ? -owed : 36.5,
        lastMonthUsedQuantity: 17,
        userTypeDes: customer.userType === '2' ? '工商户' : '居民户',
        feeRecordStr: customer.bills
          .map(({ billDate, feeTotal }) => `${billDate}气费：${feeTotal}`)
          .join('\n'),
        feeRecordCount: customer.bills.length,
        feesTotal: owed,
        feeLateAmount: 0,
        ext: { lastPaymentDate: day(-33), lastPayAmount: 52.3, withholdRelation: '否' },
      }
    },
    '/meterread/mobile/record/meterPriceQuery': ({ params }) =>
      (book.byNo(params.userNo)?.meters ?? []).map(({ meterNo }) => ({
        meterNo,
        priceRecordList: [
          { ladderPrice: PRICE, ladderRange: 300, ladderUseTotal: 126 },
          { ladderPrice: 3.79, ladderRange: 480, ladderUseTotal: 0 },
        ],
      })),
    '/meterread/mobile/record/getCalculationCharge': ({ params }) =>
      (Number(params.usedQuantity) * PRICE).toFixed(2),
    '/meterread/mobile/record/checkGasQuantityAbnormal': ({ params }) =>
      Number(params.usedQuantity) > 100 ? failure('用量异常', '9901') : null,
    '/meterread/mobile/queryUserAddrInfo': () => ({ netHallBindFlag: '1', addrType: 3, gasSourceType: 2 }),
    '/meterread/mobile/record/queryMeterReadRecordHistories': ({ params }) => {
      // The meter asked for comes first; without a match, the first meter of the customer is
      // taken.
      const meter = book.meter(params.meterId) ?? book.byNo(params.userNo)?.meters[0]
      if (!meter) return []
      // Newest first, each reading starting where the next older one ended. With a last number of
      // 500 the rows run 483 to 500, then 466 to 483, so the usage of 17 fits every row.
      return Array.from({ length: 6 }, (_, back) => ({
        meterreadPeriod: day(-30 * (back + 1)).slice(0, 7),
        lastMeterNum: meter.lastMeterNum - 17 * (back + 1),
        thisMeterNum: meter.lastMeterNum - 17 * back,
        regulatedQuantity: 0,
        usedQuantity: 17,
      }))
    },
    '/meterread/mobile/record/queryLastTaskRecordByUserNo': ({ params }) => {
      const customer = book.byNo(params.userNo)
      const meter = customer?.meters[0]
      if (!customer || !meter) return null
      return {
        taskRecordId: `L${customer.userNo}`,
        userNo: customer.userNo,
        userName: customer.userName,
        mobile: customer.mobile,
        addressDesc: customer.addressDesc,
        userType: customer.userType,
        meterNo: meter.meterNo,
        meterModel: meter.meterModel,
        lastMeterNum: meter.lastMeterNum - 17,
        lastMeterreadDate: `${day(-60)} 10:00:00`,
        thisMeterNum: meter.lastMeterNum,
        usedQuantity: 17,
        totalBuygasQuantity: meter.totalBuygasQuantity,
        thisReadCondition: '0',
        thisReadConditionStr: '正常',
        remark: '表具运行正常',
        meterreadPeriod: period,
        signature: customer.hasDog ? 'false' : '',
        sysUserName: '林小舟',
        sysUserMobile: '13800000001',
        photoList: [],
      }
    },
    '/meterread/mobile/record/getNoticePrintFeeInfo': ({ params }) => {
      const customer = book.byNo(params.userNo)
      // Print settings common to all lines of the notice; each text is spread together with them
      // into an object of its own.
      const line = { position: 0, size: 0, fontstyle: 0, newlineNum: 1, cutoffline: 0, contenttype: 0 }
      const texts = [
        '栖川燃气缴费通知单',
        `用户号：${params.userNo}`,
        `用户名：${customer?.userName}`,
        `应缴金额：${((customer ? cents(customer) : 0) / 100).toFixed(2)}元`,
      ]
      return texts.map((content) => ({ ...line, content }))
    },
    '/meterread/mobile/record/queryCollectionInfo': ({ params }) => {
      const meter = book.meter(params.meterId)
      // An unknown meter is undefined, which no meters list contains, so no customer is found
      // either and the answer has empty fields with hasDog 0.
      const customer = book.customers.find(({ meters }) => meters.includes(meter!))
      return {
        barCode: meter?.barCodeId,
        meterNo: meter?.meterNo,
        mobile: customer?.mobile,
        tel: customer?.telephone,
        hasDog: Number(!!customer?.hasDog),
      }
    },
    '/meterread/mobile/record/updateCollectionInfo': ({ params }) => {
      const { taskRecordId, meterId, meterNo, barCode, mobile, tel, hasDog } = JSON.parse(params.reqJson)
      const reading = book.reading(taskRecordId)
      const meter = book.meter(meterId)
      const customer = book.customers.find(({ meters }) => meters.includes(meter!))
      // All three must be found before anything is written, so a refused request leaves no
      // half-made change.
      if (!reading || !meter || !customer) return failure('记录不存在')
      Object.assign(meter, { meterNo, barCodeId: barCode })
      // The flag goes through Number first because the string '0' would count as true by itself.
      Object.assign(customer, { mobile, telephone: tel, hasDog: !!Number(hasDog) })
      // The version changes along with the data and is returned, so that the sender can go on with
      // the current one.
      reading.time = newVersion()
      return reading.time
    },
  }
}
