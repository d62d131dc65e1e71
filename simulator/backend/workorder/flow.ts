/*
 * Carries work orders through their states and answers questions about them. A new order goes to
 * the pool, straight to a worker or into suspension; robbing and assigning both take it out of the
 * pool through one helper, and an audit decides on its creation or its completion. The handlers
 * change the order records in place, in the list that world.share gives for workOrders, which is
 * also the key that the worker lists and the statistics use. Replies with orders pass through
 * shown, which copies a record and adds readable names.
 */
import { pageInResult } from '../pages.ts'
import { people } from '../staff.ts'
import { formatNow } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimRequest, type SimServer } from '../types.ts'
import { makeOrder, shown, State, stateTexts, workOrders, type SimOrder } from './orders.ts'

/**
 * Values of the type parameter in selectList. They are compared after Number(), so '1' and 1 mean
 * the same.
 */
const DISPATCH = 1
const POOL = 2

/**
 * Keyed by the ids in orderTypes. Types without an entry, such as '2', get an empty text from the
 * handler.
 */
const CONTENTS: Record<string, string> = {
  '1': '用户报修，请携带常用配件上门。',
  '3': '新装用户通气点火，请核对表具。',
}

/** The way of an order from its creation to the worker who takes it, and what is told of it later. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  const customers = world.share(households)
  // Ids are stored as text, so a numeric 5001 has to become '5001' before the strict comparison.
  const find = (id: unknown) => list.find((order) => order.id === String(id))
  // Filters before paging, so the pages are cut from the matches alone. An absent name matches
  // every order, since any text includes the empty one, and an empty typeId does not narrow the
  // list.
  const paged = (orders: SimOrder[], { params }: SimRequest) =>
    pageInResult(
      orders
        .filter(
          ({ userName, typeId }) =>
            String(userName).includes(params.userName ?? '') &&
            (!params.typeId || typeId === String(params.typeId)),
        )
        .map(shown),
      params,
    )
  // Shared end of robbing and assigning. Whoever comes second finds the order already open and
  // gets the failure, so one order cannot be taken from the pool twice.
  const take = (id: unknown, acceptPersonId: string) => {
    const order = find(id)
    // An unknown id gives undefined here and is refused by the same test.
    if (order?.status !== State.pool) return failure('该工单已被处理')
    // The times are blanked because makeOrder fills them in by default, and an order just taken
    // must not look as if work on it had begun. With void the changed order is not sent back.
    return void Object.assign(order, {
      ...{ status: State.open, acceptPersonId, acceptTime: formatNow() },
      ...{ receiving: 0, departureTime: '', startTime: '' },
    })
  }

  return {
    '/workorder/mobile/order/selectList': (request) => {
      const { type, status, id } = request.params
      // A dispatcher who asks for open orders means those still waiting for a worker: type 1 with
      // status '201' looks for '100'. Type 2 looks in the pool whatever status is sent.
      const isOpenDispatch = Number(type) === DISPATCH && String(status) === State.open
      const inPool = Number(type) === POOL || isOpenDispatch
      const wanted = inPool ? State.pool : String(status)
      // Type 1 with another status lists every order, whatever its state. Other types need an
      // exact match, so a missing status, which became 'undefined', finds nothing.
      const orders = list.filter((order) => (Number(type) === DISPATCH && !inPool) || order.status === wanted)
      return paged(id ? orders.filter((order) => order.id === String(id)) : orders, request)
    },
    '/workorder/mobile/order/robbing': ({ params }) => take(params.id, '8001'),
    '/workorder/mobile/order/assign': ({ params }) => take(params.id, String(params.acceptPersonId)),
    '/workorder/mobile/order/examine': ({ params }) => {
      // Two audits share this route, told apart by the state of the order. Status '0' with
      // examineFlag 1 goes to the pool at '100', and otherwise is cancelled. Any other order is
      // judged by examineResult: 1 finishes it, while 2 sends it back to '201' and stores
      // examineResult 3.
      const order = find(params.id)
      if (!order) return failure('未查询到工单')
      const isCreation = order.status === State.toAudit
      const isAgreed = String(isCreation ? params.examineFlag : params.examineResult) === '1'
      if (isCreation) order.status = isAgreed ? State.pool : State.cancelled
      else
        Object.assign(order, isAgreed ? { status: State.finished } : { status: State.open, examineResult: 3 })
      return null
    },
    '/workorder/mobile/order/selectSuspendTaskList': (request) =>
      paged(
        list.filter(({ status }) => status === State.suspended),
        request,
      ),
    '/workorder/mobile/order/getList': (request) =>
      paged(
        list.filter(({ status, acceptPersonId }) => {
          // Type '2' narrows the list to the orders of account 8003. An empty status or worker
          // leaves that condition out.
          const { type, status: state, acceptPersonId: worker } = request.params
          const isCopied = type !== '2' || acceptPersonId === '8003'
          return isCopied && (!state || status === state) && (!worker || acceptPersonId === worker)
        }),
        request,
      ),
    '/workorder/mobile/order/selectHistoryList': ({ params }) => ({
      list: list.filter(({ userNo }) => userNo === params.userNo).map(shown),
    }),
    '/workorder/mobile/order/selectRelationWoDetail': ({ params }) =>
      list
        .filter(({ id, typeId }) => id !== String(params.id) && typeId === find(params.id)?.typeId)
        .map(shown),
    '/workorder/mobile/order/processList': ({ params }) => {
      // The history is put together from the fields of the order at each request; no steps are
      // stored.
      const order = find(params.id)
      if (!order) return failure('未查询到工单')
      const { id: workorderId, createTime, acceptTime, description } = order
      const created = {
        ...{ operator: '客服热线', doContent: '创建工单', statusName: '未派工' },
        ...{ startTime: createTime, endTime: createTime, contentDetail: description, cost: '1分钟' },
      }
      // The fixed cost of 20 minutes fits the default times of makeOrder, 09:10 for creation and
      // 09:30 for acceptance.
      const sent = {
        ...{ operator: '调度员', doContent: '派工', statusName: '处理中', cost: '20分钟' },
        ...{ startTime: createTime, endTime: acceptTime },
      }
      // The order holds just the account number, so the name is taken from shown.
      const received = { operator: shown(order).acceptPersonName, doContent: '接单', startTime: acceptTime }
      return [
        { nodeName: '受理', workorderId, detailList: [created] },
        { nodeName: '处理', workorderId, selected: true, detailList: [sent, received] },
      ]
    },
    '/workorder/mobile/type/queryDefaultWorkorderContent': ({ params }) =>
      CONTENTS[params.workorderTypeId] ?? '',
    '/datasource/woStatusQueryList': () =>
      Object.entries(stateTexts).map(([value, label]) => ({ value, label })),
    '/datasource/acceptPersonList': () =>
      people.map(({ accountNo, userName }) => ({ value: accountNo, label: userName })),
    '/datasource/customerList': ({ params }) =>
      ['栖川商业管理', '临江餐饮', '远山酒店']
        .filter((name) => name.includes(params.name))
        .map((label, at) => ({ id: at + 1, value: at + 1, label })),
    '/datasource/queryUserPayPreAcceptList': ({ params }) =>
      ['2', '4'].map((recordStatus, at) => ({
        ...{ ppaId: `${params.userNo}${at}`, payTime: formatNow(), acceptType: at + 1 },
        ...{ payableAmt: 120 + at * 40, payStaffName: '营业厅', recordStatus },
      })),
    '/workorder/mobile/order/checkRepeat': ({ params }) => {
      // State codes rise as an order nears its end, so a numeric comparison is enough: '240',
      // suspended, still blocks a second order of the same type for this user, while '290' and
      // above do not.
      const isOpen = ({ userNo, typeId, status }: SimOrder) =>
        userNo === params.userNo &&
        typeId === String(params.typeId) &&
        Number(status) < Number(State.finishToAudit)
      return list.some(isOpen) ? failure('该用户已有未完成的同类工单', '90006') : null
    },
    '/workorder/mobile/order/insertWorkorder': ({ params }) => {
      // The whole form arrives as one JSON text; malformed text throws here, before anything is
      // stored.
      const entered = JSON.parse(params.reqJson)
      // An unknown or absent userNo falls back to the first household, which supplies what the
      // form leaves out.
      const customer = customers.find(({ userNo }) => userNo === entered.userNo) ?? customers[0]
      // Suspension wins over assignment: with both flags at 1 the order is stored as '240' and
      // still belongs to 8001.
      const isSuspended = String(entered.tp_SuspendWoFlag) === '1'
      const isAssigned = String(entered.assignFlag) === '1'
      // Keys after the spread win, so the form cannot set status, worker or creator itself. The
      // number comes from the length of the list: after the 15 samples the next order is 16, with
      // id '5016'. Removing orders from the list would make numbers repeat.
      const order = makeOrder(list.length + 1, customer, String(entered.typeId), {
        ...entered,
        typeId: String(entered.typeId),
        status: isSuspended ? State.suspended : isAssigned ? State.open : State.pool,
        acceptPersonId: isAssigned ? '8001' : '',
        createPersonId: '8001',
        createTime: formatNow(),
        ...{ receiving: 0, departureTime: '', startTime: '' },
      })
      // Newest first, as the lists keep this order.
      list.unshift(order)
      return { id: order.id }
    },
  }
}
