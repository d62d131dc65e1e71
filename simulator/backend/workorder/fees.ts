/*
 * Simulates what an order costs and how it gets paid, including gas bought for card meters. A fee
 * becomes paid through `book`, which `cashPay` calls directly and `pay` hands to the shared
 * payment desk as a callback. A card holds the very fee object that is in `fees`, so paying the
 * fee is what lets `checkFeeInfo` mark the card as topped up. Fees, cards and payments belong to
 * this server, while orders, flags, customers and the desk are the world's.
 */
import { payDesk, type Payment } from '../payments.ts'
import { formatNow } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { workorderFlags } from './flags.ts'
import { workOrders } from './orders.ts'

/**
 * What each order with a `prePayId` has paid in advance, and the most that one fee draws from it.
 */
const PREPAID = 50
const UNPAID = 0
const PAID = 1
const CANCELLED = 3
/**
 * Indexed by `Fee.status`, so the order must match the constants above; 2 has no constant and is
 * set in `saveWorkorderFee` for fee type 5.
 */
const states = ['未收费', '已收费', '已结算', '已作废']

const methods: Record<string, string> = { '0000': '现金', '0103': '微信扫码付', '0203': '支付宝扫码付' }

interface Fee extends Record<string, any> {
  id: string
  workorderId: string
  status: number
  amountPay: number
  usePrePayAmount?: number
}

interface Card {
  id: string
  cardNo: string
  buyQty: number
  fee: Fee
  isMade?: boolean
  isToppedUp?: boolean
}

const line = (stuffId: number, stuffName: string, price: number, quantity: number, feedType = '1') => ({
  ...{ id: `L${stuffId}`, stuffId, stuffName, price, quantity, feedType, unit: '个' },
  amountPay: price * quantity,
  createTime: formatNow(),
})

/**
 * `more` is spread last and overrides the defaults, as the paid sample and the gas fees need.
 * Number 7 gives the id 'FEE7' and an `orderId` ending in '0007'.
 */
const fee = (number: number, workorderId: string, amountPay: number, more: Partial<Fee> = {}): Fee => ({
  id: `FEE${number}`,
  orderId: `SF2026${String(number).padStart(4, '0')}`,
  workorderId,
  status: UNPAID,
  amountPlan: amountPay,
  amountPay,
  createTime: formatNow(),
  workorderFeeItemList: [line(1, '灶前阀', 45, 1), line(2, '密封圈', 2.5, 2, '2')],
  ...more,
})

const stuff = [
  { id: 1, name: '灶前阀', unit: '个', pricePlan: 45, type: 1, stockAmount: 5, feedType: '1' },
  { id: 2, name: '密封圈', unit: '个', pricePlan: 2.5, type: 1, stockAmount: 100, feedType: '2' },
  {
    ...{ id: 3, name: '不锈钢波纹管', unit: '米', pricePlan: 38, priceLower: 30, priceUpper: 45 },
    ...{ type: 1, stockAmount: 12.5, feedType: '1' },
  },
  { id: 4, name: '上门维修服务', unit: '次', pricePlan: 30, type: 2, feedType: '1' },
]

/**
 * The id has to exist in `stuff`; an unknown one would leave an entry with nothing but a quantity.
 */
const packed = (id: number, quantity: number) => ({ ...stuff.find((one) => one.id === id)!, quantity })

const linesOf = (text: string) =>
  JSON.parse(text).map((sent: Record<string, any>) => {
    // Price and quantity come from the request, name and feed type from `stuff`. An unknown id
    // gives stuff 0 without a name, and the default of `line` makes its feed type '1'.
    const known = stuff.find(({ id }) => id === Number(sent.workorderStuffId))
    return line(known?.id ?? 0, known?.name ?? '', Number(sent.price), Number(sent.quantity), known?.feedType)
  })

/** What orders cost, what was paid for them in advance, and how they are paid. */
export const server: SimServer = (world) => {
  const { list: orders } = world.share(workOrders)
  const desk = world.share(payDesk)
  const payments = new Map<string, Payment>()
  // New ids come from `fees.length + 1`, so these must be numbered from 1 without gaps and no fee
  // may be removed; `closeOrder` just changes the status.
  const fees = [
    fee(1, '5002', 45),
    fee(2, '5002', 120, { status: PAID, chargeType: '0000', chargeTypeStr: '现金', chargeTime: formatNow() }),
    fee(3, '5003', 88.5),
    fee(4, '5007', 128),
  ]
  const find = (id: string) => fees.find((one) => one.id === id)

  // With fee type 7 a plan of 120 draws 50 of the advance and one of 45 draws 45; other types draw
  // 0. There is no check for `UNPAID` in here, so callers make it first.
  function book(one: Fee, code: string, params: Record<string, any>) {
    Object.assign(one, {
      status: PAID,
      chargeType: code,
      chargeTypeStr: methods[code] ?? '预收款',
      chargeTime: formatNow(),
      remark: params.feeRemark,
      usePrePayAmount: Number(params.feeType) === 7 ? Math.min(PREPAID, one.amountPlan) : 0,
    })
  }

  /** By the meter: the purchase that was confirmed, with the fee for its gas. */
  const cards = new Map<string, Card>()
  // Gas costs 3 a unit here, so 30 units make a fee of 90. Card ids follow the size of the map and
  // stay distinct only while each call brings a meter without a card.
  const order = (meterId: string, workorderId: string, buyQty: number, more: Partial<Card> = {}) => {
    const gas = fee(fees.length + 1, workorderId, buyQty * 3, {
      workorderFeeItemList: [line(9, '购气', 3, buyQty)],
    })
    fees.unshift(gas)
    const card = { id: `K${cards.size + 1}`, cardNo: `C${meterId}`, buyQty, fee: gas, ...more }
    cards.set(meterId, card)
    return card
  }
  const cardOf = (id: string) => [...cards.values()].find((card) => card.id === id)

  /** Beside his own meters a customer has one that is confirmed, one whose card is made, and one without a card. */
  function metersOf(userNo: string) {
    const customer = world.share(households).find((one) => one.userNo === userNo)
    if (!customer) return []
    const [confirmed, made, unknown] = ['A', 'B', 'X'].map((mark) => `${userNo}${mark}`)
    // Runs once for a customer, so repeated queries add no further cards or fees. The empty
    // `workorderId` below ties these fees to no order.
    if (!cards.has(made)) {
      order(confirmed, '', 30)
      order(made, '', 30, { isMade: true })
    }
    const more = [confirmed, made, unknown].map((id) => ({
      meterId: id,
      meterNo: `IC${id}`,
      meterModel: 'G2.5',
    }))
    return [...customer.meters, ...more].map((meter) => ({ ...meter, userName: customer.userName }))
  }

  return {
    '/workorder/mobile/card/queryICMeterList': ({ params }) =>
      metersOf(params.userNo).flatMap(({ meterId, meterNo, meterModel, userName }) => {
        const card = cards.get(meterId)
        if (card?.isToppedUp) return []
        const { id: cardId, cardNo, buyQty } = card ?? {}
        // Spreading false or undefined adds nothing, so `cardStatus`, `cardId`, `cardNo` and
        // `feeId` are sent only once the card is made.
        const made = card?.isMade && { cardStatus: 1, cardId, cardNo, feeId: card.fee.id }
        const meter = { id: meterId, meterId, meterNo, meterTypeStr: meterModel, userName }
        return [{ ...meter, buyQty, confirmCardFlag: !!card, ...made }]
      }),
    '/workorder/mobile/card/queryCardInfo': ({ params }) => ({
      ...{ cardNo: `C${params.meterId}`, userNo: 'U1' },
      cardFactorySdk: params.meterId.endsWith('X') ? '' : 'QC1',
      ...{ buyQty: Number(params.orderamount), orderFee: Number(params.orderamount) * 3 },
    }),
    '/workorder/mobile/card/confirmCardNo': ({ params }) => {
      const { workorderId, meterId, buyQty } = JSON.parse(params.reqJson)
      // Confirming a meter again answers the card it already has; the new quantity and order id
      // are then ignored, and no second fee arises.
      const { id, fee: gas, cardNo } = cards.get(meterId) ?? order(meterId, workorderId, Number(buyQty))
      return { id, feeId: gas.id, cardNo }
    },
    '/workorder/mobile/card/madeCard': ({ params }) => {
      const card = cardOf(params.cardId)
      if (!card) return failure('未查询到卡')
      return void (card.isMade = true)
    },
    '/workorder/mobile/card/checkFeeInfo': ({ params }) => {
      const card = cardOf(params.cardId)
      // An unknown card ends here too, since its status is undefined.
      if (card?.fee.status !== PAID) return failure('该卡尚未缴费')
      return void (card.isToppedUp = true)
    },
    '/workorder/mobile/fee/queryFeeAmountPanel': ({ params }) => {
      if (!orders.find(({ id }) => id === params.workorderId)?.prePayId) return { payableAmount: 0 }
      // With the sample fees of order '5002' the plan is 45 + 120 = 165 and 120 is paid, so 45 is
      // waiting and the 50 in advance is untouched.
      const own = fees.filter(({ workorderId }) => workorderId === params.workorderId)
      const used = own.reduce((sum, one) => sum + (one.usePrePayAmount ?? 0), 0)
      const planned = own.reduce((sum, { amountPlan }) => sum + amountPlan, 0)
      const paid = own.reduce((sum, one) => sum + (one.status === PAID ? one.amountPay : 0), 0)
      return {
        payableAmount: PREPAID,
        totalAmountPlan: planned,
        totalUsePrePayAmount: used,
        totalAmountPay: paid,
        remainPrePayableAmount: PREPAID - used,
        totalWaitAmountPay: planned - paid,
      }
    },
    '/workorder/mobile/fee/queryWorkorderFeeList': ({ params }) =>
      fees
        .filter(({ workorderId }) => workorderId === params.workorderId)
        .map((one) => ({ ...one, statusStr: states[one.status] })),
    '/workorder/mobile/fee/queryWorkorderFee': ({ params }) => find(params.feeId) ?? failure('未查询到订单'),
    '/workorder/mobile/stuff/queryList': ({ params }) => {
      const found = stuff.filter(({ name }) => name.includes(params.searchVal ?? ''))
      if (!world.share(workorderFlags).stuffCategoryFlag) return found
      return ['材料', '服务'].flatMap((categoryName, at) => {
        // Position plus 1 is the `type`: 1 for materials, 2 for services. A category without hits
        // is left out.
        const stuffList = found.filter(({ type }) => type === at + 1)
        return stuffList.length ? [{ categoryId: at + 1, categoryName, stuffList }] : []
      })
    },
    '/workorder/mobile/stuffPack/getBindPackList': ({ params }) =>
      [
        { name: '灶具连接套装', itemList: [packed(3, 1.5), packed(2, 2), packed(1, 1)] },
        { name: '上门检修', itemList: [packed(4, 1), packed(2, 4)] },
      ].filter(({ name }) => name.includes(params.searchVal ?? '')),
    '/workorder/mobile/stuff/querySelectedList': ({ params }) =>
      params.workorderId === '5007' ? [{ stuffId: 4, quantity: 1 }] : [],
    '/workorder/mobile/fee/saveWorkorderFee': ({ params }) => {
      const one = fee(fees.length + 1, params.workorderId, Number(params.amountPay))
      // Fee type 5 is settled at once, whatever status was sent; otherwise a missing, zero or
      // unreadable status means unpaid.
      one.status = Number(params.feeType) === 5 ? 2 : Number(params.status) || UNPAID
      one.modifyFlag = one.status === UNPAID
      one.workorderFeeItemList = linesOf(params.workorderFeeList)
      fees.unshift(one)
      return one.id
    },
    '/workorder/mobile/fee/updateWorkorderFee': ({ params }) => {
      const one = find(params.id)
      if (!one) return failure('未查询到订单')
      const amountPay = Number(params.amountPay)
      // An edit resets the fee to unpaid, and the plan follows the new amount.
      Object.assign(one, { amountPay, amountPlan: amountPay, status: UNPAID })
      one.workorderFeeItemList = linesOf(params.workorderFeeList)
      return one.id
    },
    '/datasource/feeProjectList': () => [{ label: '材料费', value: '1' }],
    '/mobile/workorder/queryPayMethod': () =>
      Object.entries(methods).map(([value, label]) => ({ value, label })),
    '/mobile/workorder/cashPay': ({ params }) => {
      const one = find(params.feeId)
      if (!one || one.status !== UNPAID) return failure('订单已收费')
      book(one, params.payCode, params)
      return null
    },
    '/mobile/workorder/pay': ({ params }) => {
      const one = find(params.feeId)
      // Refusals come as a `resultCode` inside a plain success, unlike in `cashPay`, so the client
      // has to look at that field.
      if (!one || one.status !== UNPAID) return { resultCode: 'FAIL', errDesc: '订单已收费' }
      const amount = params.amountPay || one.amountPay
      // `book` is passed along for the desk to call. A later payment for the same fee replaces
      // this one in `payments`, and `queryPayResult` then follows the newer.
      const payment = desk.open(`工单收费 ${one.orderId}`, amount, () => book(one, params.payCode, params))
      payments.set(one.id, payment)
      return { resultCode: 'SUCCESS', prepayCode: `https://pay.invalid/${payment.transactionId}` }
    },
    '/mobile/workorder/queryPayResult': ({ params }) => {
      const isPaid = payments.get(params.feeId)?.state === 'paid'
      return { resultCode: 'SUCCESS', tradePayState: isPaid ? 'SUCCESS' : 'WAIT' }
    },
    '/mobile/workorder/closeOrder': ({ params }) => {
      const one = find(params.feeId)
      // A cancelled fee is no longer `UNPAID`, so it can be neither closed again nor paid unless
      // `updateWorkorderFee` resets it.
      if (!one || one.status !== UNPAID) return failure('订单已收费，不能关闭')
      return void Object.assign(one, { status: CANCELLED, cancelReason: '现场关闭' })
    },
  }
}
