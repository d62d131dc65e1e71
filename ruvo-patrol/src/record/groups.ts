import type { TemplateItem } from './types'

/** Titles of an inspection's groups; a group may bring its own. */
const TITLES: Record<string, string> = {
  outer: '外观检查',
  inner: '内室检查',
  operate: '操作检查',
  leak: '漏损检查',
  voltage: '调压箱检查',
  gas: '天然气阀井检查',
  base: '设备信息',
  content: '巡检内容',
  safe: '安全状况',
  runStatus: '运行状态',
  deviceFailure: '设备故障',
  hygiene: '卫生状况',
  other: '其他信息',
}

export interface ItemGroup<T = TemplateItem> {
  key: string
  title: string
  items: T[]
}

/** The groups of a form in the order in which they first appear. `own` titles come before the usual ones. */
export function groupItems<T extends TemplateItem>(
  items: T[],
  own: Record<string, string> = {},
): ItemGroup<T>[] {
  const groups = new Map<string, ItemGroup<T>>()
  for (const item of items) {
    const key = item.group ?? ''
    const title = own[key] || TITLES[key] || item.groupName || ''
    if (!groups.has(key)) groups.set(key, { key, title, items: [] })
    groups.get(key)!.items.push(item)
  }
  return [...groups.values()]
}

/** The titles that items bring for their groups. */
export const ownTitles = (items: TemplateItem[]): Record<string, string> =>
  Object.fromEntries(
    items.flatMap(({ group, groupName }) => (group && groupName ? [[group, groupName]] : [])),
  )

/** A group whose items are repeated, such as one for each test post, is read one by one. */
export function repetitions(group: ItemGroup, name = ''): ItemGroup[] {
  const numbers = [...new Set(group.items.map(({ subGroup }) => Number(subGroup) || 0))].sort((a, b) => a - b)
  return numbers.map((number) => ({
    key: `${group.key}${number}`,
    title: number ? `${name || group.title}-${number}` : group.title,
    items: group.items.filter(({ subGroup }) => (Number(subGroup) || 0) === number),
  }))
}
