import { toPlain } from '../base'
import { batchSerialPromiseQueue } from '../queue'
import { ulmic } from '../runtime'
import type { DaoResult, ModelDescription } from '../types'
import { Connection } from './connection'
import { answerOf, eachPlace, endOf } from './idb'
import { getIndexObjFromSearchIndex } from './indexes'
import { getDataModelKeyValue, hasKey, type Row } from './keys'
import { describeModel, toRow, type ModelClass } from './model'
import { countIndex, findNeighbours, walkIndex, type Neighbours } from './query'
import { putRows } from './write'

export { hasDataModelKeyValue } from './keys'
export { sameFields, ULMDataModel, type DeclaredKeyPath, type ModelClass } from './model'

export type DaoCallback<T = any> = (result: DaoResult<T>) => void

/** One operation at a time, whatever the database: a read sees every write that was asked for before it. */
const queue = batchSerialPromiseQueue()

const instances = new Map<string, ULMDataDao>()

const currentPackage = () => (ulmic.runtime.currentConfig || undefined)?.PrefixName ?? ''

/** By name, not by package alone: what ends after a change of user must not reach the next user's data. */
const databaseName = (prefixName: string, sysUserId = '') =>
  `qichuan_${prefixName}_${sysUserId || ulmic.store.state.ulmic.sysUserId}`

/** What a caller does with its answer must not stop the queue. */
function doCallback<T>(cb: ((value: T) => void) | undefined, value: T) {
  try {
    cb?.(value)
  } catch (error) {
    console.error(error)
  }
}

const done = <T>(result: T): DaoResult<T> => ({ success: true, result, msg: '' })

/**
 * The offline database of one package and user. Every operation is queued and answers a `DaoResult`; records
 * are `ULMDataModel` instances, or plain ones that carry the description of their model.
 *
 * One made by hand has the very database that it names: `new ULMDataDao('cloudworkorder', 'workorder')` is that of
 * the work-order drafts, which all users of a device share and no logout touches.
 */
export class ULMDataDao {
  private connection: Connection

  constructor(
    readonly prefixName: string,
    readonly dbName: string,
  ) {
    this.connection = new Connection(dbName)
  }

  /** By default the database of the current screen's package and of the user who is logged in. */
  static getInstance(cb: (dao: ULMDataDao) => void, prefixName = '', sysUserId = '') {
    const name = prefixName || currentPackage()
    const dbName = databaseName(name, sysUserId)
    queue.add(async () => {
      const instance = instances.get(dbName) ?? new ULMDataDao(name, dbName)
      instances.set(dbName, instance)
      doCallback(cb, instance)
    })
  }

  static destroyInstance(cb?: () => void, prefixName = '') {
    const dbName = databaseName(prefixName || currentPackage())
    queue.add(async () => {
      instances.get(dbName)?.closeDatabase()
      instances.delete(dbName)
      doCallback(cb, undefined)
    })
  }

  static destroyAllInstance(cb?: () => void) {
    queue.add(async () => {
      for (const instance of instances.values()) instance.closeDatabase()
      instances.clear()
      doCallback(cb, undefined)
    })
  }

  /** The next operation opens it again. */
  closeDatabase() {
    this.connection.close()
  }

  /** Queues an operation; a failure answers `empty`. */
  private run<T>(empty: T, cb: DaoCallback<T> | undefined, work: () => Promise<DaoResult<T>>) {
    queue.add(async () => {
      const result = await work().catch((error) => {
        console.error('离线数据库：', this.dbName, error)
        return { success: false, result: empty, msg: String(error?.message || error) }
      })
      doCallback(cb, result)
    })
  }

  /** Adds a record or replaces the one with its key, to stay there come a flat battery. */
  update(record: object, cb?: DaoCallback<''>) {
    this.write([toRow(record)], 'strict', cb)
  }

  /**
   * Does what `update` would, record after record, in one transaction: for what could be downloaded again.
   * Records without a key are left out; so are those that can't be written, and then the answer is a failure.
   */
  updateAll(model: ModelClass | ModelDescription, records: object[], cb?: DaoCallback<''>) {
    const description = describeModel(model)
    const rows = records.map((record): Row => ({ ...toPlain(record), ...description }))
    this.write(rows.filter(hasKey), 'relaxed', cb)
  }

  private write(rows: Row[], durability: IDBTransactionDurability, cb?: DaoCallback<''>) {
    this.run('', cb, async () => {
      if (!rows.length) return done('')
      const failures = await putRows(await this.connection.begin(rows[0], { write: durability }), rows)
      if (failures.length) throw failures[0]
      return done('')
    })
  }

  get(record: object, cb?: DaoCallback<any>) {
    const row = toRow(record)
    this.run('', cb, async () => {
      const store = await this.connection.begin(row)
      return done(await answerOf(store.get(getDataModelKeyValue(row))))
    })
  }

  /** Answers nothing at all when there is no such record. */
  delete(record: object, cb?: (result?: DaoResult<''>) => void) {
    const row = toRow(record)
    let isThere = true
    const tell = (result: DaoResult<''>) => cb?.(isThere ? result : undefined)
    this.run('', tell, async () => {
      const store = await this.connection.begin(row, { write: 'strict' })
      const key = getDataModelKeyValue(row)
      const counted = Promise.all([answerOf(store.count(key)), endOf(store.transaction)])
      store.delete(key)
      store.transaction.commit()
      isThere = (await counted)[0] > 0
      return done('')
    })
  }

  /** The rows of a store or of an index; with a range those at the positions first to last, both included. */
  getAll(
    model: ModelClass | ModelDescription,
    cb?: DaoCallback<Row[]>,
    range: number[] = [],
    indexName = '',
    key?: IDBValidKey | IDBKeyRange,
    sysUserId = '',
  ) {
    if (sysUserId) {
      return ULMDataDao.getInstance(
        (dao) => dao.getAll(model, cb, range, indexName, key),
        this.prefixName,
        sysUserId,
      )
    }
    this.run([], cb, async () => {
      const source = await this.source(model, indexName)
      if (range.length !== 2) return { ...done(await answerOf(source.getAll(key))), isFinishedMore: true }
      const [first, last] = range
      const rows: Row[] = []
      let isFinishedMore = true
      const read = ({ value }: IDBCursorWithValue) => {
        isFinishedMore = rows.length <= last - first
        if (isFinishedMore) rows.push(value)
        return isFinishedMore
      }
      await eachPlace(source.openCursor(key), read, first)
      return { ...done(rows), isFinishedMore }
    })
  }

  getCountFromAll(
    model: ModelClass | ModelDescription,
    cb?: DaoCallback<number>,
    indexName = '',
    key?: IDBValidKey | IDBKeyRange,
  ) {
    this.run(0, cb, async () => done(await answerOf((await this.source(model, indexName)).count(key))))
  }

  private async source(model: ModelClass | ModelDescription, indexName: string) {
    const store = await this.connection.begin(describeModel(model) as Row)
    return indexName ? store.index(indexName) : store
  }

  /**
   * The rows that answer a query: `keys` are exactly the fields of one declared index, `query` holds their
   * values, the empty text for any. `page` is [start, end], without `end`; `field` gives that field alone.
   */
  getFromIndex(
    keys: string[],
    query: object,
    cb?: DaoCallback<any[]>,
    page: number[] = [],
    field = '',
    excluded: unknown[] = [],
  ) {
    const record = toRow(query)
    this.run([], cb, async () => {
      const { store, spec } = await this.beginQuery(keys, record)
      const rows: unknown[] = []
      const keep = (row: Row) => rows.push(field ? row[field] : row)
      await walkIndex(store, { spec, record, page, excluded }, keep)
      return done(rows)
    })
  }

  /** How many rows `getFromIndex` gives. */
  getCountFromIndex(
    keys: string[],
    query: object,
    cb?: DaoCallback<number>,
    page: number[] = [],
    excluded: unknown[] = [],
  ) {
    const record = toRow(query)
    this.run(0, cb, async () => {
      const { store, spec } = await this.beginQuery(keys, record)
      return done(await countIndex(store, { spec, record, page, excluded }))
    })
  }

  /** Deletes the rows that `getFromIndex` gives, all or none, and answers them. */
  deleteFromIndex(keys: string[], query: object, cb?: DaoCallback<Row[]>, page: number[] = []) {
    const record = toRow(query)
    this.run([], cb, async () => {
      const { store, spec } = await this.beginQuery(keys, record, 'strict')
      const rows: Row[] = []
      await walkIndex(store, { spec, record, page }, (row) => rows.push(row))
      for (const row of rows) store.delete(row[store.keyPath as string])
      await endOf(store.transaction)
      return done(rows)
    })
  }

  /** The rows before and after one in the index. */
  getNextAndPrevFromIndex(keys: string[], query: object, cb: DaoCallback<Neighbours>, current: object) {
    const record = toRow(query)
    const { _storeName, _keyPath } = record
    const key = getDataModelKeyValue({ ...toRow(current), _storeName, _keyPath })
    this.run({}, cb, async () => {
      const { store, spec } = await this.beginQuery(keys, record)
      return done(await findNeighbours(store, { spec, record, page: [] }, key))
    })
  }

  private async beginQuery(keys: string[], record: Row, write?: IDBTransactionDurability) {
    const spec = getIndexObjFromSearchIndex(keys, record)
    if (!spec) throw new Error('无法获得相应索引配置')
    return { spec, store: await this.connection.begin(record, { write, query: spec }) }
  }
}
