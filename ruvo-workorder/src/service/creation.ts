/*
 * Creates an order on the server and, when that answer was lost, looks for the order among the
 * customer's latest ones, so that a repeat need not make a second.
 */
import { askServer, formatTime, type Attempt } from '#framework'
import type { Id, Order } from '../record/types'

export async function createOrder(order: Record<string, any>): Promise<{ id?: Id }> {
  const { result } = await askServer<{ id: Id } | null>({
    url: '/workorder/mobile/order/insertWorkorder',
    params: { reqJson: JSON.stringify(order) },
  })
  return result ?? {}
}

const CONTENT = ['userNo', 'userName', 'userPhone', 'userAddress', 'description']

/** An order whose answer got lost: among those of this user the one with the same content, made since. */
export async function findCreated(order: Record<string, any>, { since }: Attempt) {
  const { result } = await askServer<{ orderList?: { list?: Order[] } } | null>({
    url: '/workorder/mobile/order/selectTaskList',
    params: { queryType: 1, pageNum: 1, pageSize: 5, userNo: order.userNo ?? '' },
  })
  // Cut to the minute, so an attempt at 10:15:42 also accepts a row stamped 10:15:05. The
  // comparison is one of texts and needs the year first; a row without a time never matches.
  const from = formatTime(since, 'YYYY-MM-DD HH:mm')
  return result?.orderList?.list?.find(
    (row) =>
      String(row.createTime ?? '') >= from &&
      String(row.typeId ?? order.typeId) === String(order.typeId) &&
      CONTENT.every((key) => String(row[key] ?? '') === String(order[key] ?? '')),
  )
}
