import { payDesk } from '../payments.ts'
import { day } from '../time.ts'
import { households, type Household } from '../town.ts'
import { failure, type SimHandler, type SimServer } from '../types.ts'
import { CASH, PAID, take, taking, takings, payTypes, type Taking } from './takings.ts'

const CLOSED = 3
const OPEN = 1

const sum = (amounts: number[]) => Math.round(amounts.reduce((total, one) => total + one, 0) * 100) / 100

/** How the history numbers the ways to pay. */
const modes: Record<string, number> = { [CASH]: 1, '0103': 5, '0203': 7, '0503': 12 }

const asPayment = ({ payId, userName, userNo, addressDesc, realPayMoney, payType, createTime }: Taking) => ({
  id: payId,
  custName: userName,
  userNo,
  addrDes: addressDesc,
  realAmt: realPayMoney.toFixed(2),
  chargeStaffName: '林小舟',
  payTime: createTime,
  payMode: modes[payType] ?? 0,
})

/** What customers owe, and how they pay it at the door. */
export const server: SimServer = (world) => {
  const desk = world.share(payDesk)
  const find = (userNo: string) => world.share(households).find((customer) => customer.userNo === userNo)
  const paidToday = (userNo: string) =>
    world.share(takings).list.find((one) => one.userNo === userNo && one.createTime.startsWith(day()))

  const arrears: SimHandler = ({ params }) => {
    const customer = find(params.userNo)
    if (!customer) return failure('未查询到该用户')
    const { bills } = customer
    const paid = bills.length ? undefined : paidToday(params.userNo)
    return {
      feeRecordCount: bills.length,
      feesTotal: sum(bills.map(({ feeTotal }) => feeTotal)),
      feeRecordList: bills.map((bill) => ({ ...bill, costTotal: bill.feeTotal })),
      ...(paid && {
        payState: PAID,
        payType: paid.payType,
        payTime: paid.createTime,
        payMoney: paid.realPayMoney,
      }),
    }
  }

  const history: SimHandler = ({ params: { userNo, beginDate, endDate } }) =>
    world
      .share(takings)
      .list.filter(({ payState, createTime, ...one }) => {
        const date = createTime.slice(0, 10)
        const isWithin = (!beginDate || date >= beginDate) && (!endDate || date <= endDate)
        return payState === PAID && one.userNo === userNo && isWithin
      })
      .map(asPayment)

  function book(customer: Household, amount: number, payType: string) {
    customer.bills = []
    take(world, taking(customer, amount, payType, 'P0201'))
  }

  return {
    '/tolvar/paymentInfo/queryArrearsInfo': arrears,
    '/tolvar/sr/paymentInfo/queryArrearsInfo': arrears,
    '/tolvar/paymentInfo/queryPaymentInfoHistory': history,
    '/tolvar/sr/paymentInfo/queryPaymentInfoHistory': history,
    '/tolvar/payCharge/getPayTypeList': () => Object.keys(payTypes),
    '/tolvar/payCharge/pay': ({ params }) => {
      const { userNo, payableMoney, payType, feesTotal } = JSON.parse(params.reqJson)
      const customer = find(userNo)
      if (!customer) return failure('未查询到该用户')
      if (feesTotal !== sum(customer.bills.map(({ feeTotal }) => feeTotal))) return failure('欠费信息已变化')
      if (payType === CASH) {
        book(customer, payableMoney, payType)
        return { payState: PAID, payInfo: { resultCode: 'SUCCESS' } }
      }
      const order = desk.open(`${customer.userName}的燃气费`, payableMoney, () =>
        book(customer, payableMoney, payType),
      )
      const { transactionId } = order
      const prepayCode = `https://pay.invalid/${transactionId}`
      return { payState: OPEN, payInfo: { resultCode: 'SUCCESS', prepayCode, transactionId } }
    },
    '/tolvar/payCharge/getPayState': ({ params }) => {
      const state = desk.find(params.transactionId)?.state
      const payState = state === 'paid' ? PAID : state === 'open' ? OPEN : CLOSED
      return { payId: params.transactionId, payState }
    },
    '/tolvar/payCharge/closePayOrder': ({ params }) =>
      desk.close(params.transactionId) ? null : failure('订单已支付，不能关闭'),
  }
}
