/*
 * Times how long a reading form takes to show the next customer while offline, with 2,000
 * customers stored on the device. The store is filled first; then the form is opened in turn near
 * the start and near the end of the plan, and the steps from one customer to the next are timed.
 * The early places give the yardstick for the late ones, so the limit is a ratio between two runs
 * on one machine.
 */
import { openStore, ulmic } from '#framework'
import { startApp, until } from '#testing'
import { App, ULMUIPlugin } from '#ui'
import { offlinePlace, storeAnswer } from '../../framework/src/net/offline'
import { meterReadPackage } from '../../ruvo-meter-read'
import { TaskRecordModel } from '../../ruvo-meter-read/src/models'
import readingForm from '../../ruvo-meter-read/src/pages/taskRecord/index.vue'
import { listEntry } from '../../ruvo-meter-read/src/record/key'
import { timeInTurns, type BenchCase } from '../figure'

const CUSTOMERS = 2000
const STEPS = 9

const meter = (place: number) => ({
  taskRecordId: place,
  meterId: `M${place}`,
  meterNo: `M${place}`,
  userNo: `U${place}`,
  editFlag: true,
  recordState: 0,
  meterreadPeriod: '209901',
  lastMeterNum: place,
  extend: '{"balance":12.5,"userPriceDesc":"一阶"}',
  time: '1',
})

const customers: any[] = Array.from({ length: CUSTOMERS }, (_, place) => ({
  taskId: 'T1',
  innerUserNo: `U${place}`,
  userNo: `U${place}`,
  userName: `张三${place}`,
  addressDesc: `明湖苑3栋${place}`,
  taskRecordId: place,
  unFinished: 1,
  sortType1orderBy0: place,
  recordList: [meter(place)],
}))

const conditions = [{ id: '01', name: '正常', dictFlag: '' }]

async function start() {
  const { store } = await startApp({
    root: App,
    screens: { MRTaskRecord: readingForm, Home: { render: () => null } },
    start: '/Home',
    config: meterReadPackage.config,
    use: (app) => app.use(ULMUIPlugin),
  })
  store.registerModule('meterreadnew', meterReadPackage.store!)
  store.dispatch('meterreadnew/setTenantFlag', { dataTemporaryFlag: true, showMeterDetailFlag: true })
  store.dispatch('tolvar/setTenantFlag', { known: true })
  await openStore().putAll(TaskRecordModel, customers)
  const options = { url: '/meterread/mobile/record/getReadConditionList', copyParams: {} }
  await storeAnswer(options, offlinePlace(options), {
    responseCode: '100000',
    message: '',
    result: conditions,
  })
  // Goes last, when the customers and the answer with the conditions are already stored.
  store.commit('ulmic/ULMIC_OFFLINE', true)
}

/**
 * A longer number matches too, as 19 does in 199, but the steps only go from neighbour to
 * neighbour, so the customer still shown never passes for the next.
 */
const shows = (place: number) => () => document.body.textContent.includes(`[详情]张三${place}`)

/** Milliseconds from a tap to the next customer, from one place in the plan on. */
async function stepsFrom(first: number) {
  const params = { taskRecordIdList: customers.map(listEntry), currentIndex: first, type: 'unFinished' }
  ;(ulmic.rootView as any).ulmOpenPage({ name: 'MRTaskRecord', params })
  await until(shows(first))
  const next = () =>
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '下一户')!
  const [time] = await timeInTurns(STEPS, async (round) => {
    next().click()
    await until(shows(first + round + 1))
  })
  ;(ulmic.rootView as any).ulmBackPage()
  // The old form must be gone, or the next call could find its text and its button.
  await until(() => !document.body.textContent.includes('[详情]'))
  return time
}

/** Who reads 2,000 customers in a cellar waits for the last one no longer than for the first. */
export default (async () => {
  await start()
  const times: number[][] = []
  for (let turn = 0; turn < 3; turn++) {
    // Turn 0 steps from 10 to 19 and from 1989 to 1998, turn 2 from 28 to 37 and from 1971 to
    // 1980. No step is timed twice, and the last customer, 1999, is never reached.
    times.push([await stepsFrom(10 + turn * STEPS), await stepsFrom(CUSTOMERS - (turn + 1) * STEPS - 2)])
  }
  // Other work of the machine makes single rounds longer, never shorter.
  const [yardstick, ours] = [0, 1].map((at) => Math.min(...times.map((round) => round[at])))
  return [
    {
      what: 'the next of 2,000 customers without a network, at the end of the plan',
      unit: 'ms',
      ours,
      yardstick,
      maxRatio: 1.1,
    },
  ]
}) satisfies BenchCase
