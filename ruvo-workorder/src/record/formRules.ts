import { ULMBase } from '#framework'
import {
  flagExtra,
  flagOn,
  flattenUnits,
  TemplateFieldType as Type,
  type CheckFunction,
  type TemplateField,
  type TemplateGroup,
  type TemplateOption,
  type TemplateValue,
  type TenantFlagMap,
} from '#ui'
import { arrearsFields } from './arrears'
import type { Id, Order } from './types'

/** All fields of a form, those in rows of several too. */
export const formFields = (groups: TemplateGroup[]) =>
  flattenUnits(groups.flatMap(({ templetDetailList }) => templetDetailList))

/** The server's patterns describe what is refused; one that can't be read refuses nothing. */
export function regexChecks({ regexList }: TemplateField): CheckFunction[] {
  return ((regexList ?? []) as { regex: string; message: string }[]).map(({ regex, message }) => {
    let pattern: RegExp | undefined
    try {
      pattern = new RegExp(regex)
    } catch {
      console.error('校验规则无法识别：', regex)
    }
    return (_label, value) => (!ULMBase.isEmpty(value) && pattern?.test(String(value)) ? message : '')
  })
}

interface FieldRule {
  required?: unknown
  min?: number
}

/** What the order's type asks of single fields: the last rule that names it, one for it alone before all others. */
export function typeRules(flags: TenantFlagMap, typeId: Id = ''): Record<string, FieldRule> {
  const rules = Object.entries(flagExtra(flags, 'executeWoConfigOfWoTypeFlag'))
  const fitting = rules.filter(([types]) => types.split(',').includes(String(typeId)))
  const own = fitting.find(([types]) => types === String(typeId))
  return (own ?? fitting.pop())?.[1] ?? {}
}

function withRule(field: TemplateField, rule?: FieldRule): TemplateField {
  if (!rule) return field
  const { min } = rule
  if (field.type !== Type.photoField || !min) return rule.required ? { ...field, required: 1 } : field
  const enough: CheckFunction = (_label, photos) =>
    (photos?.length ?? 0) < min ? `${field.name}数量不能小于${min}张` : ''
  return { ...field, required: 1, checkFuncList: [enough] }
}

/** The order's own type with all below it; without a type all types. */
export function cutOptions(options: TemplateOption[], typeId: Id = ''): TemplateOption[] {
  if (ULMBase.isEmpty(typeId)) return options
  return options.flatMap((option) =>
    String(option.value) === String(typeId) ? [option] : cutOptions(option.children ?? [], typeId),
  )
}

export interface FormPlace {
  flags: TenantFlagMap
  order: Partial<Order>
  /** Goes with every photo: the mark on it. */
  photoData: Record<string, any>
  /** Where photos may come from. */
  origin: string[]
  isExecuting: boolean
  isEditable: boolean
  /** Asked before a photo is taken. */
  beforePhoto?: TemplateField['beforeAction']
  form: TemplateValue
}

/** Fields that are locked by the value they have got. */
function isLocked({ enName }: TemplateField, locks: Record<string, any>, form: TemplateValue) {
  if (!(enName in locks)) return false
  const held = form[enName]
  const value = Array.isArray(held) ? held[0]?.value : held
  return String(value) === String(locks[enName])
}

const LOCKED = { addEdit: 0, modifyEdit: 0, viewEdit: 0 }
const HIDDEN = { addHidden: 1, modifyHidden: 1, viewHidden: 1 }
const SECURITY_CHECK = 6

/** Only such an order has dangers to be handled. */
export const isFromSecurityCheck = ({ channelResource }: Partial<Order>) =>
  Number(channelResource) === SECURITY_CHECK

function prepareField(field: TemplateField, place: FormPlace, rules: Record<string, FieldRule>) {
  const { flags, order, photoData: otherData, origin, isExecuting, beforePhoto, form } = place
  const { enName, type } = field
  const more: Partial<TemplateField> = {}
  if (field.regexList?.length) more.checkFuncList = regexChecks(field)
  if (type === Type.signatureField) {
    Object.assign(more, { otherData, proxyFlag: true, refuseFlag: flagOn(flags, 'refuseSignFlag') })
  }
  if (type === Type.photoField) Object.assign(more, { otherData, origin, beforeAction: beforePhoto })
  if (enName === 'problemsChose') {
    more.dataSourceUrl = `/datasource/problemsChoseList?woId=${order.id}`
    if (!isFromSecurityCheck(order)) Object.assign(more, HIDDEN)
  }
  const isCut = isExecuting && flagOn(flags, 'taskTypeIdLimitChooseCurrentAndChildrenFlag')
  if (enName === 'taskIds' && isCut)
    more.dataSourceList = cutOptions(field.dataSourceList ?? [], order.typeId)
  // What is only read shows the boxes that are ticked; the others are known by their names.
  if (field.problemsChoseFlag && !place.isEditable && !form[enName]?.length)
    more.name = field.dataSourceList?.[0]?.label
  if (isLocked(field, flagExtra(flags, 'notAllowEditFieldConfigFlag'), form)) Object.assign(more, LOCKED)
  return withRule({ ...field, ...more }, rules[enName])
}

/** The execution form with all that the tenant, the order and the moment add to the server's description. */
export function prepareForm(groups: TemplateGroup[], place: FormPlace): TemplateGroup[] {
  const rules = typeRules(place.flags, place.order.typeId)
  const prepared = groups.map((group) => ({
    ...group,
    templetDetailList: group.templetDetailList.map((row) =>
      Array.isArray(row)
        ? (row.map((field) => prepareField(field, place, rules)) as unknown as TemplateField)
        : prepareField(row, place, rules),
    ),
  }))
  prepared[0]?.templetDetailList.push(...arrearsFields(place.form))
  return prepared
}
