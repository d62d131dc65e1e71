import { ULMBase } from '#framework'
import { toRaw } from 'vue'
import {
  TemplateFieldType as Type,
  type EditFlag,
  type TemplateField,
  type TemplateOption,
  type TemplateRelationTarget,
  type TemplateValue,
} from '../types'
import { emptyTemplateData } from '../utils/defaults'
import { relationMatches, targetKind } from '../utils/relations'
import { getTemplateData } from '../utils/submission'

export interface RuledForm {
  /** The group's own copies, in unit order. */
  fields: TemplateField[]
  value: TemplateValue
  editFlag: EditFlag
}

/** One target of a rule, and whether the rule matches. */
interface Step {
  target: TemplateRelationTarget
  kind: ReturnType<typeof targetKind>
  matches: boolean
}

/** By option value, as text: whether the option is to be disabled. */
type OptionSwitches = Map<string, boolean>

/** What rules decide, by `enName`. */
interface Outcome {
  isShow: Map<string, boolean>
  required: Map<string, number>
  options: Map<string, OptionSwitches>
}

const nothing = (): Outcome => ({ isShow: new Map(), required: new Map(), options: new Map() })

/** Stands for a list entry without a value of its own: a photo, a card, a row. */
const FILLED = 'filled'

/** A rule matches when it matches one of these. */
function testedTexts(field: TemplateField, form: RuledForm): string[] {
  const submitted = getTemplateData(field, form.value)[field.enName]
  if (Array.isArray(submitted)) {
    return submitted.length ? submitted.map((entry) => String(entry?.value ?? FILLED)) : ['']
  }
  return submitted !== '' && ULMBase.isEmpty(submitted) ? [] : [String(submitted)]
}

/** The rules are only read: past the reactive wrapping, which would cost most of the time. */
const rulesOf = (field: TemplateField) => toRaw(field).relationList ?? []

/** Rules that match come last and so decide over a field that others name too. */
function stepsOf(field: TemplateField, texts: string[]): Step[] {
  const steps = rulesOf(field).flatMap((relation) => {
    const matches = texts.some((text) => relationMatches(relation, text))
    return (relation.enNameList ?? []).map((target) => ({ target, kind: targetKind(target), matches }))
  })
  return [...steps.filter(({ matches }) => !matches), ...steps.filter(({ matches }) => matches)]
}

/** What follows when a field is hidden or shown: field by field, and an empty value matches nothing. */
function cascadeOf(field: TemplateField, form: RuledForm): Step[] {
  const names = rulesOf(field).flatMap(({ enNameList }) =>
    (enNameList ?? []).map((target) => target.relationEnName),
  )
  const order = new Map([...new Set(names)].map((name, index) => [name, index]))
  return stepsOf(field, testedTexts(field, form).filter(Boolean))
    .filter(({ kind }) => kind !== 'required')
    .sort((a, b) => order.get(a.target.relationEnName)! - order.get(b.target.relationEnName)!)
}

function setOnce<T>(map: Map<string, T>, key: string, value: T) {
  if (!map.has(key)) map.set(key, value)
}

/** The rules of a later field win over those of an earlier one. */
function addOutcome(total: Outcome, { isShow, required, options }: Outcome) {
  isShow.forEach((value, name) => total.isShow.set(name, value))
  required.forEach((value, name) => total.required.set(name, value))
  options.forEach((switches, name) => {
    setOnce(total.options, name, new Map())
    switches.forEach((disabled, value) => total.options.get(name)!.set(value, disabled))
  })
}

/** One pass over the rules of several fields; the values do not change while it runs. */
function startPass(form: RuledForm) {
  const copies = new Map<string, TemplateField>()
  for (const copy of form.fields) setOnce(copies, copy.enName, copy)
  const cascades = new Map<string, Step[]>()

  function cascade(name: string) {
    if (!cascades.has(name)) cascades.set(name, cascadeOf(copies.get(name)!, form).reverse())
    return cascades.get(name)!
  }

  /**
   * A later step wins over an earlier one. So they are taken from the last to the first, and what is settled
   * stays: the links of a field are followed once, however many rules name it, and a circle of links ends.
   */
  function decide(owner: TemplateField, isHidden: boolean): Outcome {
    const outcome = nothing()

    function settleOptions(name: string, list: (string | number)[] | null | undefined, disabled: boolean) {
      // A completed form keeps the server's data.
      if (!list || form.editFlag === 2) return
      setOnce(outcome.options, name, new Map())
      for (const value of list) {
        if (typeof value === 'string') setOnce(outcome.options.get(name)!, value, disabled)
      }
    }

    function show(name: string, isShow: boolean) {
      if (outcome.isShow.has(name)) return
      outcome.isShow.set(name, isShow)
      for (const { target, kind, matches } of cascade(name)) {
        const linked = target.relationEnName
        if (!copies.has(linked)) continue
        if (kind === 'show') {
          show(linked, isShow && matches)
        } else {
          settleOptions(linked, target.addSubList, !matches)
          settleOptions(linked, target.removeSubList, matches)
        }
      }
    }

    for (const { target, kind, matches } of stepsOf(owner, testedTexts(owner, form)).reverse()) {
      const linked = target.relationEnName
      if (!copies.has(linked) || (matches && isHidden)) continue
      if (kind === 'show') {
        show(linked, matches)
      } else if (kind === 'required') {
        setOnce(outcome.required, linked, matches ? target.required! : target.required === 0 ? 1 : 0)
      } else {
        settleOptions(linked, target.removeSubList, matches)
        settleOptions(linked, target.addSubList, !matches)
      }
    }
    return outcome
  }

  return { copies, decide }
}

function switchOptions(options: TemplateOption[], switches: OptionSwitches) {
  for (const option of options) {
    const disabled = switches.get(String(option.value))
    if (disabled !== undefined && disabled !== !!option.disabled) option.disabled = disabled
    if (option.children?.length) switchOptions(option.children, switches)
  }
}

/** Takes chosen options that are disabled now out of the form; answers whether there were any. */
function dropDisabled(field: TemplateField, form: RuledForm, switches: OptionSwitches): boolean {
  const { enName, type } = field
  const held = form.value[enName]
  const isAllowed = (entry: any) => !switches.get(String(entry?.value))
  if (Array.isArray(held)) {
    const kept = held.filter(isAllowed)
    if (kept.length === held.length) return false
    // A path without one of its nodes would lead to another choice.
    const isPath = type === Type.cascadeField || type === Type.branchCascadeField
    form.value[enName] = isPath ? [] : kept
  } else {
    if (isAllowed(held)) return false
    form.value[enName] = ''
    emptyTemplateData(field, form.value)
  }
  return true
}

/**
 * Applies the linked-field rules of the changed fields (of all fields, when a group is built) to the copies:
 * their `isShow` and `required`, and `disabled` of their options. A chosen option that is disabled in the end
 * leaves the form, and the rules of its field follow.
 */
export function runRelations(form: RuledForm, changed = form.fields) {
  let due = changed
  while (due.length) {
    const { copies, decide } = startPass(form)
    const total = nothing()
    for (const field of due) {
      if (!field.relationList?.length) continue
      const isShow = total.isShow.get(field.enName) ?? field.isShow
      addOutcome(total, decide(field, isShow === false))
    }
    total.isShow.forEach((isShow, name) => (copies.get(name)!.isShow = isShow))
    total.required.forEach((required, name) => (copies.get(name)!.required = required))
    due = [...total.options].flatMap(([name, switches]) => {
      const field = copies.get(name)!
      switchOptions(field.dataSourceList ?? [], switches)
      return dropDisabled(field, form, switches) ? field : []
    })
  }
}
