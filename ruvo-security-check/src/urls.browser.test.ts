/*
 * Checks that the device itself answers the record queries while the app is offline. The app is
 * started with the real url configuration, switched to offline and given four records. Each case
 * then sends a request as a screen would and expects exactly one of those records, together with a
 * total count of 1.
 */
import { ULMDataDao, ULMNet, ulmic, type ResponseEnvelope } from '#framework'
import { startApp } from '#testing'
import { beforeAll, expect, test } from 'vitest'
import { TaskRecordModel } from './models'
import { ORDINARY, SAMPLING } from './models/fields'
import { urls } from './urls'

/**
 * The records are stored with `place`. A query with `building` alone leaves the unit out and must
 * still find them.
 */
const building = { planId: 7, housingEstateId: 'E1', buildingNo: '3幢' }
const place = { ...building, unitNo: '2单元' }
/**
 * The search fields as typed in: only the name is filled, with a part of the stored one, so a
 * partial match must do. The empty fields must not narrow the search.
 */
const typed = {
  userName: '知微',
  userNo: '',
  meterNo: '',
  telephone: '',
  addressDesc: '',
  barCodeId: '',
  rfId: '',
  cardNo: '',
}
const page = { startNum: 0, pageSize: 10 }
const ordinary = { planTypeLocal: 0 }
const sampling = { planType: 20, planTypeLocal: 20 }

/**
 * `own` comes last, so a row can replace the defaults, as the third does with `finishFlag`.
 */
const record = (taskRecordId: number, own: object) => ({
  taskRecordId,
  ...place,
  ...typed,
  userName: '陈知微',
  finishFlag: 0,
  ...own,
})

/**
 * The first two differ only in the kind of plan they are indexed for, which shows whether a query
 * keeps the kinds apart. The third is the only finished one, and the fourth is found by its audit
 * state alone.
 */
const rows = [
  record(1, { unFinished: 1, [ORDINARY]: 0 }),
  record(2, { unFinished: 1, [SAMPLING]: 0 }),
  record(3, { finished: 1, safecheckState: '2', doneIndex: 0, finishFlag: 1, [ORDINARY]: 0 }),
  record(4, { auditState: 3, auditRejectIndex: 0 }),
]

/**
 * Turns the callbacks into a promise. The last one rejects with the url, so a request without an
 * answer fails by name.
 */
const query = (url: string, params: object) =>
  new Promise<ResponseEnvelope>((resolve, reject) =>
    ULMNet.doRequest({ url: `/safecheck/mobile/record/${url}`, params }, resolve, reject, () =>
      reject(new Error(`no answer: ${url}`)),
    ),
  )

// The order matters: the store exists only once the app has started, and the rows must be written
// before the first query, so the write is awaited too.
beforeAll(async () => {
  await startApp({ screens: { Home: { render: () => null } }, config: { UrlConfigDictory: urls } })
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', `checker-${Date.now()}`)
  ulmic.store.commit('ulmic/ULMIC_OFFLINE', true)
  await new Promise((resolve) =>
    ULMDataDao.getInstance((dao) => dao.updateAll(TaskRecordModel, rows, resolve)),
  )
})

// Empty texts stand for no condition: the plan without places sends '' for estate, building and
// unit, yet finds record 1, which has all three.
test.each([
  ['open households of a unit', 'page', { ...place, unFinished: 1, ...ordinary }, 1],
  ['open households of a building', 'page', { ...building, unFinished: 1, ...ordinary }, 1],
  ['those of a sampling plan', 'page', { ...place, unFinished: 1, ...sampling }, 2],
  [
    'a plan without places',
    'page',
    { planId: 7, housingEstateId: '', buildingNo: '', unitNo: '', unFinished: 1, ...ordinary },
    1,
  ],
  [
    'inspected households by state',
    'pageBySafecheckState',
    { ...place, safecheckState: '2', finished: 1 },
    3,
  ],
  ['rejected in audit', 'auditReject/page', { auditState: 3 }, 4],
  ['a search in a unit', 'bySearch', { ...place, finishFlag: 0, ...typed, ...ordinary }, 1],
  [
    'a search for inspected ones',
    'bySearch',
    { ...building, finishFlag: 1, ...typed, unFinished: '', finished: 1, ...ordinary },
    3,
  ],
  [
    'a search in all plans',
    'bySearch',
    { finishFlag: 0, ...typed, unFinished: 1, finished: '', ...ordinary },
    1,
  ],
])('offline the device answers for %s', async (_, url, params, id) => {
  const { result, args } = await query(url, { ...params, ...page })
  // The ids are compared as a whole list, so a record too many fails the case as well as a missing
  // one.
  expect([result.map(({ taskRecordId }: any) => taskRecordId), args?.totalCount]).toEqual([[id], 1])
})
