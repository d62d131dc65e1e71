/*
 * Answers the worker's task screen and the pickers of its search form. One request sorts the
 * shared orders into open, done, created and received lists for an account, picks one of them,
 * applies the search and returns a page of it. The four counts are taken before the search, so
 * they do not change while the worker types. A worker can also take back an order that waits for
 * its final audit.
 */
import { pageInResult } from '../pages.ts'
import { failure, type SimServer } from '../types.ts'
import { orderTypes, shown, State, workOrders, type SimOrder } from './orders.ts'

/**
 * The value of a mark is its position from '1', and the sample orders refer to it in markCodes as
 * '1|2'. Adding a mark in the middle would shift the later ones.
 */
const marks = ['重点用户', '需带配件', '已改约']

/**
 * Fields searched by part of their text. All filled ones must match, whereas typeId has to be
 * equal.
 */
const TEXTS = ['userName', 'userNo', 'userPhone', 'userAddress']

/** What a search form asks for; an empty field asks for nothing. */
const fits = (order: SimOrder, params: Record<string, any>) =>
  TEXTS.every((key) => !params[key] || String(order[key]).includes(params[key])) &&
  (!params.typeId || order.typeId === params.typeId)

/** The lists in which a worker finds his orders. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  const isDone = ({ status }: SimOrder) => [State.finished, State.finishToAudit].includes(status)

  return {
    '/workorder/mobile/order/selectTaskList': ({ params }) => {
      const me = params.accountNo || '8001'
      const mine = list.filter(({ acceptPersonId }) => acceptPersonId === me)
      const lists = {
        open: list.filter(({ status, receiveConfirmFlag, acceptPersonId, handedBy }) => {
          // While a handover awaits confirmation, the order stays open for the one who handed it
          // over, and the new worker finds it under received.
          const worker = receiveConfirmFlag === 1 ? handedBy : acceptPersonId
          return status === State.open && worker === me
        }),
        done: mine.filter(isDone),
        created: list.filter(({ createPersonId }) => createPersonId === me),
        received: mine.filter(({ receiveConfirmFlag }) => receiveConfirmFlag === 1),
      }
      // queryType 1 or 2 goes first. Without it Number gives NaN, no key fits, and the status
      // decides: '300' shows the done list, which includes orders at '290', and anything else the
      // open list.
      const wanted =
        { 1: lists.created, 2: lists.received }[Number(params.queryType)] ??
        (params.status === State.finished ? lists.done : lists.open)
      return {
        orderList: pageInResult(wanted.filter((order) => fits(order, params)).map(shown), params),
        unFinishCount: lists.open.length,
        finishOrderCount: lists.done.length,
        myCreateOrderCount: lists.created.length,
        myReceiveCount: lists.received.length,
      }
    },
    '/workorder/mobile/type/getWorkorderTypeList': () => orderTypes,
    '/datasource/markList': () => marks.map((label, at) => ({ label, value: String(at + 1) })),
    '/datasource/appWoListSortField': () => [
      { label: '派单时间', value: 'acceptTime' },
      { label: '地址', value: 'userAddress' },
      { label: '紧急程度', value: 'priorityId' },
    ],
    '/datasource/workorderTypeList1': () =>
      orderTypes.map(({ id, name }) => ({ label: name, value: id, templetCode: 4 })),
    '/workorder/mobile/order/toWithdraw': ({ params }) => {
      const order = list.find(({ id }) => id === params.id)
      // Covers an unknown id as well, for which the status is undefined.
      if (order?.status !== State.finishToAudit) return failure('该工单不能撤回')
      order.status = State.open
      return null
    },
  }
}
