import { ULMBase } from '#framework'
import { pendingPhotos, sameEntries, Utils, type TemplateField, type TemplateValue } from '#ui'
import { LAST_OPEN } from '../constants'
import type { Id, Order, SubTaskCache } from './types'

/** An empty text from the server means that there is nothing. */
export const withoutBlanks = (order: Order) =>
  Object.fromEntries(Object.entries(order).filter(([, value]) => value !== '')) as Order

export const emptyCache = (): SubTaskCache => ({
  templet: {},
  selectList: {},
  value: {},
  meterByUser: {},
  meterByModelId: '',
})

/** How an order ends is chosen under the name of the state that it is in until then. */
function isChosen(fields: TemplateField[], status: unknown) {
  const options = fields.find(({ enName }) => enName === 'status')?.dataSourceList
  if (!options?.length) return Number(status) > LAST_OPEN
  return options.some(({ value }) => String(value) === String(status))
}

/** The server's record in the shapes that the form edits; one that is still worked on gets the defaults. */
export function shaped(fields: TemplateField[], order: TemplateValue, isOpen: boolean): TemplateValue {
  const form = ULMBase.deepCopy(order)
  if (!isChosen(fields, form.status)) delete form.status
  if (order.completionType) form.status_ext = order.completionType
  Utils.resetTemplatesData(fields, form)
  if (isOpen) Utils.setTemplatesDefaultData(fields, form)
  return form
}

interface Merging {
  fields: TemplateField[]
  /** What the first group of the form shows: it follows the server after a change there. */
  firstFields: TemplateField[]
  followsServer: boolean
}

/** A photo that has no address yet is nowhere else. */
const hasPending = (value: unknown) =>
  [value].flat().some((photo) => ULMBase.isObject(photo) && 'localId' in photo && !photo.photoUrl)

/** What the screen keeps with an order beside the fields of its form. */
const OWN = [
  'operateOfflineData',
  'offlineTagIds',
  'offlineTags',
  'manualTimeFlag',
  'manualStartTime',
  'costTimes',
  'collectionInfo',
  'collectionRequiredFlag',
  'collectionSent',
  'attempt',
  'tenantId',
  'execLocationAddress',
  'execLocationAddress_lnglat',
  'status_ext',
  'updateTime',
]

/** Fields have companions, such as a signature's rating. */
const fieldOf = (key: string) => key.replace(/(__(evaluate|rate|replace)|_lnglat|_ext)$/, '')

/**
 * What was entered over what the server has now. A draft holds the whole order as it was: of what nobody can enter,
 * the server knows better.
 */
export function merged(order: TemplateValue, entered: TemplateValue, merging: Merging): TemplateValue {
  const { fields, firstFields, followsServer } = merging
  const isFixed = ({ enName, addEdit }: TemplateField) => addEdit === 0 && !ULMBase.isEmpty(order[enName])
  const typed = fields.filter((field) => !isFixed(field)).map(({ enName }) => enName)
  const kept = new Set([...typed, ...OWN])
  const own = Object.entries(entered).filter(([key]) => kept.has(key) || kept.has(fieldOf(key)))
  const form: TemplateValue = { ...order, ...ULMBase.deepCopy(Object.fromEntries(own)) }
  if (order.appointTime) form.appointTime = order.appointTime
  if (followsServer) {
    form.updateTime = order.updateTime
    for (const { enName } of firstFields) if (!hasPending(form[enName])) form[enName] = order[enName]
  }
  if (form.offlineTagIds === (order.tagIds ?? '')) {
    delete form.offlineTagIds
    delete form.offlineTags
  }
  Utils.resetTemplatesData(fields, form)
  return form
}

/** What the server can be told before the order ends: photos that have no address yet follow with the rest. */
export const valuesSoFar = (fields: TemplateField[], form: TemplateValue) =>
  Utils.getTemplatesData(
    fields.filter((field) => !pendingPhotos([field], form).length),
    form,
  )

function hasTasks({ operateOfflineData }: TemplateValue) {
  const { value = {}, typed = {} } = (operateOfflineData ?? {}) as Partial<SubTaskCache>
  const isOwn = Object.values(value)
    .flat()
    .some(({ offlineStatus, edited }) => offlineStatus !== 'origin' || !!edited)
  return isOwn || Object.keys(typed).length > 0
}

/** Whether something for this kind of work was typed and not saved: the order would go without it. */
export const hasUnsaved = ({ value, typed = {} }: SubTaskCache, typeId: Id) =>
  !!typed[typeId] ||
  !!value[typeId]?.some(({ offlineStatus, isAdded, edited }) =>
    offlineStatus === 'save' ? !isAdded : offlineStatus !== 'delete' && !!edited,
  )

/** What a person has done beside the form's fields: what the screen adds by itself is no reason for a draft. */
const hasOwnWork = (form: TemplateValue) =>
  form.offlineTagIds !== undefined ||
  typeof form.manualTimeFlag === 'boolean' ||
  !!form.collectionInfo?.length ||
  form.collectionSent !== undefined ||
  hasTasks(form)

export const hasChanges = (fields: TemplateField[], form: TemplateValue, origin: TemplateValue) =>
  hasOwnWork(form) || !sameEntries(fields, form, origin)
