import { ULMStorage } from '#framework'
import type { Id } from '../record/types'

/** One key of a sort setting. */
export interface SortKey {
  /** The server's code of the field. */
  value: Id
  text: string
  ruleValue: 'desc' | 'asc'
  ruleText: string
}

export const RULES = [
  { text: '降序', value: 'desc' },
  { text: '升序', value: 'asc' },
] as const

export const sortName = (list: SortKey[]) =>
  list.map(({ text, ruleValue }) => text + (ruleValue === 'desc' ? '↓' : '↑')).join(' ')

export const sortParams = (list: SortKey[]) =>
  list.map(({ value: field, ruleValue: sort }) => ({ field, sort }))

interface Saved {
  name: string
  list: SortKey[]
}

/** Each list keeps its own setting on the device. */
export const readSort = (key: string) =>
  new Promise<SortKey[]>((resolve) =>
    ULMStorage.getSavedValue(key, (saved?: Saved) => resolve(saved?.name ? (saved.list ?? []) : [])),
  )

export const saveSort = (key: string, list: SortKey[]) =>
  ULMStorage.putSavedValue(key, { name: sortName(list), list })
