/*
 * Answers the calls with which orders are remarked on, passed on, suspended or ended. Changes are
 * written straight into the order objects of the world's shared list, where other servers work on
 * them too. Calls for a single order go through `change`, which reports an unknown id; the two
 * batch calls skip unknown ids instead. `handedBy` links the calls for passing on: redeploying
 * sets it, withdrawing and refusing read it.
 */
import { formatNow } from '../time.ts'
import { failure, type SimRequest, type SimServer } from '../types.ts'
import { State, workOrders, type SimOrder } from './orders.ts'

const reasons = (...names: string[]) => names.map((label, at) => ({ label, value: String(at + 1) }))

const SUSPEND = 1
const TRANSFER = 2

/** The receiver of an order has yet to answer. */
const ASKED = 1

/** What workers and dispatchers do with orders in their lists. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  const find = (id: unknown) => list.find((order) => order.id === String(id))
  // The `void` drops what the action returns, so an assigned value can't slip out as the result of
  // the call.
  const change =
    (act: (order: SimOrder, params: Record<string, any>) => void) =>
    ({ params }: SimRequest) => {
      const order = find(params.id)
      return order ? void act(order, params) : failure('未查询到工单')
    }

  return {
    '/datasource/returnReasonList': () => reasons('不在本人片区', '重复工单', '用户已取消'),
    '/datasource/woSuspendReasonList': () => reasons('等待配件', '用户不在家', '需其他部门配合'),
    '/workorder/mobile/order/mobileRemark': change((order, { contact, topFlag, markCodes }) => {
      order.contact = Number(contact)
      order.contactStr = order.contact ? '已致电' : '未致电'
      // Compared with undefined so that 0 or an empty value can clear a mark, while a parameter
      // left out keeps it.
      if (topFlag !== undefined) order.topFlag = Number(topFlag)
      if (markCodes !== undefined) order.markCodes = markCodes
    }),
    '/workorder/mobile/order/appointment': change((order, { delayTime }) => {
      Object.assign(order, { delayTime, appointTime: delayTime })
    }),
    '/workorder/mobile/order/cancellation': change((order, { remark }) => {
      Object.assign(order, { status: State.pool, acceptPersonId: '', returnRemarkText: remark })
    }),
    '/workorder/mobile/order/blackOut': change((order) => void (order.status = State.cancelled)),
    '/workorder/mobile/order/toBreak': change((order) => {
      Object.assign(order, { status: State.finished, finishTime: formatNow() })
    }),
    '/workorder/mobile/order/remark': change((order, { remark }) => void (order.remark = remark)),
    '/workorder/mobile/order/batchRedeploy': ({ params }) => {
      for (const order of params.workorderIds.split(',').map(find)) {
        if (!order) continue
        // Read before the next line overwrites it; this is the person the order returns to when
        // the receiver refuses.
        const { acceptPersonId: handedBy } = order
        Object.assign(order, { handedBy, acceptPersonId: params.acceptPersonId })
        Object.assign(order, { receiveConfirmFlag: ASKED, receiveConfirmLable: 1 })
        order.lastTransferContent = params.remark
      }
      return null
    },
    '/workorder/mobile/order/withdrawOfReceive': change((order) => {
      Object.assign(order, { acceptPersonId: order.handedBy, receiveConfirmFlag: 0 })
    }),
    '/workorder/mobile/order/receiveOperation': change((order, { operResults, processingExplain }) => {
      // 2 accepts; anything else sends the order back to whoever handed it on, or to '8003' if
      // nobody did.
      const isAccepted = Number(operResults) === 2
      order.receiveConfirmFlag = Number(operResults)
      if (!isAccepted)
        Object.assign(order, {
          acceptPersonId: order.handedBy ?? '8003',
          reasonOfReceiveConfirm: processingExplain,
        })
    }),
    '/workorder/mobile/order/batchSuspendProcess': ({ params }) => {
      const type = Number(params.suspendType)
      // `flat` lets `woIdList` be a single id or an array.
      for (const order of [params.woIdList].flat().map(find)) {
        if (!order) continue
        // Type 1 suspends, 2 keeps the status, and any other value, even a missing one, reopens
        // the order.
        if (type !== TRANSFER) order.status = type === SUSPEND ? State.suspended : State.open
        if (params.acceptPersonId) order.acceptPersonId = params.acceptPersonId
        if (params.processingExplain) order.processingExplain = params.processingExplain
      }
      return null
    },
  }
}
