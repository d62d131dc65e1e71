import { formatTime } from '#framework'
import { Utils, type TemplateValue } from '#ui'
import { fieldsOf, issueKey, mayBeIssue, type FieldContext, type IssueWords } from './itemFields'
import { formValues, textOf } from './answers'
import { issuesOf } from './content'
import { InputType } from './inputTypes'
import type { Position, Device, TemplateItem } from './types'

/** Items with their answers. Each part has a value map of its own, so that repeated parts can't meet in one. */
export interface FormPart {
  items: TemplateItem[]
  value: TemplateValue
  /** Items that have got the phone's own time. */
  stamped: string[]
}

/** A whole form; one group of it may be repeated any number of times. */
export interface RecordForm extends FormPart {
  subForms: FormPart[]
  /** So many items stand before the repeated group. */
  before: number
  /** The place of the repeated part that the user is at; empty when all are folded. */
  open: number | string
}

/** What new answers begin with. */
export interface FormStart extends FieldContext {
  /** Nothing has been answered yet: what stands there comes from the template. */
  isFresh: boolean
  userName: string
  /** The device of a record that doesn't exist yet. */
  device?: Partial<Device>
  /** Templates whose times are those of the inspection, and can't be chosen. */
  stampsTimes?: boolean
}

const now = () => formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')

/** Attributes of a device that items know by another name. */
const ATTRIBUTES: Record<string, string> = {
  name: 'deviceName',
  code: 'deviceCode',
  level: 'pipelineTypeDesc',
  material: 'materialDesc',
  installDate: 'manufactureTimeFmt',
  installPos: 'address',
  model: 'deviceModel',
}

const ofDevice = ({ nameEn, group }: TemplateItem, device: Partial<Device> = {}) =>
  device[ATTRIBUTES[nameEn] ?? (group === 'base' ? nameEn : '')] as string | undefined

const is = (item: TemplateItem, type: number) => Number(item.inputType) === type

function isStamped({ canEdit, group, nameEn, ...item }: TemplateItem, { stampsTimes }: FormStart) {
  if (Number(item.inputType) !== InputType.time || item.value) return false
  return canEdit === true ? !!stampsTimes : group === 'content' && nameEn !== 'lastTime'
}

/** The text that an item begins with. */
function startOf(item: TemplateItem, start: FormStart) {
  const stored = String(item.value ?? '')
  // An unanswered choice holds all its words.
  const isUnanswered = stored === item.extraValue || (start.isFresh && is(item, InputType.several))
  const text = ofDevice(item, start.device) || (isUnanswered ? '' : stored)
  return item.nameEn === 'operator' ? text || start.userName || '暂无' : text
}

export function makePart(items: TemplateItem[], start: FormStart): FormPart {
  const value: TemplateValue = {}
  const stamped = items.filter((item) => isStamped(item, start)).map(({ nameEn }) => nameEn)
  for (const item of items)
    Object.assign(value, formValues(item, stamped.includes(item.nameEn) ? now() : startOf(item, start)))
  const shown = items.map((item) => (stamped.includes(item.nameEn) ? { ...item, canEdit: false } : item))
  Utils.resetTemplatesData(shown.flatMap((item) => fieldsOf(item, start)).flat(), value)
  return { items: shown, value, stamped }
}

export function makeForm(items: TemplateItem[], start: FormStart): RecordForm {
  const numbers = [...new Set(items.map(({ subGroup }) => Number(subGroup) || 0))].filter(Boolean)
  const own = items.filter(({ subGroup }) => !Number(subGroup))
  const first = items.findIndex(({ subGroup }) => Number(subGroup))
  return {
    ...makePart(own, start),
    before: first < 0 ? own.length : first,
    open: 0,
    subForms: numbers
      .sort((a, b) => a - b)
      .map((number) =>
        makePart(
          items.filter(({ subGroup }) => Number(subGroup) === number),
          start,
        ),
      ),
  }
}

/** Facts about the device stay; answers, places and times are those of one form only. */
const blank = (items: TemplateItem[], subGroup?: number): TemplateItem[] =>
  items.map((item) => {
    const isFact =
      item.canEdit !== true &&
      ![InputType.time, InputType.address, InputType.coordinates].includes(Number(item.inputType) as 6)
    return { ...item, value: isFact ? item.value : '', ...(subGroup && { subGroup }) }
  })

export const anotherPart = ({ subForms }: RecordForm, start: FormStart) =>
  makePart(blank(subForms[0].items, subForms.length + 1), start)

export const anotherForm = ({ items, subForms, before }: RecordForm, start: FormStart) =>
  makeForm(
    [
      ...blank(items.slice(0, before)),
      ...(subForms[0] ? blank(subForms[0].items, 1) : []),
      ...blank(items.slice(before)),
    ],
    start,
  )

export const partsOf = (forms: RecordForm[]): FormPart[] => forms.flatMap((form) => [form, ...form.subForms])

const isCoordinates = (item: TemplateItem) =>
  is(item, InputType.coordinates) || ['coord', 'locationCoord'].includes(item.nameEn)

const needsPlace = (part: FormPart) => (item: TemplateItem) =>
  (is(item, InputType.address) || isCoordinates(item)) && !textOf(item, part.value)

/** A record that already has its place may still tell of a new danger. */
export const lacksPlace = (part: FormPart) =>
  part.items.some(needsPlace(part)) || issuesOf(part).some(({ lon }) => lon === undefined)

/** The hidden dangers that the answers may become, each with its item. */
const dangersOf = ({ items, value }: FormPart) =>
  items
    .filter(mayBeIssue)
    .map((item) => ({ item, danger: value[issueKey(item)]?.[0] }))
    .filter(({ danger }) => danger)

/** Writes where the user is into what still lacks a place, and into the dangers that may be found here. */
export function setPlace(part: FormPart, { lng, lat, address }: Position) {
  for (const item of part.items.filter(needsPlace(part)))
    part.value[item.nameEn] = isCoordinates(item) ? `${lng || 1},${lat || 2}` : address
  for (const { danger } of dangersOf(part))
    if (danger.lon === undefined) Object.assign(danger, { address, lon: lng, lat })
}

/** Gives the dangers that may be found their titles and the usual priority. */
export function nameDangers(part: FormPart, { names = {}, priorities }: IssueWords) {
  const usual = priorities.filter(({ isDefault }) => Number(isDefault) === 1).slice(0, 1)
  for (const { item, danger } of dangersOf(part)) {
    const { issueValue: issueCategory } = item
    if (danger.issueCategory !== undefined) continue
    // An item without a category is named each time: what the worker has chosen stays.
    const priority = danger.priority?.length ? danger.priority : usual
    Object.assign(danger, { issueName: names[String(issueCategory)] ?? '', issueCategory, priority })
  }
}

/** The phone's clock was wrong when these times were taken. */
export function stampAgain(part: FormPart) {
  for (const name of part.stamped) part.value[name] = now()
}
