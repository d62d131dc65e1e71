import { askServer, deliver, formatTime } from '#framework'
import type { Id, Order, OrderRow } from '../record/types'

export const now = () => formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')

/** Kinds of updates of an order; without one it is finished. */
export const Update = { part: 1, departure: 2, start: 3 } as const

export const updateOrder = (values: Record<string, any>, updateType?: number) =>
  askServer({
    url: '/workorder/mobile/order/updateOrder',
    params: { reqJson: JSON.stringify(values), ...(updateType && { updateType }) },
  })

/** Calls that name nothing but the order. */
export const askOrder = <T = any>(call: string, id: Id, more: Record<string, unknown> = {}) =>
  askServer<T>({ url: `/workorder/mobile/order/${call}`, params: { id, ...more } })

export const confirmReceived = (id: Id) => askOrder('confirmReceived', id)

/** Answers the time of the departure. */
export function depart(order: OrderRow) {
  const { id } = order
  order.departure ??= {}
  return deliver<string>({
    attempt: order.departure,
    // A second departure would be a later one.
    find: async () => (await askOrder<Order>('selectDetail', id)).result.departureTime,
    async send() {
      const departureTime = now()
      await updateOrder({ id, departureTime }, Update.departure)
      return departureTime
    },
  })
}

export const unbindPrepaid = (workorderId: Id, unbindReason: string) =>
  askServer({ url: '/workorder/mobile/order/unBindWoPrePayFee', params: { workorderId, unbindReason } })
