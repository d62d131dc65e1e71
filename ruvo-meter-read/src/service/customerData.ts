/*
 * Fills a reading with what the server tells about the customer while the form is already open.
 * loadAside starts its loaders side by side; their requests go through askAside, which keeps a
 * cancel handle in reading.calledOff and turns a failure into undefined, so each loader decides
 * for itself what a missing answer means. Answers land on the meters in reading.item.recordList,
 * and several also decide which fields are shown. showNature works without a request, from the
 * record alone.
 */
import {
  askServer,
  formatTime,
  tellFailure,
  ULMBase,
  type RequestFailure,
  type RequestOptions,
} from '#framework'
import { productCode } from '#shared'
import { flagOn } from '#ui'
import { attributesOf, parseExtras } from '../record/extras'
import { isCardMeter } from '../record/meterStatus'
import { customerField, meterField, show, type Reading } from '../record/reading'
import { tenantFlags } from '../state'
import { call } from './server'

type Row = Record<string, any>

/**
 * Something about the customer that the form does not wait for. It is called off when the customer is left; only
 * the server's own refusals are told.
 */
export async function askAside<T = Row>(
  reading: Reading,
  ask: (more: RequestOptions) => Promise<{ result: any }>,
): Promise<T | undefined> {
  try {
    const { result } = await ask({ cancel: (handle) => void (handle && reading.calledOff.push(handle)) })
    // A null result becomes undefined as well, so callers have one value to test for; 0, false and
    // an empty text pass through.
    return result ?? undefined
  } catch (failure) {
    if ((failure as RequestFailure).response) tellFailure(failure)
    return undefined
  }
}

const query = <T = Row>(reading: Reading, path: string, params: object) =>
  askAside<T>(reading, (more) => call(path, params, more))

interface PriceRecord {
  ladderPrice?: string | number
  ladderRange?: string | number
  ladderUseTotal?: string | number
}

/**
 * Zero counts as unknown, both as 0 and as "0"; a text such as "0.00" counts as known.
 */
const known = (value: unknown) => !ULMBase.isEmpty(value) && String(value) !== '0'

/** The steps of a price, such as "单价：3.16元/立方米，阶梯量：300方". */
const priceText = (steps: PriceRecord[]) =>
  steps
    .map(({ ladderPrice, ladderRange, ladderUseTotal }) => {
      const price = known(ladderPrice) ? `${ladderPrice}元/立方米` : ''
      const range = known(ladderRange) ? `，阶梯量：${ladderRange}方` : ''
      const used = known(ladderUseTotal) ? `，阶梯累计量：${ladderUseTotal}方` : ''
      // A price of 3.16 with range 0 and a used total of 20 gives "单价：3.16元/立方米，阶梯累计量：20方":
      // unknown parts drop out together with their labels.
      return `单价：${price}${range}${used}`
    })
    .join('；')

export async function loadPrices(reading: Reading) {
  if (!flagOn(tenantFlags(), 'showStepPriceFlag')) return
  const { userNo, recordList } = reading.item
  const prices = await query<{ meterNo: string; priceRecordList?: PriceRecord[] }[]>(
    reading,
    'record/meterPriceQuery',
    { userNo },
  )
  // Prices are matched by meter number, and of two entries with the same number the later one
  // stands. An answer that is no list leaves the map empty.
  const texts = new Map(
    (Array.isArray(prices) ? prices : []).map((one) => [one.meterNo, priceText(one.priceRecordList ?? [])]),
  )
  for (const meter of recordList) {
    const text = texts.get(meter.meterNo)
    // The text is missing for a meter without an entry and empty for one without steps; neither
    // touches stepPrice or marks the prices as known.
    if (!text) continue
    meter.stepPrice = text
    reading.arePricesKnown = true
  }
}

/** "气费：12.5" on a line of its own becomes a name with its amount. */
const arrearsLines = (text = '') =>
  text
    .split(/\r?\n/)
    .filter(Boolean)
    .map((line) => {
      // A line without the full-width colon becomes a name with an empty price; anything after a
      // second colon is dropped.
      const [name, price = ''] = line.split('：')
      return { name, price }
    })

function takeAccount(reading: Reading, index: number, account: Row) {
  const meter = reading.item.recordList[index]
  const { accountBalance, lastMonthUsedQuantity, userTypeDes, feeRecordStr } = account
  const ext: Row = ULMBase.isObject(account.ext) ? account.ext : {}
  const paid = known(ext.lastPayAmount) ? `，金额：${ext.lastPayAmount}` : ''
  Object.assign(meter, {
    accountBalance,
    accountBalanceTime: ULMBase.isEmpty(accountBalance) ? '' : formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss'),
    lastMonthUsedQuantity,
    userTypeDes: userTypeDes || '用户名',
    lastPaymentDate: 'lastPaymentDate' in ext ? `${ext.lastPaymentDate ?? ''}${paid}` : '',
    withholdRelation: ext.withholdRelation,
  })
  // All his meters have one account, and not each of these questions is answered.
  reading.item.recordList[0].userArrearageInfoList = arrearsLines(feeRecordStr)
  // Having the key is what counts, not its value: a null date still shows the field.
  show(customerField(reading, 'lastPaymentDate'), 'lastPaymentDate' in ext)
  show(customerField(reading, 'withholdRelation'), 'withholdRelation' in ext)
  const { feeRecordCount, feesTotal, feeLateAmount } = account
  // Two records with a total of 35.6 and no late fee give "笔数2，总额35.6，违约金0".
  reading.arrears = `笔数${feeRecordCount || 0}，总额${feesTotal || 0}，违约金${feeLateAmount || 0}`
  reading.isFeeKnown = true

  const arrears = customerField(reading, 'userArrearageInfo')
  if (arrears) arrears.name = `欠费信息（${reading.arrears}）`
  const name = customerField(reading, 'userName')
  const flags = tenantFlags()
  const isTyped = flagOn(flags, 'userTypeLabel') || flagOn(flags, 'checkMeterConditionFlag')
  // The answers arrive in any order, so only the first meter may name this field; otherwise the
  // last answer would decide.
  if (index === 0 && name && isTyped) name.name = meter.userTypeDes
}

/** What the customer owes. Meters of several customers have no common account. */
export async function loadArrears(reading: Reading) {
  const { isMultiUserNo, recordList } = reading.item
  if (isMultiUserNo) return
  // Until an account arrives the fees count as unknown, also when they are asked for again.
  reading.isFeeKnown = false
  await Promise.all(
    recordList.map(async ({ userNo }, index) => {
      const account = await query(reading, 'user/feeQuery', { userNo })
      if (account) takeAccount(reading, index, account)
    }),
  )
}

/**
 * takeAccount builds exactly this text when all three figures are missing or 0, so the wording in
 * both places has to change together.
 */
const NO_DEBT = '笔数0，总额0，违约金0'
export const arrearageCol = (arrears: string) => (arrears && !arrears.includes(NO_DEBT) ? 'red' : '')

const SETTLED = ['lastSettleDate', 'meterBalanceAmt', 'lastMeterBalanceAmt']

export const meterAttributes = () =>
  attributesOf(tenantFlags(), 'controlShowAttrOnAppMeterModuleFlag').map(({ enName }) => enName)

/** Writes the known ones of some attributes onto a meter. */
export function setMeterInfo(reading: Reading, index: number, answer: Row, names: string[]) {
  // Empty attributes are left out, so an answer without a value does not wipe what the meter
  // already has.
  const found = names.filter((name) => !ULMBase.isEmpty(answer[name]))
  Object.assign(reading.item.recordList[index], ULMBase.pick(answer, ...found))
}

async function loadMeters(reading: Reading) {
  const attributes = meterAttributes()
  await Promise.all(
    reading.item.recordList.map(async (meter, index) => {
      const countsMoney = isCardMeter(meter) && String(meter.valveControlMode) === '1'
      // A request is made only for a card meter in valve mode 1, or when the tenant has attributes
      // to show.
      if (!countsMoney && !attributes.length) return
      const answer = await query(reading, 'record/queryMeterInfoById', { meterId: meter.meterId })
      if (!answer) return
      setMeterInfo(reading, index, answer, [...SETTLED, ...attributes])
      for (const name of SETTLED) {
        // Settlement fields follow the answer, not the meter; without an answer they stay as they
        // were.
        show(meterField(reading, index, name), !ULMBase.isEmpty(answer[name]))
      }
    }),
  )
}

const CODES: Record<string, Record<string, string>> = {
  addrType: {
    ...{ 1: '总表户', 2: '虚拟总表户', 3: '独立户' },
    ...{ 4: '计费分表', 5: '不抄表分表', 6: '非计费分表' },
  },
  gasSourceType: { 1: '人工煤气', 2: '天然气', 3: '管道液化气' },
}

/**
 * Turns codes into words: addrType 4 becomes "计费分表", while an unlisted code or attribute passes
 * unchanged. For netHallBindFlag everything but 1, a missing value included, reads "否".
 */
function attributeText(name: string, value: any) {
  if (name === 'netHallBindFlag') return String(value) === '1' ? '是' : '否'
  return CODES[name]?.[value] ?? value
}

async function loadAddress(reading: Reading) {
  const { userNo, recordList } = reading.item
  const attributes = attributesOf(tenantFlags(), 'controlShowAttrOnAppUserModuleFlag')
  if (!userNo || !attributes.length) return
  const answer = await query(reading, 'queryUserAddrInfo', { userNo })
  if (!answer) return
  // Unlike setMeterInfo this writes empty values too, and to the first meter only.
  for (const { enName } of attributes) recordList[0][enName] = attributeText(enName, answer[enName])
}

const joined = (separator: string, ...texts: unknown[]) => texts.filter(Boolean).join(separator)

async function loadInspections(reading: Reading) {
  const flags = tenantFlags()
  const { userNo, taskRecordId, recordList } = reading.item
  const [first] = recordList
  const lookUp = (url: string, params: object = { userNo }) =>
    askAside(reading, (more) =>
      askServer({ url: `/safecheck/mobile/${url}`, prefixName: 'safechecknew', params, ...more }),
    )

  const last = async () => {
    const found = await lookUp('user/getUserInsuranceAndSafecheckCount')
    // Without an answer both texts become empty, whereas verdict leaves its field alone.
    first.lastSafecheckInfo = found?.lastSafecheckInfo ?? ''
    first.finalSafecheckInfo = joined('；', found?.lastSafeCheckState, found?.lastSafeCheckTime)
  }
  const supervision = async () => {
    const found = (await lookUp('user/getUserInspectSafecheckInfo')) ?? {}
    if (found.showInspect) reading.inspectId = found.taskRecordId
    const { lastSafeCheckStateInspect: state, lastSafeCheckTimeInspect: time } = found
    // The inspection's text needs both state and time; if one is missing, the plain safety check
    // state takes its place.
    first.lastSafeCheckInspectInfo = state && time ? `${state} - ${time}` : (found.lastSafeCheckState ?? '')
    const { lastInspectResult: result, lastInspectTime } = found
    first.lastSafeCheckInspectResult = result ? joined(' - ', result, lastInspectTime) : ''
  }
  const verdict = async () => {
    const params = { userNo, productCode: productCode.meterRead, relateId: taskRecordId, relateIdType: 2 }
    const found = await lookUp('record/otherSystemUserSafe/verify', params)
    if (found) first.isCanSafecheckInfo = found.state === true ? '可安检' : '不可安检'
  }
  // A flag that is off puts its own falsy value into the list, which Promise.all takes as done, so
  // no request goes out.
  await Promise.all([
    flagOn(flags, 'showLastSafecheckFlag') && last(),
    flagOn(flags, 'appProblemProcessInspectFlag') && supervision(),
    flagOn(flags, 'canSafecheckVerifyFlag') && verdict(),
  ])
}

/** What the record itself tells about use, policy and price. */
export function showNature(reading: Reading) {
  const { item } = reading
  const [first] = item.recordList
  const { consumpattrValue, priceName } = parseExtras(first)
  // With a price name "居民" and no attribute this reads "暂无 (价格：居民)". With neither it is "暂无", and
  // the next line hides the field.
  first.consumpattrAndPrice = `${consumpattrValue || '暂无'}${priceName ? ` (价格：${priceName})` : ''}`
  show(customerField(reading, 'consumpattrAndPrice'), !!(consumpattrValue || priceName))
  first.insuranceState = item.insuranceState ?? ''
  show(customerField(reading, 'insuranceState'), !!first.insuranceState)
  show(customerField(reading, 'proName'), !!first.proName)
}

/** Everything about the customer that comes while the reader is already at work. */
export function loadAside(reading: Reading) {
  // Each loader has its own catch, so one that fails does not stop the others, and the caller does
  // not wait.
  for (const load of [loadPrices, loadArrears, loadMeters, loadAddress, loadInspections]) {
    load(reading).catch(console.error)
  }
}
