/*
 * Shows what customers owe and takes their payment, either in cash at once or through an order at
 * the shared pay desk. Both ways end in `settle`, which empties the customer's bills and notes the
 * payment in `paid`. That map is what the detail, the state in the list and the receipt are
 * answered from afterwards. For a code, the app first opens an order and then asks for its state
 * by transaction id. Photos added later to a reading are also taken in here.
 */
import { payDesk } from '../payments.ts'
import { formatNow } from '../time.ts'
import type { Household } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { bookOf } from './book.ts'

/**
 * Handed to `desk.ended` along with the transaction id when the app asks how an order stands.
 */
const HOLDS = 60
/**
 * The states sent to the app as `payState`. An order that was refused and one that was closed both
 * count as `CLOSED`.
 */
const OPEN = 0
const PAID = 2
const CLOSED = 3

interface Paid {
  payMoney: string
  payType: string
  payTime: string
}

/** Bills and their payment, in cash or with a code. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const desk = world.share(payDesk)
  // Payments by `userNo`. An entry blocks a second payment by the same customer, and it lasts as
  // long as this server object, since it is kept in memory alone.
  const paid = new Map<string, Paid>()

  // Adds up in whole cents to avoid the drift of fractions: bills of 0.1 and 0.2 become 10 + 20 =
  // 30 cents and so 0.3, not 0.30000000000000004.
  const dueOf = ({ bills }: Household) =>
    bills.reduce((cents, { feeTotal }) => cents + Math.round(feeTotal * 100), 0) / 100

  const settle = (customer: Household, payType: string, payMoney: string) => {
    // Empties the array in place, so that whatever else holds the same bills sees them gone too.
    customer.bills.splice(0)
    paid.set(customer.userNo, { payType, payMoney, payTime: formatNow() })
  }

  return {
    '/meterread/mobile/taskUser/payList': ({ params }) =>
      book.customers
        .filter(({ innerUserNo }) => innerUserNo && innerUserNo === params.innerUserNo)
        .map(({ userNo, meters }) => ({
          userNo,
          meterNoList: meters.map(({ meterNo }) => meterNo),
          payState: paid.has(userNo) ? PAID : OPEN,
        })),
    '/meterread/mobile/taskUser/payDetail': ({ params }) => {
      const customer = book.byNo(params.userNo)
      if (!customer) return failure('未查询到用户')
      const done = paid.get(customer.userNo)
      // A settled customer has no bills left either, so `done` has to be looked at first.
      // Otherwise his detail would be refused instead of showing the payment.
      if (!done && !customer.bills.length) return failure('该用户无需缴费', '400002')
      return {
        taskId: params.taskId || book.planned.find(({ userId }) => userId === customer.userId)?.taskId,
        feeRecordList: customer.bills,
        feesTotal: done ? done.payMoney : dueOf(customer).toFixed(2),
        payMoney: done?.payMoney ?? '',
        payType: done?.payType ?? '',
        payTime: done?.payTime ?? '',
        payState: done ? PAID : OPEN,
        accountBalance: done ? '0.00' : (-dueOf(customer)).toFixed(2),
      }
    },
    '/meterread/mobile/taskUser/pay': ({ params }) => {
      const customer = book.byNo(params.userNo)
      if (!customer || paid.has(customer.userNo)) return failure('该用户无需缴费', '400002')
      const { payType, payMoney } = params
      // Cash is settled within the request, so the answer can already say `PAID`.
      if (payType === '0000') {
        settle(customer, payType, payMoney)
        return { payState: PAID, payInfo: { resultCode: 'SUCCESS' } }
      }
      const subject = `${customer.userName}缴费`
      // Settling is left to the desk through the callback. Until it runs, the bills stay and the
      // customer is not in `paid`, which is why the answer below says `OPEN`.
      const { transactionId } = desk.open(subject, payMoney, () => settle(customer, payType, payMoney))
      const payInfo = {
        resultCode: 'SUCCESS',
        prepayCode: `https://pay.invalid/${transactionId}`,
        transactionId,
        mchOrderNo: `M${transactionId.slice(0, 8)}`,
      }
      return { payState: OPEN, payInfo }
    },
    '/meterread/mobile/taskUser/getPayState': async ({ params }) => {
      const order = await desk.ended(params.transactionId, HOLDS)
      // An order that is unknown, or in a state not listed here, is reported as `OPEN`.
      const states: Record<string, number> = { paid: PAID, refused: CLOSED, closed: CLOSED }
      return { transactionId: params.transactionId, payState: states[order?.state ?? ''] ?? OPEN }
    },
    '/meterread/mobile/taskUser/closeOrder': ({ params }) => ({
      state: desk.close(params.transactionId) ? '0' : '1',
    }),
    '/meterread/mobile/taskUser/sendPaySuccessSms': () => null,
    '/meterread/mobile/record/getReceiptPrintFeeInfo': ({ params }) => {
      const done = paid.get(params.userNo)
      // Without a noted payment there is no receipt to print, and null says so.
      if (!done) return null
      // The layout shared by the lines of the receipt; just `content` differs between them.
      const line = { position: 0, size: 0, fontstyle: 0, newlineNum: 1, cutoffline: 0, contenttype: 0 }
      const texts = [
        '栖川燃气缴费小票',
        `用户号：${params.userNo}`,
        `实收金额：${done.payMoney}元`,
        done.payTime,
      ]
      return texts.map((content) => ({ ...line, content }))
    },
    '/meterread/mobile/record/supplementPhotoAttachment': ({ params }) => {
      const { taskRecordId, photoList } = JSON.parse(params.reqJson)
      const reading = book.reading(taskRecordId)
      if (!reading) return failure('记录不存在')
      // Appends to the photos sent with the reading instead of replacing them, and starts from an
      // empty list if it had none.
      reading.sent.photoList = [...(reading.sent.photoList ?? []), ...photoList]
      return null
    },
  }
}
