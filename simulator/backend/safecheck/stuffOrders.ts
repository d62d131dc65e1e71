/*
 * Sells materials and prepayments for a visit and follows each order until it is paid or closed.
 * buildStuffOrder stores an order, and pay either settles it at once for cash or opens a payment
 * at the shared desk, which settles it later through a callback. After that the client asks with
 * the transactionId, not the order's id, for the state or for closing. Orders with a stuffType are
 * listed as prepayments; those without one are also attached to their visit when paid.
 */
import { payDesk } from '../payments.ts'
import { formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { visitsOf } from './inspections.ts'

const CASH = '0000'
/**
 * These numbers also index the payStateDes texts, so both must keep the same order.
 */
const State = { created: 0, paying: 1, paid: 2, closed: 3 }

interface Order extends Record<string, any> {
  stuffOrderId: string
  taskRecordId: string
  payState: number
  transactionId: string
}

/** Materials that were sold at a visit, and their payment. */
export const server: SimServer = (world) => {
  const orders: Order[] = []
  const desk = world.share(payDesk)
  const visits = visitsOf(world)
  // Stored ids are strings, so the sought value is turned into one before the strict comparison.
  const by = (key: string, value: unknown) => orders.find((order) => order[key] === String(value))

  // Shared end of both ways to pay. The order goes into a fresh copy of visit.sent, which keeps
  // the other fields that were sent; a prepayment leaves the visit untouched.
  function settle(order: Order) {
    Object.assign(order, { payState: State.paid, payTime: formatNow(), payMoney: order.totalMoney })
    const visit = visits.find(order.taskRecordId)
    if (visit && !order.stuffType) visit.sent = { ...visit.sent, stuffOrder: order }
  }

  // getPayOrderDetail reverses a copy, so the newest matching order wins while the stored order of
  // entries stays as it is.
  return {
    '/safecheck/mobile/pay/handleStuff/getPayOrderDetail': ({ params }) =>
      [...orders]
        .reverse()
        .find(
          ({ taskRecordId, stuffType }) =>
            taskRecordId === String(params.taskRecordId) &&
            Number(stuffType || 0) === Number(params.stuffType || 0),
        ) ?? null,
    '/safecheck/mobile/pay/prePay/queryPrePayCostType': ({ params }) => {
      const own = orders.filter(
        ({ taskRecordId, stuffType }) => taskRecordId === String(params.taskRecordId) && stuffType,
      )
      const isPaid = own.some(({ payState }) => payState === State.paid)
      return {
        prePayStatus: isPaid ? '1' : '0',
        stuffConfigList: [50, 100].map((price) => ({
          outOctId: `OCT${price}`,
          stuffId: `PP${price}`,
          stuffName: '维修预缴费',
          price,
          priceUnit: '次',
        })),
        stuffOrderList: own.map((order) => ({
          ...order,
          ppaId: order.stuffOrderId,
          preRecordStatus: order.payState === State.paid ? '2' : '1',
          preRecordStatusDes: order.payState === State.paid ? '可用' : '待支付',
          payStateDes: ['未支付', '支付中', '已支付', '已关闭'][order.payState],
          payTypeDes: order.payType === CASH ? '现金' : '扫码付',
        })),
      }
    },
    '/safecheck/mobile/pay/handleStuff/buildStuffOrder': ({ params }) => {
      // The count tells apart two orders built one after the other within the same millisecond.
      const stuffOrderId = `SO${Date.now()}${orders.length}`
      const body = JSON.parse(params.reqJson)
      const taskRecordId = String(body.taskRecordId)
      // The body is spread first, so that a payState or id sent by the client cannot replace the
      // values set here.
      orders.push({ ...body, taskRecordId, stuffOrderId, payState: State.created, transactionId: '' })
      return stuffOrderId
    },
    '/safecheck/mobile/pay/handleStuff/pay': ({ params }) => {
      const order = by('stuffOrderId', params.stuffOrderId)
      if (!order) return failure('订单不存在')
      order.payType = params.payType
      if (params.payType === CASH) {
        settle(order)
        return { payState: State.paid, payInfo: { transactionId: '' } }
      }
      // The callback has to run after the next assignment, or paying would overwrite paid.
      const { transactionId } = desk.open('材料费', order.totalMoney, () => settle(order))
      Object.assign(order, { transactionId, payState: State.paying })
      return {
        payState: State.paying,
        payInfo: { transactionId, prepayCode: `https://pay.invalid/${transactionId}` },
      }
    },
    '/safecheck/mobile/pay/handleStuff/getPayState': ({ params }) => {
      const order = by('transactionId', params.transactionId)
      // A refusal is noticed here, when the client asks; an unknown transaction is answered as
      // closed.
      if (order && desk.find(params.transactionId)?.state === 'refused') order.payState = State.closed
      return { payId: params.transactionId, payState: order?.payState ?? State.closed }
    },
    '/safecheck/mobile/pay/handleStuff/closePayOrder': ({ params }) => {
      const order = by('transactionId', params.transactionId)
      if (order && !desk.close(params.transactionId)) return failure('订单已支付，不可关闭')
      if (order) order.payState = State.closed
      return null
    },
    '/safecheck/mobile/pay/handleStuff/delStuffOrder': ({ params }) => {
      // The index is checked because splice(-1, 1) would remove the last order when the id is
      // unknown.
      const at = orders.findIndex(({ stuffOrderId }) => stuffOrderId === params.stuffOrderId)
      if (at >= 0) orders.splice(at, 1)
      return null
    },
  }
}
