import type { TemplateOption } from '../../types'

/**
 * The options that a search leaves: those whose label holds the text, whole, and above them their parents as
 * copies. A copy has the label, the value, the children that stay, and the `keptKeys` that its option has.
 */
export function filterDataSourceList(
  list: TemplateOption[],
  text: string,
  keptKeys: string[] = [],
): TemplateOption[] {
  if (!text) return list
  return list.flatMap((option) => {
    if (String(option.label).includes(text)) return option
    const children = filterDataSourceList(option.children ?? [], text, keptKeys)
    if (!children.length) return []
    const kept = keptKeys.filter((key) => key in option).map((key) => [key, option[key]])
    return { label: option.label, value: option.value, children, ...Object.fromEntries(kept) }
  })
}

/** In the order of the tree. */
export const leavesOf = (list: TemplateOption[]): TemplateOption[] =>
  list.flatMap((option) => (option.children?.length ? leavesOf(option.children) : option))
