/*
 * Checks in a browser what the url table answers while the app is offline. Three customer rows are
 * put into the device's store before the tests, and the questions then go through
 * `ULMNet.doRequest`. The list cases compare the joined `innerUserNo` of the rows found, so one
 * text checks both choice and order.
 */
import { openStore, ulmic, ULMNet, type ResponseEnvelope } from '#framework'
import { startApp } from '#testing'
import { beforeAll, expect, test } from 'vitest'
import { TaskRecordModel } from './models'
import { urls } from './urls'

const typed = {
  userName: '怀瑾',
  userNo: '',
  meterNo: '',
  meterCaseNo: '',
  sealCode: '',
  mobile: '',
  addressDesc: '',
}
const page = { startNum: 0, pageSize: 10 }

/**
 * `userName` is set after `typed`, so the stored name is longer than the text searched for; `own`
 * comes last, so B can replace it.
 */
const customer = (innerUserNo: string, own: object) => ({
  taskId: 3,
  innerUserNo,
  ...typed,
  userName: '许怀瑾',
  planFinished: 0,
  recordList: [{ taskRecordId: 9 }, { taskRecordId: 10 }],
  ...own,
})

/**
 * A row's place stands under a name made from the sort parameters: `sortType: 2, orderBy: 0` reads
 * `sortType2orderBy0`, where B has 0 and A has 1, hence "BA". B has no `sortType1orderBy1` and is
 * expected to be missing from that list.
 */
const rows = [
  customer('A', { unFinished: 1, sortType1orderBy1: 0, sortType2orderBy0: 1 }),
  customer('B', { unFinished: 1, sortType2orderBy0: 0, userName: '陈知微' }),
  customer('C', { finished: 1, readCondition: '01', doneIndex: 0 }),
]

const query = (url: string, params: object) =>
  new Promise<ResponseEnvelope>((resolve, reject) =>
    ULMNet.doRequest({ url: `/meterread/mobile/record/${url}`, params }, resolve, reject, () =>
      reject(new Error(`no answer: ${url}`)),
    ),
  )

beforeAll(async () => {
  await startApp({ screens: { Home: { render: () => null } }, config: { UrlConfigDictory: urls } })
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', `reader-${Date.now()}`)
  ulmic.store.commit('ulmic/ULMIC_OFFLINE', true)
  await openStore().putAll(TaskRecordModel, rows)
})

test.each([
  ['unread customers, the usual order', 'NotExecList', { unFinished: 1, sortType: 2, orderBy: 0 }, 'BA'],
  ['unread customers, backwards', 'NotExecList', { unFinished: 1, sortType: 1, orderBy: 1 }, 'A'],
  ['read customers', 'ExecListByReadCondition', { readCondition: '01', finished: 1 }, 'C'],
  [
    'a search among the unread',
    'SearchListNew',
    { planFinished: 0, ...typed, sortType: 2, orderBy: 0, unFinished: 1 },
    'A',
  ],
  [
    'a search in one reading condition',
    'SearchListNew',
    { planFinished: 0, ...typed, finished: 1, readCondition: '01' },
    'C',
  ],
  [
    'a search in all plans',
    'SearchListNew',
    { planFinished: 0, taskId: '', ...typed, sortType: 2, orderBy: 0 },
    'A',
  ],
])('offline the device answers for %s', async (_, url, params, found) => {
  // `params` is spread after `taskId: 3`, so a case can put its own `taskId` in its place.
  const { result } = await query(`multiMeter${url}`, { taskId: 3, ...params, ...page })
  expect(result.map(({ innerUserNo }: any) => innerUserNo).join('')).toBe(found)
})

test('a customer is found by the ids of his meters', async () => {
  const params = { taskId: 3, innerUserNo: 'B', taskRecordIds: '10,9' }
  expect((await query('queryTaskRecordUserDetail', params)).result.userName).toBe('陈知微')
})
