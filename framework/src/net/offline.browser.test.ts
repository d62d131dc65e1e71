/*
 * Checks that the device answers like the server once answers are stored, and what follows where
 * storing or reading fails. The tests fill the database through `askServer` or `downloadPages`, go
 * offline and ask again, which takes them through `storeAnswer` and `readLocal`. World, app and
 * user are renewed before each test, since rows kept by one could answer for the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { startApp } from '#testing'
import { ULMDataModel } from '../dao'
import { login } from '../dao/samples'
import { openStore } from '../dao/store'
import { ulmic } from '../runtime'
import type { PackageConfig, ResponseEnvelope } from '../types'
import { askServer } from './ask'
import { downloadPages } from './downloadPages'
import { behave, calls, enterWorld, logOf, setOffline } from './samples'

class Household extends ULMDataModel {
  static override getStoreName = () => 'Household'
  static override getKeyPath = () => 'householdId'
  static override getOrderBy = () => ['index', 'sort1by0', 'sort1by']
  /**
   * `rowsOf` writes `index`, `sort1by0` and `sort1by` into the rows as their numbers; joined to
   * `planId` they let the device read one plan in the server's order.
   */
  static override getIndexs = () => [
    { index: ['planId', 'index'] },
    { index: ['planId', 'finished', 'index'] },
    { index: ['planId', 'sort1by0'] },
    { index: ['planId', 'index', { key: 'userName', fuzzy: true }] },
    { index: ['planId'] },
  ]
}

const model = Household.serializeDescription()
const list = '/lab/households'
const one = '/lab/household'
const config = (UrlConfigDictory: PackageConfig['UrlConfigDictory']) => ({ UrlConfigDictory })

/** What a screen reads of an answer; rows carry more when they come from the device. */
const seen = ({ responseCode, result, args }: ResponseEnvelope) => ({
  responseCode,
  args,
  ids: result.map(({ householdId }: any) => householdId),
})

/**
 * Databases are named after package and user, so the rising number gives each start an empty one.
 */
let number = 0

async function start(policies: PackageConfig['UrlConfigDictory'], configs = {}) {
  enterWorld('offline')
  await startApp({ screens: { Home: { render: () => null } }, config: config(policies), configs })
  login(`user${number++}`)
}

// Both addresses share one model, so rows stored by the list can answer for the single record.
beforeEach(() =>
  start({
    [list]: { offline: 2, dataConfig: { model, type: 1, order: 'index' } },
    [one]: { offline: 2, dataConfig: { model, type: 0 } },
  }),
)

test('a list downloaded in pages is the same without a network', async () => {
  const pages = [0, 20, 40].map((startNum) => ({ startNum, pageSize: 20 }))
  // Rows are numbered from `startNum`: the page at 20 stores 20 to 39. Plan 1 has 40 households,
  // so its last page is empty.
  for (const page of pages) await askServer({ url: list, params: { planId: 1, ...page } })
  for (const page of pages) await askServer({ url: list, params: { planId: 2, ...page } })

  // Numbers may come as text, a page may reach past the end (35 to 45 finds the last 5 of 40), and
  // plan 3 is empty on both sides.
  const questions = [
    { planId: 1, startNum: 0, pageSize: 10 },
    { planId: 1, startNum: '10', pageSize: '15' },
    { planId: 1, startNum: 35, pageSize: 10 },
    { planId: 2, startNum: 0, pageSize: 10 },
    { planId: 3, startNum: 0, pageSize: 10 },
  ]
  for (const params of questions) {
    // `notRenew` keeps this answer out of the database, so the offline one rests only on the pages
    // downloaded above.
    const online = await askServer({ url: list, params: { ...params }, notRenew: true })
    setOffline(true)
    const offline = await askServer({ url: list, params: { ...params } })
    setOffline(false)
    expect(seen(offline), JSON.stringify(params)).toEqual(seen(online))
    // Lists go on behind the gaps that only downloaded rows have.
    expect([online.isLocal, offline.isLocal]).toEqual([undefined, true])
  }

  setOffline(true)
  const ask = async (params: object) => seen(await askServer({ url: list, params }))
  expect((await ask({ planId: 1, finished: '', startNum: 0, pageSize: 5 })).ids).toHaveLength(5)
  // Twenty rows match. The page from 15 to 30 finds 5, and 15 + 5 < 30 gives the total without
  // counting; the full first page and the empty one at 30 can't tell it, so `totalOf` counts.
  for (const [startNum, length] of [
    [0, 15],
    [15, 5],
    [30, 0],
  ]) {
    const found = await ask({ planId: 1, userName: '许', startNum, pageSize: 15 })
    expect(found).toMatchObject({ ids: { length }, args: { totalCount: 20, startNum } })
  }
  expect(await ask({ householdId: 'H100' })).toEqual({
    responseCode: '100000',
    args: { totalCount: 1 },
    ids: ['H100'],
  })
  // No index has `unknown`: the request must end in `error`, not in a list that ignores the
  // condition.
  expect(await logOf({ url: list, params: { planId: 1, unknown: 1 } }, 3)).toEqual([
    'before',
    'complete',
    'error',
  ])
})

test('a download that a full device does not take has failed; a screen gets its answer all the same', async () => {
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  const params = { planId: 1 }
  // The request for the count stores a row too, and `mustKeep` turns the failed write into a
  // failed request before any page is asked for.
  await expect(downloadPages({ url: list, params, size: 20 })).rejects.toMatchObject({ step: 'count' })
  expect((await askServer({ url: list, params })).result).toHaveLength(40)
  put.mockRestore()
  expect(await downloadPages({ url: list, params, size: 20 })).toEqual({ total: 40, received: 40 })
})

test('one record, by its key or by what else is known of it', async () => {
  await askServer({ url: list, params: { planId: 2 } })
  const online = await askServer({ url: one, params: { householdId: 'H100' } })
  await askServer({ url: one, params: { householdId: 'nobody' } })
  setOffline(true)
  const ask = async (params: object) => (await askServer({ url: one, params })).result
  expect(await ask({ householdId: 'H100' })).toMatchObject(online.result)
  expect((await ask({ planId: 2 })).planId).toBe(2)
  // Without a key, `readRecord` searches and answers an empty record if nothing matches; a key
  // without a row, as below, is no answer and ends in `error`.
  expect(await ask({ planId: 9 })).toEqual({})
  expect(await logOf({ url: one, params: { householdId: 'nobody' } }, 3)).toEqual([
    'before',
    'complete',
    'error',
  ])
})

test('lists in several orders number the same rows side by side', async () => {
  const sorted = { dataConfig: { model, type: 1 as const, order: ['sort', 'by'] }, offline: 2 as const }
  await start({ [list]: sorted })
  const page = { planId: 2, startNum: 0, pageSize: 3 }
  // The numbering field is named by `order` and the values asked: sort 1 with by 0 gives
  // `sort1by0`, without `by` it is `sort1by`.
  await askServer({ url: list, params: { ...page, sort: 1, by: 0 } })
  const { result } = await askServer({ url: list, params: { ...page, sort: 1 } })
  expect(result[2].sort1by).toBe(2)
  setOffline(true)
  const offline = await askServer({ url: list, params: { by: 0, sort: 1, ...page } })
  // Both numbers on one row show that the second answer was merged into the stored rows; replacing
  // them would have lost `sort1by0`.
  expect(offline.result.map(({ sort1by0, sort1by }: any) => [sort1by0, sort1by])).toEqual([
    [0, 0],
    [1, 1],
    [2, 2],
  ])
})

test('a kept answer serves the same question until it is asked with force', async () => {
  const other = { PrefixName: 'other', ServerPrefixName: 'other', ...config({ [one]: { offline: 1 } }) }
  await start({}, { other })
  const params: Record<string, any> = { householdId: 'H100' }
  const options = () => ({ url: one, prefixName: 'other', params })
  const first = await askServer(options())
  // The service has written the common parameters into the record: it is the same question still.
  params.timestamp = 1
  expect(await askServer(options())).toEqual(first)
  expect(await calls()).toHaveLength(1)
  await askServer({ ...options(), force: true })
  expect(await calls()).toHaveLength(2)

  // The policy came from the package named in the request, but the database belongs to the package
  // of the current screen.
  const databases = (await indexedDB.databases()).map(({ name }) => name)
  const user = ulmic.store.state.ulmic.sysUserId
  expect(databases).toContain(`qichuan_test_${user}`)
  expect(databases).not.toContain(`qichuan_other_${user}`)
})

test('an answer that comes after a change of user is kept for the one who asked', async () => {
  const user = ulmic.store.state.ulmic.sysUserId
  await behave({ delay: 100 })
  // Left pending so that the user changes while the answer is on its way; the place to store it
  // must be fixed when asking.
  const late = askServer({ url: one, params: { householdId: 'H100' } })
  login('another')
  await late
  await behave()
  const count = (name: string) => openStore('test', name).count(Household)
  expect([await count(user), await count('another')]).toEqual([1, 0])
})

test('an answer that the device cannot keep still reaches the screen', async () => {
  const broken = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect((await askServer({ url: list, params: { planId: 1 } })).result).toHaveLength(40)
  broken.mockRestore()
  expect(await openStore().count(Household)).toBe(0)
})
