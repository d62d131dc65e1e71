/*
 * Measures the offline database against bare IndexedDB on the same data. One figure is the time to
 * store 10,000 downloaded records, the others the time to read a page of 20 from an index. The
 * page is also compared between a small and a large table, which shows whether its cost grows with
 * the number of rows. Every figure carries the highest ratio to its yardstick that it may reach.
 */
import { openStore, ULMDataDao, ULMDataModel, ulmic, type UrlConfig } from '#framework'
import { startApp } from '#testing'
import { answerOf, endOf } from '../../framework/src/dao/idb'
import { offlinePlace, storeAnswer } from '../../framework/src/net/offline'
import { timeInTurns, type BenchCase } from '../figure'

/** A plan's customers as meter readers download them. */
class Customer extends ULMDataModel {
  static override getStoreName = () => 'Customer'
  static override getKeyPath = () => ['taskId', 'userNo']
  static override getOrderBy = () => ['index', 'doneIndex']
  /**
   * The page benchmark below relies on the first of these: its first two fields pick the rows and
   * the last one orders them.
   */
  static override getIndexs = () => [
    { index: ['taskId', 'unFinished', 'index'] },
    { index: ['taskId', 'readCondition', 'doneIndex'] },
    { index: ['taskId'] },
  ]
}

const model = Customer.serializeDescription()
const address = '/meterread/customers'
const policy: UrlConfig = { offline: 2, dataConfig: { model, type: 1, order: 'index' } }

/**
 * Makes rows of realistic width, with nested records and a JSON text in them. The key is unique by
 * place: row 7 has userNo 'U100007'.
 */
const customers = (count: number) =>
  Array.from({ length: count }, (_, place) => ({
    taskId: 'T1',
    userNo: `U${100_000 + place}`,
    unFinished: 1,
    readCondition: place % 5,
    userName: `张三${place}`,
    mobile: `138${String(place).padStart(8, '0')}`,
    addressDesc: `栖川市燃气路${place}号明湖苑3栋2单元501`,
    meterNo: `M${place}`,
    tagIds: null,
    recordList: [1, 2].map((meter) => ({
      taskRecordId: `${place}-${meter}`,
      meterId: `M${place}-${meter}`,
      lastReading: place,
      extend: '{"meterModelFlag":1,"valveControlMode":"2"}',
      photoList: [],
    })),
  }))

/** A database as the app has it, and the browser's own view of the same store. */
async function openBoth(prefixName: string) {
  const dao = await new Promise<ULMDataDao>((resolve) => ULMDataDao.getInstance(resolve, prefixName))
  const store = openStore(dao)
  // Waits until the app has its database and table ready. Opened first by the bare call below,
  // which names no version, a missing database would be created empty.
  await store.count(Customer)
  const bare = await answerOf(indexedDB.open(dao.dbName))
  // Starts a new transaction on each call, since IndexedDB closes one by itself once it has
  // nothing left to do. Without a mode it is read-only.
  const begin = (mode?: IDBTransactionMode) => bare.transaction('Customer', mode).objectStore('Customer')
  return { store, begin }
}

async function storing() {
  const { begin } = await openBoth('test')
  const rows = customers(10_000)
  // The page size covers all the rows, so that they are stored as one answer.
  const options = { url: address, copyParams: { taskId: 'T1', startNum: 0, pageSize: rows.length } }

  const clear = () => {
    const store = begin('readwrite')
    store.clear()
    return endOf(store.transaction)
  }
  const keep = () =>
    storeAnswer(options, offlinePlace(options), { responseCode: '100000', message: '', result: rows })
  const put = () => {
    const store = begin('readwrite')
    // Adds a position and a joined key to a copy of each row, 'T1||U100000' for the first. This
    // copying counts in the yardstick's time.
    rows.forEach((row, index) => store.put({ ...row, index, taskIduserNo: `T1||${row.userNo}` }))
    return endOf(store.transaction)
  }
  // Clears before each of the two writers, so that both fill an empty table. The times of the
  // clearing are skipped when the result is taken apart.
  const [, ours, , yardstick] = await timeInTurns(5, clear, keep, clear, put)
  return { what: 'storing 10,000 downloaded records', unit: 'ms', ours, yardstick, maxRatio: 2 }
}

const PAGE = 20

/** Milliseconds for one page from anywhere in a table, by the app and by a bare cursor. */
async function pageTimes(rowCount: number) {
  const { store, begin } = await openBoth(`table${rowCount}`)
  const rows = customers(rowCount).map((row, index) => ({ ...row, index }))
  await store.putAll(Customer, rows)

  const keys = ['taskId', 'unFinished', 'index']
  const query = { taskId: 'T1', unFinished: 1, index: '' }
  // Spreads the pages over the table, the same way on every run. With 5,000 rows, rounds 0, 1 and
  // 2 begin at 0, 2939 and 898. The remainder stays below rowCount - PAGE, so a full page follows
  // each start.
  const startOf = (round: number) => (round * 7919) % (rowCount - PAGE)
  const ours = async (round: number) => {
    const start = startOf(round)
    const found = await store.find(Customer, query, { page: [start, start + PAGE] })
    // A short or empty page would look fast, so it ends the run instead of being timed.
    if (found.length !== PAGE) throw new Error(`${found.length} rows`)
  }
  const yardstick = (round: number) =>
    new Promise<void>((resolve) => {
      const start = startOf(round)
      // Both ends belong to the range, hence the - 1: a page from 2939 ends at 2958, which is 20
      // rows.
      const range = IDBKeyRange.bound(['T1', 1, start], ['T1', 1, start + PAGE - 1])
      const request = begin().index(keys.join()).openCursor(range)
      const page: unknown[] = []
      request.onsuccess = () => {
        // The cursor is null once the range is used up; only then is the page complete.
        if (!request.result) return resolve()
        page.push(request.result.value)
        request.result.continue()
      }
    })
  return timeInTurns(200, ours, yardstick)
}

const database: BenchCase = async () => {
  const config = { UrlConfigDictory: { [address]: policy } }
  await startApp({ screens: { Home: { render: () => null } }, config })
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', 'bench')

  const [small] = await pageTimes(5_000)
  // Only the large table's cursor time is kept. The small table serves as a yardstick for the
  // app's own time.
  const [large, cursor] = await pageTimes(50_000)
  const what = 'one page of 20 rows from an index'
  return [
    await storing(),
    { what: `${what} over 50,000 rows`, unit: 'ms', ours: large, yardstick: cursor, maxRatio: 2 },
    { what: `${what}, beside one over 5,000`, unit: 'ms', ours: large, yardstick: small, maxRatio: 1.5 },
  ]
}

export default database
