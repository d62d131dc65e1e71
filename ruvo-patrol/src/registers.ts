import { askServer, deliverEntry, ULMBase, type Attempt } from '#framework'
import { listOf } from './questions'

interface NewEntry {
  attempt: Attempt
  url: string
  params: Record<string, any>
  /** Who shows it, and which of its values are found there as they were sent. */
  list: { url: string; params: Record<string, any> }
  shown: string[]
}

/** So many rows are looked through for an entry that was just made. */
export const NEWEST = { pageNo: 1, pageSize: 50 }

/** Writes something down in a register: once, also when the answer gets lost. */
export const addEntry = ({ attempt, url, params, list, shown }: NewEntry) =>
  deliverEntry({
    attempt,
    // The phone may find another place by the next try.
    content: ULMBase.omit(params, 'lon', 'lat', 'address'),
    facts: ULMBase.pick(params, ...shown),
    send: () => askServer({ url, params }),
    list: () => listOf(list.url, list.params),
  })
