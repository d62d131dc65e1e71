import type { CancelHandle, Drafted } from '#framework'
import {
  findField,
  flagOn,
  flattenUnits,
  type TemplateField,
  type TemplateOption,
  type TemplateRow,
} from '#ui'
import { hidden, type ConditionOption, type FormSection, type Lookups } from '../forms/types'
import { tenantFlags } from '../state'
import { Access, isCanDoTask } from './access'
import type { Tags } from './tags'
import type { Customer } from './types'
import { hasStandard } from './usageChecks'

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
export interface Reading extends Lookups, Drafted {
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
  /** All tags that there are, once they have come. */
  tagOptions: TemplateOption[]
  trials: Trial[]
  /** What the usages of several meters cost together, once that was asked. */
  totalFee: string
  /** The supervision that waits at this customer's. */
  inspectId: string
  locating: number
  calledOff: CancelHandle[]
}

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

/** What is still on its way to the form for this customer is not wanted any more. */
export function callOff({ calledOff }: Reading) {
  for (const cancel of calledOff.splice(0)) cancel()
}

/** What a meter is called that has been read. */
export const doneText = () => (tenantFlags().outNoAuditFlag ? '已抄表' : '已审核')
