import { ULMBase } from '#framework'
import { leavesOf } from '../components/picker/optionTree'
import type { TemplateOption } from '../types'

export const isBlank = (value: unknown) =>
  ULMBase.isEmpty(value) || (Array.isArray(value) && value.length === 0)

type Choice = { value: unknown; label?: unknown }

/** Servers send one value now as a number, now as a text. */
export const sameText = (a: unknown, b: unknown) => a != null && b != null && String(a) === String(b)

export function findOptionIndex(value: unknown, options: Choice[] | null | undefined): number {
  const tests: ((option: Choice) => boolean)[] = [
    (option) => option.value === value,
    (option) => sameText(option.value, value),
    (option) => option.label === value,
  ]
  for (const fits of value == null ? [] : tests) {
    const index = options?.findIndex(fits) ?? -1
    if (index >= 0) return index
  }
  return -1
}

/** Leaves in the order of the tree. A part names a label only when no leaf has it as its value. */
export function matchLeafOptions(options: TemplateOption[], parts: unknown[]): TemplateOption[] {
  const leaves = leavesOf(options)
  const texts = new Set(parts.map(String))
  const values = new Set(leaves.map((leaf) => String(leaf.value)))
  return leaves.filter(({ value, label }) => {
    return texts.has(String(value)) || (texts.has(String(label)) && !values.has(String(label)))
  })
}

function pathTo(
  options: TemplateOption[],
  fits: (option: TemplateOption) => boolean,
): TemplateOption[] | undefined {
  for (const option of options) {
    if (fits(option)) return [option]
    const below = option.children?.length && pathTo(option.children, fits)
    if (below) return [option, ...below]
  }
}

/** From a root to the first node with this value, else with this label; empty when there is none. */
export function findOptionPath(options: TemplateOption[], value: unknown): TemplateOption[] {
  return (
    pathTo(options, (option) => sameText(option.value, value)) ??
    pathTo(options, (option) => sameText(option.label, value)) ??
    []
  )
}

/** A chosen path among the present options; nothing when one of its nodes is gone. */
export function followPath(options: TemplateOption[], path: Choice[]): TemplateOption[] | undefined {
  const found: TemplateOption[] = []
  let level: TemplateOption[] | undefined = options
  for (const node of path) {
    const option: TemplateOption | undefined = level?.find(({ value }) => sameText(value, node?.value))
    if (!option) return
    found.push(option)
    level = option.children
  }
  return found
}

/** The option that stands for a typed value which no option has. */
export function typedEntry(value: any): TemplateOption {
  const text = value?.value || (Array.isArray(value) ? value[0]?.value : value)
  return { value: text, label: text, children: [] }
}

/** What a choice is called that only the server knows. */
export const UNKNOWN = '未知'

/** Stands for a stored code that no option has: nobody can read it, and it goes back as it came. */
export const unknownEntry = (value: any): TemplateOption => ({
  value: value?.value ?? value,
  label: UNKNOWN,
  children: [],
  isUnknown: true,
})

/**
 * What was chosen among former options goes with them. A code that came from the server stays, and so does everything
 * while there are no options at all.
 */
export const staysUnknown = (options: TemplateOption[], held: unknown, entry: any) =>
  !Array.isArray(held) || !options.length || !!entry?.isUnknown

const HEAD_LABEL = '请选择'

/** Gives every branch one head entry, by which the branch itself can be chosen. */
export function prepareBranches(options: TemplateOption[]): TemplateOption[] {
  for (const { children, value } of options) {
    if (!children?.length) continue
    prepareBranches(children)
    const [first] = children
    if (first.label !== HEAD_LABEL || first.value !== value) {
      children.unshift({ label: HEAD_LABEL, value, children: [] })
    }
  }
  return options
}
