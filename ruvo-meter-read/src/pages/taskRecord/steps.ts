import { openStore, ULMBase } from '#framework'
import { TaskRecordModel } from '../../models'
import { listEntry } from '../../record/key'
import { openInOrder } from '../../record/sorting'
import type { Customer, CustomerEntry } from '../../record/types'
import { call } from '../../service/server'
import { isOffline } from '../../state'

export const Way = { previous: 0, next: 1 } as const
export type Direction = (typeof Way)[keyof typeof Way]

/** How a list hands its customers to the form. */
export interface ListParams {
  taskRecordIdList?: CustomerEntry[]
  currentIndex?: number
  /** The kind of list; "withinTaskOrder" has the server name each customer's neighbours. */
  type?: string
  loadMore?: boolean
  taskId?: string | number
  sortType?: number
  orderBy?: number
  startNum?: number
  cacheList?: string[]
  readCondition?: string
  searchParams?: string
  execState?: string
  sourceType?: number
  productCode?: string
  userNo?: string
}

const PAGE = 10

/** Where the form stands after a move. A customer who was sent in leaves the list, and the next one takes his place. */
export function move(list: CustomerEntry[], index: number, direction: Direction, isSent: boolean) {
  const rest = isSent ? list.filter((_, at) => at !== index) : list
  const step = direction === Way.previous ? -1 : isSent ? 0 : 1
  return { list: rest, index: Math.max(0, Math.min(index + step, rest.length - 1)) }
}

const sameEntry = (a: CustomerEntry, b: CustomerEntry) =>
  String(a.taskId) === String(b.taskId) &&
  a.innerUserNo === b.innerUserNo &&
  a.taskRecordIds === b.taskRecordIds

/** Positions shift while customers are sent in: who stands in the list already is not appended again. */
export const newEntries = (list: CustomerEntry[], rows: Customer[]) =>
  rows.map(listEntry).filter((entry) => !list.some((known) => sameEntry(known, entry)))

const searched = ({ searchParams }: ListParams): Record<string, any> =>
  (searchParams && ULMBase.tryGetJson(searchParams)) || {}

/** The request behind the list; nothing for one that has no more. */
function moreOf(params: ListParams, startNum: number) {
  const { type, taskId = '', sortType, orderBy, readCondition = '', cacheList = [], searchParams } = params
  const place = { startNum, pageSize: PAGE }
  if (type === 'unFinished') {
    const excluded = cacheList.length ? { excludeRecordIds: cacheList.join() } : {}
    return {
      url: 'multiMeterNotExecList',
      params: { taskId, sortType, orderBy, unFinished: 1, ...place, ...excluded },
    }
  }
  if (type === 'finished') {
    return {
      url: 'multiMeterExecListByReadCondition',
      params: { taskId, readCondition, finished: 1, ...place },
    }
  }
  if (type === 'search' && searchParams) {
    return { url: 'multiMeterSearchListNew', params: { ...searched(params), ...place }, notRenew: true }
  }
  return undefined
}

/** Customers who are done leave gaps in the downloaded order: reading goes on as long as somebody stands behind them. */
async function nextOnDevice(params: ListParams, startNum: number) {
  const { taskId = '', cacheList } = params
  const query = openInOrder(taskId, params)
  const store = openStore()
  let start = startNum
  for (;;) {
    const rows = await store.find<Customer>(TaskRecordModel, query, {
      page: [start, start + PAGE],
      excluded: cacheList,
    })
    start += PAGE
    if (rows.length) return { rows, startNum: start }
    const left = await store.count(TaskRecordModel, query, { page: [start, Number.MAX_SAFE_INTEGER] })
    if (!left) return { rows, startNum: start }
  }
}

/** The next customers of the opener's list, and where the device's own order goes on. */
export async function fetchMore(params: ListParams, listed: number, startNum: number) {
  if (isOffline() && params.type === 'unFinished') return nextOnDevice(params, startNum)
  const request = moreOf(params, listed)
  if (!request) return { rows: [], startNum }
  const { url, notRenew } = request
  const { result } = await call<Customer[] | null>(`record/${url}`, request.params, { notRenew })
  return { rows: result ?? [], startNum }
}

export interface Neighbours {
  upper?: Customer
  lower?: Customer
}

/** Who stands before and after a customer in the plan's own order. */
export async function neighboursOf(customer: Customer, params: ListParams): Promise<Neighbours> {
  const { execState, readCondition } = params
  const { taskId, sortType, orderBy } = searched(params)
  const isOpen = execState === '0'
  if (isOffline()) {
    const query = isOpen
      ? openInOrder(taskId, { sortType, orderBy })
      : { taskId, readCondition, finished: 1, doneIndex: '' }
    const { prev, next } = await openStore().neighbours(TaskRecordModel, query, new TaskRecordModel(customer))
    return { upper: prev as Customer | undefined, lower: next as Customer | undefined }
  }
  const { result } = await call<Neighbours | null>('queryUpperAndLowerAccount', {
    taskId: customer.taskId,
    taskRecordId: customer.taskRecordId,
    upperLowerSign: '1',
    execState,
    ...(isOpen ? { sortType, orderBy } : { readCondition }),
  })
  return { upper: result?.upper ?? undefined, lower: result?.lower ?? undefined }
}
