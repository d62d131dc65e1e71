/*
 * Drives the callback-style dao, the promise-style store and the bare Connection against the
 * browser's own IndexedDB, so versions, transactions and blocked upgrades are real. Setup starts
 * an app with an empty screen and logs in 8001, because the login decides which database a dao
 * opens. After that, `answer` turns a callback into a promise and `makeModel` builds record
 * classes, often two layouts for one store name, which is what forces a schema upgrade. The tests
 * run in order in one browser: they mostly keep to a database name of their own, and one that
 * changes the user logs 8001 in again.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { startApp } from '#testing'
import { Connection } from './connection'
import { answerOf } from './idb'
import { ULMDataDao } from './index'
import type { Row } from './keys'
import { answer, login, makeModel, open, plain } from './samples'
import { openStore } from './store'
import { putRows } from './write'

beforeAll(async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  login('8001')
})

test('stores and indexes grow while the database is in use, and records stay', async () => {
  const dao = await open('growth')
  const Small = makeModel('Record')
  // The same store name with a compound index and an order field more: the first query with this
  // layout must make the index and bring the record already stored into it.
  const Grown = makeModel('Record', { indexs: [{ index: ['planId', 'unit', 'place'] }], order: ['place'] })

  expect((await answer((cb) => dao.get(new Small({ id: 1 }), cb))).result).toBeUndefined()
  await answer((cb) => dao.update(new Small({ id: 1, planId: 'P', unit: 'A', place: 3 }), cb))
  await answer((cb) => dao.update(new (makeModel('Other'))({ id: 1 }), cb))
  // The fields are named in another order than in the index declaration, unit before planId, and
  // the index must be found nevertheless.
  const find = (query: object) =>
    answer((cb) => dao.getFromIndex(['unit', 'planId', 'place'], new Grown(query), cb))
  expect(plain((await find({ planId: 'P', unit: 'A' })).result)).toEqual([
    { id: 1, planId: 'P', unit: 'A', place: 3 },
  ])
  expect((await find({ planId: 'P', unit: '' })).result).toHaveLength(1)
  // With unit left out altogether no index can be chosen. The dao reports this through success and
  // an empty list, not by throwing.
  expect(await find({ planId: 'P' })).toMatchObject({ success: false, result: [] })
  expect((await answer((cb) => dao.getCountFromAll(Small, cb))).result).toBe(1)

  // The web view drops connections of an app in the background, without a word.
  const dropped = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(() => {
    // Connection.begin takes this error name for a lost connection, closes and starts its loop
    // again; an error of another name, VersionError apart, would go straight to the caller. As the
    // mock works once, the next call reaches the real method.
    throw new DOMException('connection lost', 'InvalidStateError')
  })
  // Third does not exist yet, so the first round of begin just opens the next version. The second
  // round meets the thrown error, and the third reopens the database and gets the store, within
  // the five attempts.
  expect((await answer((cb) => dao.update(new (makeModel('Third'))({ id: 1 }), cb))).success).toBe(true)
  dropped.mockRestore()
})

test('a new database has its first store from version 1 on, and nobody’s logout closes it for good', async () => {
  // The request needs no await: IndexedDB handles requests for one database name in the order they
  // were made, so the open behind `put` comes after the deletion.
  indexedDB.deleteDatabase('workorder')
  const Draft = makeModel('WorkorderCacheModel')
  // The second argument is the database's whole name, with no user in it. That is why the
  // colleague who logs in below finds the same draft.
  const drafts = openStore(new ULMDataDao('cloudworkorder', 'workorder'))
  await drafts.put(new Draft({ id: 7, remark: '漏气' }))
  // Opening without a version gives the current one. Version 2 would mean that the database had
  // first been made empty and then opened anew for its store.
  const { version } = await answerOf(indexedDB.open('workorder'))
  expect(version).toBe(1)
  await new Promise<void>((resolve) => ULMDataDao.destroyAllInstance(resolve))
  login('8002')
  const colleague = openStore(new ULMDataDao('cloudworkorder', 'workorder'))
  expect(await colleague.get(new Draft({ id: 7 }))).toMatchObject({ remark: '漏气' })
  // The login outlasts the test, and later ones count on 8001, such as the one that expects
  // `open('users', '8001')` to be the current user's dao.
  login('8001')
})

test('with promises, a store finds, counts and deletes; its failures are exceptions', async () => {
  const store = openStore('promises')
  const Model = makeModel('Record', { indexs: [{ index: ['plan', 'place'] }], order: ['place'] })
  // Written from 4 down to 1, so the ascending lists below come from the order field and not from
  // the order of writing.
  await store.putAll(
    Model,
    [4, 3, 2, 1].map((id) => ({ id, plan: id % 2, place: id })),
  )
  const ids = (rows: Row[]) => rows.map(({ id }) => id)
  const odd = { plan: 1, place: '' }
  expect(ids(await store.find(Model))).toEqual([1, 2, 3, 4])
  // A page counts from zero and leaves its end out: positions 1 and 2 of [1, 2, 3, 4] are the ids
  // 2 and 3.
  expect(ids(await store.find(Model, undefined, { page: [1, 3] }))).toEqual([2, 3])
  expect(ids(await store.find(Model, odd))).toEqual([1, 3])
  expect(ids(await store.find(Model, odd, { excluded: [1] }))).toEqual([3])
  // Neighbours are those within the query's list. Among the odd records 3 follows 1, though 2 lies
  // between them in the store.
  expect(await store.neighbours(Model, odd, { id: 1 })).toMatchObject({ next: { id: 3 } })
  expect([await store.count(Model), await store.count(Model, odd)]).toEqual([4, 2])
  expect(ids(await store.deleteFound(Model, odd))).toEqual([1, 3])
  await store.delete(new Model({ id: 2 }))
  // Deleting what is already gone is no failure: this second call must not reject.
  await store.delete(new Model({ id: 2 }))
  expect([await store.get(new Model({ id: 2 })), (await store.get(new Model({ id: 4 })))?.plan]).toEqual([
    undefined,
    0,
  ])
  // The query lacks `place`. Where the dao answers with success false, the store rejects, so
  // callers have to catch.
  await expect(store.find(Model, { plan: 1 })).rejects.toThrow('无法获得相应索引配置')
})

// IndexedDB leaves a record out of a compound index when a part of its key is null or missing.
// Both rows must therefore get a valid value for `unit`, or the list would lose them. Neither gets
// a `seal`: the same filler in both would collide in the unique index.
test('a row without a value for its lists is in them all the same', async () => {
  const store = openStore('nulls')
  const Model = makeModel('Record', {
    indexs: [{ index: ['plan', 'unit', 'place'] }, { index: ['seal'], unique: true }],
    order: ['place'],
  })
  await store.putAll(Model, [
    { id: 1, plan: 1, unit: null, place: 0 },
    { id: 2, plan: 1, place: 1 },
  ])
  const rows = await store.find(Model, { plan: 1, unit: '', place: '' })
  expect(plain(rows)).toEqual([
    { id: 1, plan: 1, unit: '', place: 0 },
    { id: 2, plan: 1, unit: '', place: 1 },
  ])
})

test('part of a store, and whether more follows', async () => {
  const dao = await open('range')
  const Model = makeModel('Record', { indexs: [{ index: ['even'] }] })
  const rows = Array.from({ length: 10 }, (_, id) => ({ id, even: id % 2 }))
  await answer((cb) => dao.updateAll(Model, rows, cb))
  // Ranges count positions in the list and include both ends, unlike the pages of `store.find`.
  // With the index the list is 1, 3, 5, 7, 9, so [1, 2] gives 3 and 5. isFinishedMore is true once
  // the range reaches the last row, as [0, 9] just does and [8, 12] does beyond it. An empty range
  // means the whole list.
  const cases: [range: number[], index: string, ids: number[], isFinishedMore: boolean][] = [
    [[2, 4], '', [2, 3, 4], false],
    [[8, 12], '', [8, 9], true],
    [[0, 9], '', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9], true],
    [[1, 2], 'even', [3, 5], false],
    [[], 'even', [1, 3, 5, 7, 9], true],
  ]
  for (const [range, index, ids, isFinishedMore] of cases) {
    const found = await answer((cb) => dao.getAll(Model, cb, range, index, index ? 1 : undefined))
    expect([found.result.map(({ id }: Row) => id), found.isFinishedMore]).toEqual([ids, isFinishedMore])
  }
})

test('a replaced record keeps the places that other lists gave it', async () => {
  const dao = await open('places')
  const Model = makeModel('Record', { order: ['index', 'doneIndex'] })
  await answer((cb) => dao.update(new Model({ id: 1, index: 7, doneIndex: 0, name: 'old', extra: 1 }), cb))
  // A blank place does not overwrite: index stays 7, while doneIndex goes from 0 to 9. The rest is
  // replaced and not merged, so name and extra are gone.
  await answer((cb) => dao.update(new Model({ id: 1, index: ' ', doneIndex: 9 }), cb))
  const { result } = await answer((cb) => dao.get(new Model({ id: 1 }), cb))
  expect(plain([result])).toEqual([{ id: 1, index: 7, doneIndex: 9 }])
})

test('many records are written in one transaction, as if one after another', async () => {
  const layout = { key: ['plan', 'no'], order: ['a', 'b'], indexs: [{ index: ['seal'], unique: true }] }
  const Model = makeModel('Record', layout)
  // The second row breaks the unique seal of the first, and the fifth holds a promise, which
  // IndexedDB cannot clone. The fourth has the key of the third: it replaces it, takes seal s4 and
  // keeps b 5, because b is an order field.
  const rows = [
    { plan: 1, no: 1, a: 0, seal: 's1' },
    { plan: 1, no: 2, a: 1, seal: 's1' },
    { plan: 1, no: 3, b: 5, seal: 's3' },
    { plan: 1, no: 3, a: 2, seal: 's4' },
    { plan: 1, no: 4, a: 3, photo: Promise.resolve() },
    { plan: 1, no: 5, a: 4 },
  ]
  const [single, batch] = [await open('single'), await open('batch')]
  // Stored before the rows in both databases. The last row replaces it and must keep b 8 but not
  // `gone`.
  const old = new Model({ plan: 1, no: 5, b: 8, gone: true })
  for (const dao of [single, batch]) await answer((cb) => dao.update(old, cb))

  const outcomes = []
  for (const row of rows) outcomes.push((await answer((cb) => single.update(new Model(row), cb))).success)
  expect(outcomes).toEqual([true, false, true, true, false, true])
  // One failed row makes the whole answer a failure, yet the good rows stay written, as the
  // comparison with the single writes shows.
  expect((await answer((cb) => batch.updateAll(Model, rows, cb))).success).toBe(false)

  const [one, all] = await Promise.all([single, batch].map((dao) => answer((cb) => dao.getAll(Model, cb))))
  expect(all).toEqual(one)
  // `planno` is the key made of both parts, joined by ||.
  expect(plain(all.result)).toEqual([
    { plan: 1, no: 1, a: 0, seal: 's1', planno: '1||1' },
    { plan: 1, no: 3, a: 2, b: 5, seal: 's4', planno: '1||3' },
    { plan: 1, no: 5, a: 4, b: 8, planno: '1||5' },
  ])

  const transactions = vi.spyOn(IDBDatabase.prototype, 'transaction')
  const plan = Array.from({ length: 10_000 }, (_, no) => ({ plan: 2, no, a: no }))
  expect((await answer((cb) => batch.updateAll(Model, plan, cb))).success).toBe(true)
  // One call for 10,000 rows. The count below adds the three rows of plan 1, hence 10,003.
  expect(transactions).toHaveBeenCalledTimes(1)
  transactions.mockRestore()
  expect((await answer((cb) => batch.getCountFromAll(Model, cb))).result).toBe(10_003)
})

test('a changed key moves every record, or none', async () => {
  const dao = await open('keys')
  const Old = makeModel('Draft', { key: ['taskId', 'userNo'] })
  const rows = ['U1', 'U2', 'U3'].map((userNo) => ({ taskId: 'T', userNo, meters: [userNo] }))
  await answer((cb) => dao.updateAll(Old, rows, cb))

  let isBroken = true
  // Computes a part of the new key from the row. While isBroken stands it fails at U3, when the
  // other rows may already have been moved, so a half-finished move would show in the count under
  // the old key.
  const meters = (row: any) => {
    if (isBroken && row.userNo === 'U3') throw new Error('power cut')
    return row.meters.join()
  }
  const New = makeModel('Draft', { key: ['taskId', 'userNo', { name: 'meterIds', function: meters }] })
  expect(await answer((cb) => dao.getAll(New, cb))).toMatchObject({ success: false, msg: 'power cut' })
  expect((await answer((cb) => dao.getAll(Old, cb))).result).toHaveLength(3)

  isBroken = false
  const moved = await answer((cb) => dao.getAll(New, cb))
  // The key field is named after its parts and holds their values, the last one computed: T, U3
  // and the joined meters.
  expect(plain(moved.result)[2]).toEqual({
    taskId: 'T',
    userNo: 'U3',
    meters: ['U3'],
    taskIduserNometerIds: 'T||U3||U3',
  })
  expect((await answer((cb) => dao.get(moved.result[0], cb))).result.userNo).toBe('U1')
})

test('a changed key moves thousands of records in a few steps', async () => {
  const store = openStore('manyKeys')
  const rows = Array.from({ length: 2500 }, (_, no) => ({ plan: 1, no, user: `U${no}` }))
  await store.putAll(makeModel('Draft', { key: ['plan', 'no'] }), rows)
  // Counts the steps of cursors. A move that went from record to record would call this for each
  // of the 2500.
  const steps = vi.spyOn(IDBCursor.prototype, 'continue')
  const New = makeModel('Draft', { key: ['plan', 'user'] })
  // Counting with the new layout is what sets off the move, since the store's key no longer fits
  // the model.
  expect(await store.count(New)).toBe(2500)
  expect(steps).not.toHaveBeenCalled()
  steps.mockRestore()
  expect(await store.get(new New({ plan: 1, user: 'U2499' }))).toMatchObject({ no: 2499 })
})

test('two pages work on one database at the same time', async () => {
  // Two connections to one name behave like two pages. Each new store needs a higher version, so
  // each must close for the other's upgrade, and a page whose version has been overtaken gets a
  // VersionError and tries again.
  const pages = [new Connection('qichuan_pages'), new Connection('qichuan_pages')]
  const work = async (page: number, step: number) => {
    const Model = makeModel(`Store${page}${step}`, { indexs: [{ index: ['plan'] }] })
    const row = new Model({ id: 1, plan: step }).serialize()
    // The rows must follow `begin` without another wait: a transaction with no request pending
    // commits by itself. The answer lists the rows that failed.
    return putRows(await pages[page].begin(row, { write: 'relaxed' }), [row])
  }
  const steps = [0, 1, 2, 3]
  const walk = async (page: number) => {
    const failures = []
    for (const step of steps) failures.push(...(await work(page, step)))
    return failures
  }
  expect(await Promise.all([walk(0), walk(1)])).toEqual([[], []])
  for (const page of [0, 1]) {
    for (const step of steps) {
      // Each page reads what the other one wrote, so a store lost between two upgrades would be
      // noticed.
      const store = await pages[1 - page].begin(makeModel(`Store${page}${step}`).serializeDescription())
      expect(await answerOf(store.count())).toBe(1)
    }
  }
})

test('a page that does not let go of the database is told, and the queue goes on', async () => {
  const dao = await open('held')
  const Model = makeModel('Record')
  await answer((cb) => dao.update(new Model({ id: 1 }), cb))
  // Opened past the dao and without an onversionchange handler, this connection stays open and
  // blocks the upgrade that the new store needs.
  const held = await new Promise<IDBDatabase>((resolve) => {
    const request = indexedDB.open(dao.dbName)
    request.onsuccess = () => resolve(request.result)
  })
  // Frames and IndexedDB keep their real time. The ten frames let the blocked request reach its
  // timer first; moving the clock before that would have no effect on it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const late = answer((cb) => dao.update(new (makeModel('New'))({ id: 1 }), cb))
  for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame)
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(await late).toMatchObject({ success: false, msg: expect.stringContaining('其他页面') })
  held.close()
  // The failed write must not leave the queue or the connection stuck: once the holder has closed,
  // the same write succeeds.
  expect((await answer((cb) => dao.update(new (makeModel('New'))({ id: 1 }), cb))).success).toBe(true)
  expect((await answer((cb) => dao.get(new Model({ id: 1 }), cb))).result.id).toBe(1)
})

test('each user has a database of his own, also when answers come late', async () => {
  const Model = makeModel('Record')
  const first = await open('users')
  expect(await open('users', '8001')).toBe(first)
  await answer((cb) => first.update(new Model({ id: 'mine' }), cb))

  await new Promise<void>((resolve) => ULMDataDao.destroyAllInstance(resolve))
  login('8002')
  const second = await open('users')
  expect(second.dbName).toBe('qichuan_users_8002')
  // The dao belongs to the user it was made for. A late write after the logout goes to 8001's
  // database and not to that of the user now logged in.
  await answer((cb) => first.update(new Model({ id: 'late' }), cb))
  expect((await answer((cb) => second.getAll(Model, cb))).result).toEqual([])
  const former = await answer((cb) => second.getAll(Model, cb, [], '', undefined, '8001'))
  // The rows come in the order of their keys, not of writing: late stands before mine.
  expect(former.result.map((row: Row) => row.id)).toEqual(['late', 'mine'])
  login('8001')
})

test('an answer whose receiver fails does not stop the next operation', async () => {
  const dao = await open('queue')
  const Model = makeModel('Record')
  const log: unknown[] = []
  dao.update(new Model({ id: 1 }), () => {
    log.push('written')
    dao.get(new Model({ id: 1 }), ({ result }) => log.push(result.id))
    throw new Error('a fault of the screen')
  })
  await answer((cb) => dao.delete(new Model({ id: 2 }), cb)).then((result) => log.push(result))
  await answer((cb) => dao.delete(new Model({ id: 1 }), cb)).then(({ success }) => log.push(success))
  // The delete of 2 was queued before the callback asked for its get, so its answer comes first;
  // it is undefined, as there was no such record. The get still finds 1, because the delete of 1
  // was queued after it.
  expect(log).toEqual(['written', undefined, 1, true])
})
