import { ulmic, writeDraft, type CancelHandle, type Drafted } from '#framework'
import { findField, flagOn, flattenUnits, formFault, type TemplateField, type TemplateRow } from '#ui'
import { hidden, type ConditionOption, type FormSection } from '../../forms/types'
import { TaskRecordCacheModel } from '../../models'
import { Access, isCanDoTask, modeOf } from '../../record/access'
import { isBackwards } from '../../record/meterStatus'
import type { Customer, MeterRecord } from '../../record/types'
import { hasStandard } from '../../record/usageChecks'
import type { LoadedLookups } from '../../service/lookups'
import type { Tags } from './tags'

export const PREFIX = 'meterreadnew'

/** The words of the mark on a photo. */
export const MARK = { who: '抄表人', when: '抄表时间' }

/** What a usage would cost: nothing asked yet, or the answer. */
export interface Trial {
  isOffered: boolean
  fee: string
}

/**
 * A customer as one load has brought him to the form. Each load makes a new one: what is answered late fills the one
 * that it was asked for, and nobody sees it any more.
 */
export interface Reading extends LoadedLookups, Drafted {
  /** Each load has its own: the fields of another start afresh. */
  load: number
  /** Water has a form of its own. */
  isWater?: boolean
  readConditionList: ConditionOption[]
  /** As shown and typed into. */
  item: Customer
  /** As the server gave it, in the form's shape. */
  origin: Customer
  sections: FormSection[]
  /** The fields of each meter, where there are several. */
  meterFields: TemplateRow[][]
  /** 1: the fields say what they lack. */
  checkFlag: number
  /** The time worked for the record, and whether it runs. */
  clock: { seconds: number }
  isTiming: boolean
  /** A figure is being typed, or anything at all with the keyboard on the screen. */
  isFigureTyped: boolean
  isKeyboardOpen: boolean
  /** Asked about what was just typed; answers whether the reader was warned. */
  questions: Promise<unknown>
  photoOtherData: Record<string, any>
  /** Read outside all plans: nothing can be asked about it. */
  isSupplement?: boolean
  isFeeKnown: boolean
  arePricesKnown: boolean
  arrears: string
  tags: Tags
  trials: Trial[]
  /** What the usages of several meters cost together, once that was asked. */
  totalFee: string
  /** The supervision that waits at this customer's. */
  inspectId: string
  locating: number
  calledOff: CancelHandle[]
}

export const tenantFlags = (): Record<string, any> => ulmic.store.state[PREFIX]?.tenantFlag ?? {}
export const commonFlags = (): Record<string, any> => ulmic.store.state.tolvar?.tenantFlag ?? {}
export const isOffline = (): boolean => ulmic.store.state.ulmic.offline

export const isEditable = ({ item }: Pick<Reading, 'item'>) => isCanDoTask(item) === Access.edit

/** Models for water that are read like a card. */
const WATCHED_MODEL = '12'

/** While a figure is typed that may raise a question, what is tapped elsewhere waits for it. */
export function isInputAwaited(reading: Reading) {
  const flags = tenantFlags()
  const isAsked =
    flagOn(flags, 'checkGasQuantityAbnormalOfflineFlag') ||
    hasStandard(flags) ||
    reading.item.recordList.some(({ meterModelId }) => String(meterModelId) === WATCHED_MODEL)
  return reading.isFigureTyped && isEditable(reading) && isAsked
}

/** All fields of the form itself. */
export const fieldsOf = ({ sections }: Reading) =>
  sections.flatMap(({ templetDetailList }) => templetDetailList)

/** The fields of the customer's own card. */
export const customerField = ({ sections }: Reading, enName: string) =>
  flattenUnits(sections[0]?.templetDetailList).find((field) => field.enName === enName)

/** The fields of one meter: in the form itself, or in the popup for several. */
export const fieldsOfMeter = ({ meterFields, sections }: Reading, index: number): TemplateRow[] =>
  meterFields[index] ?? sections[1]?.templetDetailList ?? []

export const meterField = (reading: Reading, index: number, enName: string) =>
  findField(fieldsOfMeter(reading, index), enName)

export function show(field: TemplateField | undefined, isShown: boolean) {
  if (field) Object.assign(field, hidden(!isShown))
}

/** Has the readings objected to that would make a usage below nothing. */
export function refuseBackwards(reading: Reading) {
  reading.item.recordList.forEach((meter, index) => {
    const field = meterField(reading, index, 'thisMeterNum')
    if (field) field.checkFuncList = [() => (isBackwards(meter) ? '本次抄表不能小于上次抄表' : '')]
  })
}

/** A meter's number stands in all fields where it can be corrected. */
function followNumber(meter: MeterRecord) {
  const { meterNo, meterSysData } = meter
  if ('meterNoTemp' in meter) meter.meterNoTemp = meterNo
  if (meterSysData) meterSysData.meterNo = meterNo
}

/** What the server has taken on its own counts as its record, and is no unsaved work of the reader. */
export async function takeOver(reading: Reading, index: number, values: Partial<MeterRecord>) {
  const { item, origin, draft } = reading
  for (const record of [item, origin, draft as Customer | undefined]) {
    const meter = record?.recordList[index]
    if (!meter) continue
    Object.assign(meter, values)
    if ('meterNo' in values) followNumber(meter)
  }
  if (draft && !reading.isSent) await writeDraft(TaskRecordCacheModel, draft).catch(console.error)
}

/** A number that nobody has sent by itself goes out with the readings; water and supplements have ways of their own. */
export const isPhoneTyped = ({ item, origin, isSupplement }: Reading) =>
  !isSupplement &&
  !item.needUpdateUserMeter &&
  ['mobile', 'contactPhone'].some((name) => {
    const typed = item.recordList[0][name]
    return !!typed && typed !== origin.recordList[0][name]
  })

/** What is still on its way to the form for this customer is not wanted any more. */
export function callOff({ calledOff }: Reading) {
  for (const cancel of calledOff.splice(0)) cancel()
}

/** What the form objects to first, whatever of it has been drawn. */
export function readingFault({ sections, item }: Reading) {
  const [meter] = item.recordList
  const groups = sections.map(({ templetDetailList }) => templetDetailList)
  return formFault(groups, meter, modeOf(meter))
}

/** What a meter is called that has been read. */
export const doneText = () => (tenantFlags().outNoAuditFlag ? '已抄表' : '已审核')

/** Whether one of a meter's fields objects to what it holds; its reading is looked at apart. */
export const isMeterRefused = (reading: Reading, index: number) =>
  fieldsOfMeter(reading, index).some((field) => {
    if (Array.isArray(field) || field.enName === 'thisMeterNum') return false
    const value = reading.item.recordList[index][field.enName]
    return field.checkFuncList?.some((check) => check?.(field.name, value))
  })
