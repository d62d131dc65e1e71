import { ULMBase } from '#framework'
import {
  flagExtra,
  flagOn,
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateValue,
  type TenantFlagMap,
} from '#ui'
import { LAST_OPEN } from '../constants'
import type { Order } from './types'

type PhotoRule = Record<string, { status: string; min: number }>

interface Finishing {
  flags: TenantFlagMap
  fields: TemplateField[]
  form: TemplateValue
  /** What the form submits. */
  values: Record<string, any>
}

const labelOf = (fields: TemplateField[], enName: string) =>
  fields.find((field) => field.enName === enName)?.name ?? enName

/** The tenant's own list of rules; text that can't be read counts as none. */
function listExtra(flags: TenantFlagMap, name: string): any[] {
  const extra = flagOn(flags, name) ? flags[name].extra : undefined
  const list = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  return Array.isArray(list) ? list : []
}

function missingPhotos({ flags, fields, form, values }: Finishing) {
  const least = new Map<string, number>()
  for (const rule of listExtra(flags, 'woFinishPhotoCommitConfigFlag') as PhotoRule[]) {
    for (const [enName, { status, min }] of Object.entries(rule)) {
      if (String(status).split(',').includes(String(values.status))) least.set(enName, min)
    }
  }
  // A rule for a field that this form lacks can't be met.
  const known = [...least].filter(([enName]) => fields.some((field) => field.enName === enName))
  const short = known.find(([enName, min]) => (form[enName]?.length ?? 0) < min)
  return short ? `该结单类型“${labelOf(fields, short[0])}”不能少于${short[1]}张` : ''
}

function missingValue({ flags, fields, form, values }: Finishing) {
  const rules = flagExtra(flags, 'finishOrderRequiredObject')
  const rule: string = rules[values.status] ?? rules[`${values.status}-${form.status?.[0]?.ext}`] ?? ''
  const isMissing = (value: unknown) => ULMBase.isEmpty(value) || (Array.isArray(value) && !value.length)
  const missing = rule.split(',').find((enName) => enName && isMissing(values[enName]))
  return missing ? `该结单类型“${labelOf(fields, missing)}”不能为空！` : ''
}

/** Why the order can't be ended in the way that was chosen, or the empty text. */
export const finishProblem = (finishing: Finishing) => missingPhotos(finishing) || missingValue(finishing)

export const wantsSuspension = (flags: TenantFlagMap, values: Record<string, any>) =>
  flagOn(flags, 'supportSuspendOrderFlag') && values.tp_SuspendWoFlag === '1'

/**
 * Whether the server's order, as found now, was ended by a try whose answer got lost, and not taken back, suspended or
 * voided by the office since it was loaded. On doubt it was not: what counts as arrived is deleted here.
 */
export function hasArrived(loaded: Order, found: Order, isSuspension: boolean) {
  const isNew = (key: string) => !!found[key] && String(found[key]) !== String(loaded[key])
  if (Number(found.status) > LAST_OPEN) return isNew('finishTime')
  const isSuspended = isNew('tp_SuspendWoFlag') && String(found.tp_SuspendWoFlag) === '1'
  return isSuspension && isSuspended && isNew('status')
}

const TYPED: unknown[] = [Type.textField, Type.textareaField]

/** Whether an order that has ended says what was typed here: a colleague may have ended it, in other words. */
export const saysSame = (found: Order, fields: TemplateField[], values: Record<string, any>) =>
  fields
    .filter(({ enName, type, addEdit }) => TYPED.includes(type) && addEdit !== 0 && enName in found)
    .every(({ enName }) => !values[enName] || String(found[enName]).trim() === String(values[enName]).trim())

const REQUIREMENTS: Record<string, { key: string; keyName: string }> = {
  1: { key: 'typeId', keyName: '建单工单类型' },
  2: { key: 'taskIds', keyName: '实际工单类型' },
  3: { key: 'businessScene', keyName: '业务场景' },
}

/** What decides which facts of a household must be collected for an order; nothing when the tenant asks for none. */
export function collectionRequirement(
  flags: TenantFlagMap,
  form: TemplateValue,
  values: Record<string, any>,
) {
  const isWanted = flagOn(flags, 'infoCollectionFlag') && flagOn(flags, 'deviceCollectionRequiredFlag')
  const value = String(flags.deviceCollectionRequiredFlag?.extra ?? '')
  const found = isWanted ? REQUIREMENTS[value] : undefined
  if (!found) return undefined
  return { ...found, value, [found.key]: String(values[found.key] || form[found.key] || '') }
}
