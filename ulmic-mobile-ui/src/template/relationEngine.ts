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
  owner: string
  target: TemplateRelationTarget
  kind: ReturnType<typeof targetKind>
  matches: boolean
}

/** By option value, as text: whether the option is to be disabled. */
type OptionSwitches = Map<string, boolean>

/** Stands for a list entry without a value of its own: a photo, a card, a row. */
const FILLED = 'filled'

/** A rule matches when it matches one of these. */
function testedTexts(field: TemplateField, form: TemplateValue): string[] {
  const submitted = getTemplateData(field, form)[field.enName]
  if (Array.isArray(submitted)) {
    return submitted.length ? submitted.map((entry) => String(entry?.value ?? FILLED)) : ['']
  }
  return submitted !== '' && ULMBase.isEmpty(submitted) ? [] : [String(submitted)]
}

/** Rules that match come last, and so decide over a field that others name too, whoever owns them. */
function stepsOf({ fields, value }: RuledForm): Step[] {
  const steps = fields.flatMap((copy) => {
    // Only read: past the reactive wrapping, which would cost most of the time.
    const field = toRaw(copy)
    if (!field.relationList?.length) return []
    const texts = testedTexts(field, value)
    return field.relationList.flatMap((relation) => {
      const matches = texts.some((text) => relationMatches(relation, text))
      return (relation.enNameList ?? []).map((target) => ({
        owner: field.enName,
        target,
        kind: targetKind(target),
        matches,
      }))
    })
  })
  return [...steps.filter(({ matches }) => !matches), ...steps.filter(({ matches }) => matches)]
}

/** A field that rules name is shown while one of them matches and its owner is shown too. */
function showFields(copies: Map<string, TemplateField>, steps: Step[]) {
  const ruled = new Set(steps.map(({ target }) => target.relationEnName))
  const matching = steps.filter(({ matches }) => matches)
  const shown = new Set([...copies.keys()].filter((name) => !ruled.has(name)))
  // The set grows while it is walked, and takes each name once: links in a circle end.
  for (const name of shown) {
    for (const { owner, target } of matching) if (owner === name) shown.add(target.relationEnName)
  }
  for (const name of ruled) if (copies.has(name)) copies.get(name)!.isShow = shown.has(name)
}

function switchesOf(steps: Step[]): Map<string, OptionSwitches> {
  const byField = new Map<string, OptionSwitches>()
  for (const { target, matches } of steps) {
    const switches: OptionSwitches = byField.get(target.relationEnName) ?? new Map()
    byField.set(target.relationEnName, switches)
    const note = (list: (string | number)[] | null | undefined, disabled: boolean) => {
      for (const value of list || []) if (typeof value === 'string') switches.set(value, disabled)
    }
    note(target.addSubList, !matches)
    note(target.removeSubList, matches)
  }
  return byField
}

function switchOptions(options: TemplateOption[], switches: OptionSwitches) {
  for (const option of options) {
    const disabled = switches.get(String(option.value))
    if (disabled !== undefined && disabled !== !!option.disabled) option.disabled = disabled
    if (option.children?.length) switchOptions(option.children, switches)
  }
}

/** Takes chosen options that are disabled now out of the form; answers whether there were any. */
function dropDisabled(field: TemplateField, form: TemplateValue, switches: OptionSwitches): boolean {
  const { enName, type } = field
  const held = form[enName]
  const isAllowed = (entry: any) => ULMBase.isEmpty(entry?.value) || !switches.get(String(entry.value))
  if (Array.isArray(held)) {
    const kept = held.filter(isAllowed)
    if (kept.length === held.length) return false
    // A path without one of its nodes would lead to another choice.
    const isPath = type === Type.cascadeField || type === Type.branchCascadeField
    form[enName] = isPath ? [] : kept
  } else {
    if (isAllowed(held)) return false
    form[enName] = ''
    emptyTemplateData(field, form)
  }
  return true
}

/**
 * Applies the linked-field rules of a form to the copies: their `isShow` and `required`, and `disabled` of their
 * options. What comes out hangs on the form's values alone, not on the order in which they were filled in.
 */
export function runRelations(form: RuledForm) {
  const copies = new Map<string, TemplateField>()
  for (const copy of form.fields) if (!copies.has(copy.enName)) copies.set(copy.enName, copy)

  const steps = stepsOf(form)
  const ofKind = (kind: Step['kind']) => steps.filter((step) => step.kind === kind)
  showFields(copies, ofKind('show'))
  for (const { target, matches } of ofKind('required')) {
    const copy = copies.get(target.relationEnName)
    if (copy) copy.required = matches ? target.required : target.required === 0 ? 1 : 0
  }

  // A completed form keeps the server's data.
  if (form.editFlag === 2) return
  let isChanged = false
  for (const [name, switches] of switchesOf(ofKind('options'))) {
    const copy = copies.get(name)
    if (!copy) continue
    switchOptions(copy.dataSourceList ?? [], switches)
    if (dropDisabled(copy, form.value, switches)) isChanged = true
  }
  // The rules of an emptied choice follow.
  if (isChanged) runRelations(form)
}
