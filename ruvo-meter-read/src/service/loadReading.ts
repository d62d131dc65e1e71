import { asModel, deleteDraft, openStore, toPlain } from '#framework'
import { needUser } from '#shared'
import { findField, flagOn, type TemplateOption } from '#ui'
import { reactive } from 'vue'
import { buildForm, buildWaterForm } from '../forms/readingForm'
import type { FormGiven, Lookups } from '../forms/types'
import { TaskRecordCacheModel } from '../models'
import { offerPayment } from '../record/payment'
import { PHONES, unsentPhones } from '../record/phones'
import { prepareCustomer } from '../record/prepare'
import { prepareWater } from '../record/prepareWater'
import { fieldsOf, isEditable, type Reading } from '../record/reading'
import { metersFault, refuseBackwards } from '../record/readingFaults'
import { hasArrived } from '../record/saved'
import { shownTags } from '../record/tags'
import type { Customer } from '../record/types'
import { updateUsage } from '../record/waterCharge'
import { commonFlags, isOffline, tenantFlags } from '../state'
import { showNature } from './customerData'
import { writeTyped } from './drafts'
import { loadConditions, loadLookups } from './lookups'
import { call } from './server'
import { enteredIn, readingEntries } from './submit/entries'

const NOT_HERE = '该户未下载，离线状态无法查看'

type Row = Record<string, any>

async function loadCustomer(params: object) {
  const texts = isOffline() ? { unanswered: NOT_HERE } : {}
  const { result } = await call<Customer | null>('record/queryTaskRecordUserDetail', params, { texts })
  if (!result?.recordList?.length) throw new Error(isOffline() ? NOT_HERE : '未查询到抄表记录')
  return result
}

const averages = (customer: Customer): TemplateOption[] =>
  [
    ['季度均值', customer.averageValueQuarter],
    ['半年度均值', customer.averageValueHalfYear],
    ['年度均值', customer.averageValueYear],
  ].map(([name, value]) => ({ label: `${name}（${value ?? ''}）`, value: value ?? '' }))

/** What a reader has left on the device wins; dates of the account and numbers that he hasn't typed are the server's. */
function merge(origin: Customer, last?: Reading['draft']): Customer {
  const item = toPlain({ ...(last ?? origin) }) as Customer
  item.costProduceDate = origin.costProduceDate
  item.recordList.forEach((meter, at) => {
    Object.assign(meter, { costProduceDate: origin.costProduceDate, spanMutiCyc: 0 })
    // Without a network there was no average to compare a usage with.
    if (!meter.averageDosage?.length) meter.averageDosage = origin.recordList[at]?.averageDosage
  })
  const [first] = item.recordList
  first.proName = origin.proName
  const isCorrected = (item.isUpdateInfo && !item.typedPhones) || item.needUpdateUserMeter
  const typed = unsentPhones(item)
  for (const name of isCorrected ? [] : PHONES) {
    if (typed.includes(name)) continue
    first[name] = origin.recordList[0][name]
    // That is no entry of the reader's, and must not give his reading a later time.
    if (last) last.recordList[0][name] = first[name]
  }
  return item
}

/** What a reader has left on the device. Readings that have arrived as they stand there are deleted. */
async function findDraft(customer: Customer, lists: Partial<FormGiven>) {
  const row = await openStore()
    .get<Customer>(asModel(TaskRecordCacheModel, customer))
    .catch(() => undefined)
  if (!row) return undefined
  const sent = row.attempt?.sent
  const flags = { tenantFlag: tenantFlags(), commonTenantFlag: commonFlags() }
  const isSent =
    !!sent &&
    hasArrived(JSON.parse(sent), customer) &&
    sent === JSON.stringify(enteredIn(readingEntries({ ...lists, ...flags, taskRecord: row })))
  if (!isSent) return asModel(TaskRecordCacheModel, row)
  await deleteDraft(TaskRecordCacheModel, row).catch(console.error)
  return undefined
}

interface Asked {
  /** How the form was opened. */
  sourceType?: number
  isWater?: boolean
  /** What was typed last, if the app has ended before the device had it. */
  typed?: Customer
}

/**
 * Brings a customer to the form: his record with what a reader has typed so far, the fields for it and the lists
 * that they choose from. `params` names him to the server.
 */
export async function loadReading(params: object, asked: Asked): Promise<Reading> {
  const { sourceType, isWater, typed } = asked
  await needUser()
  const isKept = !typed || (await writeTyped(typed))
  const [customer, readConditionList, lookups] = await Promise.all([
    loadCustomer(params),
    loadConditions(),
    loadLookups(),
  ])
  const origin = isWater ? prepareWater(customer) : prepareCustomer(customer, tenantFlags())
  const draft = isKept ? await findDraft(origin, { ...lookups, readConditionList }) : typed
  const reading = makeReading(origin, { ...lookups, readConditionList, sourceType, isWater }, draft)
  reading.isUnsaved = !isKept
  if (flagOn(tenantFlags(), 'userTagsFlag')) reading.tags = shownTags(reading, isOffline())
  showNature(reading)
  if (!isWater) refuseBackwards(reading)
  const list = findField(fieldsOf(reading), 'meterRecordList')
  if (list) list.checkFuncList = [() => metersFault(reading)]
  offerPayment(reading)
  return reading
}

type Given = Lookups & Pick<FormGiven, 'readConditionList'> & Partial<FormGiven> & Asked

let loads = 0

/** A prepared customer in a form of his own. */
export function makeReading(origin: Customer, given: Given, draft?: Reading['draft']): Reading {
  const flags = tenantFlags()
  const offline = isOffline()
  const { readConditionList: all } = given
  const readConditionList = isEditable({ item: origin }) ? all.filter(({ delStatus }) => !delStatus) : all
  const photoOtherData: Row = flagOn(flags, 'photoAddMarkstaFlag')
    ? { userNo: origin.recordList[0].userNo, photoTime: '__now__' }
    : {}
  const form = (given.isWater ? buildWaterForm : buildForm)(origin, {
    ...given,
    readConditionList,
    tenantFlag: flags,
    commonTenantFlag: commonFlags(),
    photoOtherData,
    offline,
    averageList:
      !offline && !given.isSupplement && flagOn(flags, 'mrdExceptionAlertFlag') ? averages(origin) : [],
  })
  // With several meters the server's figures stand until one of them is read.
  const isPriced = given.isWater && origin.recordList.length === 1 && isEditable({ item: origin })
  if (isPriced) updateUsage(origin, flags)
  const item = merge(origin, draft)
  return reactive<Reading>({
    ...given,
    ...form,
    load: ++loads,
    readConditionList,
    photoOtherData,
    item,
    origin,
    draft,
    checkFlag: Number(!!draft),
    clock: { seconds: Number(item.costTime) || 0 },
    isTiming: false,
    isFigureTyped: false,
    isKeyboardOpen: false,
    questions: Promise.resolve(),
    isFeeKnown: false,
    arePricesKnown: false,
    arrears: '',
    tags: { ticked: [], texts: [] },
    tagOptions: [],
    trials: item.recordList.map(({ usedQuantity }) => ({ isOffered: Number(usedQuantity) > 0, fee: '' })),
    totalFee: '',
    inspectId: '',
    locating: 0,
    calledOff: [],
  })
}
