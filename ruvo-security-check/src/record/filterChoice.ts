export interface FilterOption {
  value: string
  des: string
  typeMutex?: string
  hidden?: boolean
}

/** What a list can be narrowed by, as the tenant has set it up. */
export interface Filter {
  value: string
  des: string
  /** 1: one option at a time. */
  type: number
  mutex?: string
  hidden?: boolean
  fieldList: FilterOption[]
}

export type FilterValue = Record<string, string>

const SINGLE = 1
const split = (text?: string) => (text ? text.split(',') : [])

export const chosenIn = (value: FilterValue, { value: key, type }: Filter) =>
  type === SINGLE ? [value[key]].filter(Boolean) : split(value[key])

/** The filters that others leave room for: a choice hides those that it excludes. */
export function shownFilters(filters: Filter[], value: FilterValue) {
  const excluded = filters.flatMap((filter) => {
    const chosen = chosenIn(value, filter)
    if (!chosen.length) return []
    const options = filter.fieldList.filter((option) => chosen.includes(option.value))
    return [...split(filter.mutex), ...options.flatMap(({ typeMutex }) => split(typeMutex))]
  })
  return filters.filter((filter) => !filter.hidden && !excluded.includes(filter.value))
}

/** A tap on an option: chosen, or given up; with a choice all that it excludes is given up. */
export function choose(value: FilterValue, filter: Filter, option: FilterOption): FilterValue {
  const key = filter.value
  const chosen = chosenIn(value, filter)
  const without = chosen.filter((one) => one !== option.value)
  if (without.length < chosen.length) return { ...value, [key]: without.join(',') }
  const excluded = [...split(filter.mutex), ...split(option.typeMutex)]
  const kept = Object.entries(value).map(([name, text]) => [name, excluded.includes(name) ? '' : text])
  const others = filter.type === SINGLE ? [] : chosen.filter((one) => !split(option.typeMutex).includes(one))
  return { ...Object.fromEntries(kept), [key]: [...others, option.value].join(',') }
}
