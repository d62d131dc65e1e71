/*
 * Measures the inspection record form at its heaviest, with 30 dangers in each household, against
 * a bare form. The app runs offline on households and server answers that are stored beforehand.
 * The benchmark then works the screen as an inspector does: it taps through the households, opens
 * the list of problems and types a remark. The bare form is mounted as an app of its own in the
 * same document and removed after each use.
 */
import { openStore, ulmic } from '#framework'
import { startApp, until } from '#testing'
import { App, ULMUIPlugin } from '#ui'
import { createApp, reactive } from 'vue'
import { offlinePlace, storeAnswer } from '../../framework/src/net/offline'
import { securityCheckPackage } from '../../ruvo-security-check'
import { RECORD_DICT_TYPES } from '../../ruvo-security-check/src/constants'
import { TaskRecordModel } from '../../ruvo-security-check/src/models'
import recordForm from '../../ruvo-security-check/src/pages/taskRecord/index.vue'
import { timeInTurns, type BenchCase } from '../figure'
import BareForm from '../forms/bareForm.vue'
import { fields } from '../forms/fields'
import { pressTime, settled } from '../typing'

const ITEMS = 30
const HOUSEHOLDS = 16

const options = ['老化开裂', '超过两米', '穿墙'].map((subName, at) => ({ subId: `${at + 1}`, subName }))

/** Each item asks for six more things once it was answered. */
const items = Array.from({ length: ITEMS }, (_, place) => ({
  objectId: `${1000 + place}`,
  objectName: `检查项${place}`,
  editType: 2,
  subList: options,
  photoFlag: true,
  hiddenDangerLevel: '2',
  changedWay: '1,2',
  changeMeasure: '整改前请勿用气',
}))

/**
 * Six groups of five items; group 1, for example, holds items 5 to 9.
 */
const groups = Array.from({ length: ITEMS / 5 }, (_, place) => ({
  objectId: `${10 + place}`,
  objectName: `部位${place}`,
  multiFlag: true,
  childNodeList: items.slice(place * 5, place * 5 + 5),
}))

/**
 * One problem for each item, tied to it by objectId, with the first option as its value. All the
 * households share this list.
 */
const found = items.map(({ objectId }) => ({ objectId, sortNo: 0, objectValue: '1', problemId: objectId }))

const households = Array.from({ length: HOUSEHOLDS }, (_, place) => ({
  taskRecordId: 1 + place,
  planId: 'P1',
  userNo: `U${place}`,
  userName: `张三${place}`,
  addressDesc: `明湖苑3栋${place}`,
  userType: '1',
  gasType: '1',
  scStatus: 1,
  editFlag: true,
  safecheckState: '2',
  time: '1',
  problemList: found,
}))

/**
 * The keys count from '1' in the order of the names, so the order given below decides which key a
 * name gets.
 */
const dictionary = (dictType: number, ...names: string[]) => ({
  dictType,
  list: names.map((value, at) => ({ key: `${at + 1}`, value })),
})

/**
 * What the form asks the server for. The parameters belong to the place where an answer is stored,
 * so they must be the same as in the form's own request; that is why the dictionary types are
 * imported and not copied.
 */
const answers: [path: string, params: object, result: unknown][] = [
  ['templet/getAllObject', {}, { 0: groups }],
  ['templet/getAllDeviceCollection', {}, {}],
  ['getChangeWayList', {}, [1, 2].map((dictId) => ({ dictId, dictName: `整改${dictId}` }))],
  [
    'getDataDictionary',
    { dictTypes: RECORD_DICT_TYPES },
    [dictionary(31, '正常', '有隐患'), dictionary(21, '重大', '较大')],
  ],
]

/**
 * The order matters: the app must run before its store can take the module, and the data must be
 * in place before the app goes offline.
 */
async function start() {
  const { store } = await startApp({
    root: App,
    screens: { SCTaskRecord: recordForm, Home: { render: () => null } },
    start: '/Home',
    config: securityCheckPackage.config,
    use: (app) => app.use(ULMUIPlugin),
  })
  store.registerModule('safechecknew', securityCheckPackage.store!)
  store.dispatch('safechecknew/setTenantFlag', { dataTemporaryFlag: true })
  store.dispatch('tolvar/setTenantFlag', { known: true })
  await openStore().putAll(TaskRecordModel, households)
  for (const [path, copyParams, result] of answers) {
    // The same object names the request and its place, so the two can't drift apart.
    const asked = { url: `/safecheck/mobile/${path}`, copyParams, prefixName: 'safechecknew' }
    await storeAnswer(asked, offlinePlace(asked), { responseCode: '100000', message: '', result })
  }
  store.commit('ulmic/ULMIC_OFFLINE', true)
}

/** The least that so many fields can cost. */
async function drawBare() {
  // Adds its own element at the end of the body and hands back the function that takes it away
  // again. The caller must call that, or the inputs left behind would be found by later searches.
  const place = document.body.appendChild(document.createElement('div'))
  const app = createApp(BareForm, { dataSource: fields, value: reactive({}) })
  app.mount(place)
  await settled()
  return () => {
    app.unmount()
    place.remove()
  }
}

/**
 * Clicks the first match that is displayed; offsetParent is null for an element in a hidden
 * screen. When nothing matches, the click throws and the benchmark ends there.
 */
const tap = (selector: string, text: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)]
    .find((one) => one.textContent.includes(text) && one.offsetParent)!
    .click()

const remarks = () => [
  ...document.querySelectorAll<HTMLInputElement>('.sc-instance [placeholder="请输入备注"]'),
]

/** The inspector goes on to the next household, and writes down what he has found there. */
export default (async () => {
  await start()
  const params = { taskRecordIdList: households.map(({ taskRecordId }) => taskRecordId), currentIndex: 0 }
  ;(ulmic.rootView as any).ulmOpenPage({ name: 'SCTaskRecord', params })
  // The text of household 1 is also the beginning of that of household 10. This does no harm as
  // the households are opened in rising order: the one on screen never contains the text of the
  // next.
  const shows = (place: number) => () => document.body.textContent.includes(`明湖苑3栋${place}`)
  await until(shows(0))

  let removeBare = () => {}
  // One round fewer than there are households, since the first is open already: round 0 leads to
  // household 1 and round 14 to household 15, the last. Removing the bare form is a step of its
  // own, so its time stays out of the yardstick.
  const [open, bare] = await timeInTurns(
    HOUSEHOLDS - 1,
    async (round) => {
      tap('button', '下一户')
      await until(shows(round + 1))
    },
    async () => {
      removeBare = await drawBare()
    },
    async () => removeBare(),
  )

  tap('.van-cell, .tz-cell', '问题登记')
  // Waits for one remark field per danger, so that the key press meets the complete list.
  await until(() => remarks().length === ITEMS)
  // A field from the middle of the list, the sixteenth of 30.
  const typed = await pressTime(remarks()[ITEMS / 2])
  removeBare = await drawBare()
  // The bare form was added at the end of the body, so the last input of the document is one of
  // its fields.
  const typedBare = await pressTime([...document.querySelectorAll('input')].pop()!)
  removeBare()

  const record = `a record with ${ITEMS} dangers of ${fields.length} fields`
  return [
    { what: `opening ${record}`, unit: 'ms', ours: open, yardstick: bare, maxRatio: 3 },
    { what: `one key press in ${record}`, unit: 'ms', ours: typed, yardstick: typedBare, maxRatio: 1.5 },
  ]
}) satisfies BenchCase
