import {
  DownloadFailure,
  downloadPages,
  isNotKept,
  REQUEST_DROPPED,
  type FailureTexts,
  type RequestFailure,
} from '#framework'
import type { ConditionCount, Plan } from '../record/types'
import { PREFIX } from '../state'
import { call } from './server'

const ROWS = 50

/** The orders that the lists offer: sort type and direction. */
const ORDERS = [
  [1, 0],
  [2, 0],
  [6, 0],
  [1, 1],
]

const download = (path: string, params?: object, texts?: FailureTexts) =>
  call(path, params, { force: true, mustKeep: true, texts })

const pages = (url: string, params: object, onPage: () => void) =>
  downloadPages({
    url: `/meterread/mobile/record/${url}`,
    prefixName: PREFIX,
    params: { ...params },
    size: ROWS,
    onPage,
  })

/** Says which part of which plan has failed, and whether the server was there. */
const named = (plan: Plan, describe: (failure: RequestFailure) => string) => (failure: RequestFailure) => {
  throw failure === REQUEST_DROPPED || isNotKept(failure)
    ? failure
    : new Error(`${plan.planName} - ${plan.planId} : ${describe(failure)}`)
}

const place = ({ response }: RequestFailure) => (response ? '（网络）' : '（无网）')

function open(plan: Plan, [sortType, orderBy]: number[], onPage: () => void) {
  const params = { taskId: plan.taskId, sortType, orderBy, unFinished: 1 }
  const describe = (failure: RequestFailure) => {
    const isCount = failure instanceof DownloadFailure && failure.step === 'count'
    return `未执行下载失败${isCount ? `（获取总数）${place(failure)}` : '（下载队列）（总）'}`
  }
  return pages('multiMeterNotExecList', params, onPage).catch(named(plan, describe))
}

async function done(plan: Plan, onPage: () => void) {
  const { taskId } = plan
  const { result } = await download('record/execList', { taskId }).catch(
    named(plan, (failure) => `已执行分类下载失败${place(failure)}`),
  )
  for (const { readCondition } of (result ?? []) as ConditionCount[]) {
    const params = { taskId, readCondition, finished: 1 }
    await pages('multiMeterExecListByReadCondition', params, onPage).catch(
      named(plan, () => '已执行分类下载失败（网络）（总）'),
    )
  }
}

/** What the forms choose from; without one of these they work all the same. */
const LISTS: [url: string, params?: object][] = [
  ['record/getBankList'],
  ['getDictList', { type: 8 }],
  ['getDictList', { type: 9 }],
  ['record/getReadWayList'],
  ['record/getMeterStateList'],
  ['getUserTagList'],
  ['workOrder/handlerGroupList'],
  ['workOrder/workOrderTypeList'],
]

/** Takes everything to the device that a reader needs for a plan without a network. `arrived` follows each page. */
export async function downloadPlan(plan: Plan, arrived: () => void) {
  const conditions = { failed: '抄表情况初始化失败，', unanswered: '抄表情况初始化失败' }
  await Promise.all([
    ...ORDERS.map((order) => open(plan, order, arrived)),
    done(plan, arrived),
    download('record/getReadConditionList', {}, conditions),
    ...LISTS.map(([url, params]) => download(url, params).catch(() => undefined)),
  ])
}
