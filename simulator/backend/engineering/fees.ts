/*
 * Answers the requests for material orders and their payment, from a list of orders that lives as
 * long as its server, newest first. Saving builds an order and puts it in place of the current one
 * for the same item and household. An unpaid order is settled at once in cash, or through a code
 * from the shared pay desk, whose callback settles it later; getPayState then reports the change.
 * Closing is the other way out of the unpaid state.
 */
import type { Fee, FeeLine } from '../../../ruvo-engineering/src/record/types.ts'
import { payDesk } from '../payments.ts'
import { formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { projectsOf } from './projects.ts'

const UNPAID = 0
const PAID = 1
const CLOSED = 2
const CASH = '0000'

/**
 * Object.keys lists 9901 ahead of the rest, as it alone reads as an array index; the keys with a
 * leading zero follow in written order.
 */
const PAY_TYPES: Record<string, string> = {
  [CASH]: '现金',
  '0103': '微信扫码付',
  '0203': '支付宝扫码付',
  '9901': '对公转账',
}

/** The first three at one price; the last can't be chosen, since the store has none. */
const stuffs = [
  { id: 'S1', name: 'PE管 DN32', price: 19.9, unit: '米', quantity: 60 },
  { id: 'S2', name: '不锈钢波纹管', price: 19.9, unit: '根', quantity: 12 },
  { id: 'S3', name: '球阀 DN20', price: 19.9, unit: '个', quantity: 8 },
  { id: 'S4', name: '燃气表箱', price: 135, unit: '个', quantity: 2 },
  { id: 'S5', name: '报警器', price: 268.5, unit: '个' },
]

/**
 * An empty userId marks the item's own order. Together with projectItemId and status it is what
 * current matches on.
 */
interface Order extends Fee {
  id: number
  projectItemId: number
  userId: string
  lines: (FeeLine & { stuffId: string })[]
  /** Of the code that the customer may still pay with. */
  transactionId?: string
}

/** Orders for materials, made for an item or one of its households, and their payment. */
export const server: SimServer = (world) => {
  const projects = projectsOf(world)
  const desk = world.share(payDesk)
  let orders: Order[] = []
  let lastId = 8800

  const find = (id: unknown) => orders.find((order) => order.id === Number(id))

  // Changes the order in place, so the list and getPayState see the payment without a further
  // step.
  function settle(order: Order, chargeType: string, amountPay: string) {
    const chargeTypeStr = PAY_TYPES[chargeType]
    Object.assign(order, { status: PAID, statusStr: '已收费', chargeType, chargeTypeStr, amountPay })
    order.chargeTime = formatNow()
  }

  /** A household's order is registered at once; the item's own waits for its payment. */
  const current = (params: Record<string, any>) =>
    orders.find(
      ({ projectItemId, userId, status }) =>
        projectItemId === Number(params.projectItemId) &&
        userId === (params.userId ?? '') &&
        status === (params.userId ? PAID : UNPAID),
    )

  // Only builds the order; the save handler puts it in the list. Each stuffId must occur in
  // stuffs, or the destructuring below throws.
  function makeOrder(params: Record<string, any>): Order {
    const id = ++lastId
    const isRegistered = !!params.userId
    const lines = JSON.parse(params.feeItems).map(({ stuffId, quantity, unit }: any, at: number) => {
      const { name, price } = stuffs.find((stuff) => stuff.id === stuffId)!
      // Rounds to two decimals, as the product of fractions may be slightly off: 19.9 times 3
      // gives 5970 hundredths, so 59.7.
      const totalCost = Math.round(price * quantity * 100) / 100
      return {
        id: id * 100 + at,
        stuffId,
        stuffName: name,
        price,
        unit,
        quantity,
        totalCost,
        createTime: formatNow(),
      }
    })
    return {
      id,
      projectItemId: Number(params.projectItemId),
      userId: params.userId ?? '',
      user: projects.customers.find((customer) => String(customer.id) === params.userId),
      orderNo: `GC${id}`,
      status: isRegistered ? PAID : UNPAID,
      statusStr: isRegistered ? '已登记' : '未收费',
      amountPlan: params.amountPlan,
      amountPay: 0,
      lines,
    }
  }

  return {
    '/eng/mobile/stuff/selectList': ({ params }) =>
      stuffs.filter(({ name }) => name.includes(params.searchVal ?? '')),
    '/eng/mobile/fee/usedList': ({ params }) =>
      current(params)?.lines.map(({ stuffName, ...line }) => ({ ...line, name: stuffName })) ?? [],
    '/eng/mobile/fee/save': ({ params }) => {
      const order = makeOrder(params)
      // Must be looked up before the new order joins the list, where it would come first and be
      // found itself. With no former order the filter below drops nothing.
      const former = current(params)
      orders = [order, ...orders.filter((other) => other !== former)]
      return order.id
    },
    '/eng/mobile/fee/selectList': ({ params }) =>
      orders
        .filter(({ projectItemId }) => projectItemId === Number(params.projectItemId))
        .map(({ lines: _lines, ...order }) => order),
    '/eng/mobile/fee/selectDetail': ({ params }) => find(params.feeId)?.lines ?? [],
    '/eng/mobile/pay/payTypeList': () => Object.keys(PAY_TYPES).map((value) => ({ value })),
    '/eng/mobile/pay/payment': ({ params }) => {
      const order = find(params.id)
      // An unknown id gets the same answer as an order that is paid or closed.
      if (!order || order.status !== UNPAID) {
        return { resultCode: '200001', resultMessage: '订单已收费或已关闭', result: null }
      }
      // An order has one way to be paid: what was offered before is no longer taken.
      if (order.transactionId) desk.close(order.transactionId)
      const accept = (result: object) => ({ resultCode: '100000', resultMessage: '', result })
      if (params.chargeType === CASH) {
        settle(order, CASH, params.amountPay)
        return accept({ payState: 1 })
      }
      const { transactionId } = desk.open(`工程材料费 ${order.orderNo}`, params.amountPay, () =>
        settle(order, params.chargeType, params.amountPay),
      )
      // Kept so that a later payment or closePay can withdraw this code.
      order.transactionId = transactionId
      return accept({ payState: 0, payInfo: { prepayCode: `https://pay.invalid/${transactionId}` } })
    },
    '/eng/mobile/pay/getPayState': ({ params }) => ({ payState: find(params.id)?.status === PAID ? 1 : 0 }),
    '/eng/mobile/pay/closePay': ({ params }) => {
      const order = find(params.id)
      if (!order || order.status !== UNPAID) return failure('订单已收费，不能关闭')
      // The desk is asked before the status changes: if it can't close the code, the order stays
      // unpaid here and the callback can still settle it.
      if (order.transactionId && !desk.close(order.transactionId)) return failure('用户已付款，不能关闭')
      Object.assign(order, { status: CLOSED, statusStr: '已关闭' })
      return null
    },
  }
}
