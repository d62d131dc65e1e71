/*
 * Describes how downloaded customers are stored and which indexes serve the lists and searches.
 * The key comes from CustomerModel; the indexes are put together from shared groups of keys.
 */
import type { IndexEntry, IndexSpec } from '#framework'
import { CustomerModel } from './customer'

const searched = (...keys: string[]): IndexEntry[] => keys.map((key) => ({ key, fuzzy: true }))

const TYPED = searched('userName', 'userNo', 'meterNo', 'mobile', 'addressDesc', 'sealCode', 'meterCaseNo')
const IN_PLAN = ['taskId', 'planFinished']
/**
 * Here taskId is marked fuzzy, unlike in IN_PLAN, so a search needn't be tied to one plan.
 */
const IN_ALL_PLANS = [...searched('taskId'), 'planFinished']

/** Places in the orders that the lists offer. The server's parameters make these names. */
const ORDERS = [
  'sortType1orderBy0',
  'sortType1orderBy1',
  'sortType2orderBy0',
  'sortType2orderBy1',
  'sortType6orderBy0',
]

/**
 * The order of keys within an index matters. Each name in ORDERS yields two indexes, one plain and
 * one with the typed keys, so a sixth name would add two more.
 */
const INDEXES: IndexEntry[][] = [
  ...ORDERS.map((order) => ['taskId', order, 'unFinished']),
  ['taskId', 'finished', 'doneIndex'],
  ['taskId', 'readCondition', 'finished', 'doneIndex'],
  [...IN_PLAN, 'unFinished', ...TYPED],
  ...ORDERS.map((order) => [...IN_PLAN, 'unFinished', order, ...TYPED]),
  [...IN_PLAN, 'finished', ...TYPED],
  [...IN_PLAN, 'finished', 'readCondition', ...TYPED],
  [...IN_ALL_PLANS, ...TYPED],
  [...IN_ALL_PLANS, 'sortType2orderBy0', ...TYPED],
  [...IN_ALL_PLANS, 'sortType6orderBy0', ...TYPED],
  ['taskId'],
]

/** A downloaded customer of a plan. */
export class TaskRecordModel extends CustomerModel {
  static override getStoreName() {
    return 'TaskRecordModel'
  }
  static override getIndexs(): IndexSpec[] {
    return INDEXES.map((index) => ({ index }))
  }
  /**
   * Takes in the same ORDERS, so a new order reaches this list and the indexes together.
   */
  static override getOrderBy() {
    return ['index', ...ORDERS, 'doneIndex']
  }
}
