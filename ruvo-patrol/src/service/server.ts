import { askServer, deliverEntry, ULMBase, type Attempt, type RequestOptions } from '#framework'
import type { PageRequest } from '#ui'

/**
 * What the patrol's server answers. It rejects without an answer: a form or list that needs it then says "加载失败".
 * Only what a screen can do without is asked with `.catch(tellFailure)`, and leaves what was there before.
 */
export const resultOf = async <T>(
  url: string,
  params: RequestOptions['params'] = {},
  method: RequestOptions['method'] = 'get',
): Promise<T> => (await askServer<T>({ url, params, method })).result

/** The same for a list; the server may answer nothing in place of an empty one. */
export const listOf = async <T>(...question: Parameters<typeof resultOf>) =>
  (await resultOf<T[] | null>(...question)) ?? []

/** A list that a screen shows: pages by their number, `total` in the answer's `args`. */
export const pagesOf = <T>(
  url: string,
  params: Record<string, any>,
  more: Partial<PageRequest<T>> = {},
): PageRequest<T> => ({
  url,
  params,
  method: 'get',
  paging: ({ pageNum: pageNo, pageSize }) => ({ pageNo, pageSize }),
  read: ({ result, args }) => ({ rows: result ?? [], total: args?.total ?? 0 }),
  ...more,
})

/** Lists that count their pages under another name. */
export const byPageNum: Partial<PageRequest<any>> = {
  paging: ({ pageNum, pageSize }) => ({ pageNum, pageSize }),
}

/** So many rows are looked through for an entry that was just made. */
export const NEWEST = { pageNo: 1, pageSize: 50 }

interface NewEntry {
  attempt: Attempt
  url: string
  params: Record<string, any>
  /** Who shows it, and which of its values are found there as they were sent. */
  list: { url: string; params: Record<string, any> }
  shown: string[]
}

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
