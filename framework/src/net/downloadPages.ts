import type { RequestOptions } from '../types'
import { askServer, REQUEST_DROPPED, RequestFailure } from './ask'

export interface Download<T> extends Omit<RequestOptions, 'params' | 'force' | 'mustKeep'> {
  /** What the list is asked for, without the place of the page. */
  params: Record<string, any>
  /** Rows a page. */
  size: number
  /** Runs once the server has answered how many there are; the first page waits for it. */
  onCount?: () => unknown
  /** Runs before each page is asked for. */
  onPage?: () => void
  /** The next page waits for it. */
  onRows?: (rows: T[]) => unknown
}

/** Callers have their own texts for a list that can't be counted and for one that breaks off. */
export class DownloadFailure extends RequestFailure {
  constructor(
    readonly step: 'count' | 'page',
    { message, response }: RequestFailure,
  ) {
    super(message, response)
  }
}

/**
 * Downloads a whole list, one page after another, into the database that the package's offline table names for it.
 * Answers how many rows there are and how many came; the first request that fails ends it with a
 * `DownloadFailure`.
 */
export async function downloadPages<T = any>({
  size,
  onCount,
  onPage,
  onRows,
  params,
  ...options
}: Download<T>) {
  const ask = (step: DownloadFailure['step'], startNum: number, pageSize: number) =>
    askServer<T[] | null>({
      ...options,
      force: true,
      mustKeep: true,
      params: { ...params, startNum, pageSize },
    }).catch((failure) => {
      throw failure === REQUEST_DROPPED ? failure : new DownloadFailure(step, failure)
    })

  const first = await ask('count', 0, 1)
  const total = first.result?.length ? Number(first.args?.totalCount) || 0 : 0
  await onCount?.()
  let received = 0
  for (let startNum = 0; startNum < total; startNum += size) {
    onPage?.()
    const rows = (await ask('page', startNum, size)).result ?? []
    received += rows.length
    await onRows?.(rows)
  }
  if (received !== total) console.log(`下载数量不一致：${options.url}，共${total}，收到${received}`)
  return { total, received }
}
