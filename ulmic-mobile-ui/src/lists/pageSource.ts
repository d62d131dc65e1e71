import { ULMNet, type CancelHandle, type RequestOptions, type ResponseEnvelope } from '#framework'

/** The page to ask for, counted both ways: servers know it by its number or by its first row. */
export interface PageAsked {
  pageNum: number
  startNum: number
  pageSize: number
}

export interface PageRows<T> {
  rows: T[]
  /** Rows on all pages, where the answer tells. */
  total?: number | string
  /**
   * The rows keep the places that they had on the server, and those that are done meanwhile have left theirs empty:
   * a page without rows doesn't end the list.
   */
  hasGaps?: boolean
}

/** A list on a server: what is asked for, and how to read rows from the answer. */
export interface PageRequest<T> extends RequestOptions {
  params?: Record<string, any>
  /** The page as this server wants it; `startNum` and `pageSize` unless said otherwise. */
  paging?: (page: PageAsked) => Record<string, any>
  read?: (response: ResponseEnvelope, page: PageAsked) => PageRows<T> | Promise<PageRows<T>>
  /** Tells the user why the server gives no rows; a toast does it unless said otherwise. */
  refused?: (response: ResponseEnvelope) => void
}

/** A list that is read by the screen itself, such as one from the on-device database. */
export type PageReader<T> = (page: PageAsked) => Promise<PageRows<T>>

/** Both forms in use: the rows with their total in `result`, or the rows alone with the total in `args`. */
function readRows({ result, args }: ResponseEnvelope): PageRows<any> {
  if (Array.isArray(result)) return { rows: result, total: args?.totalCount }
  return { rows: result?.list ?? result?.records ?? [], total: result?.total }
}

const SUCCESS = '100000'
const byPlace = ({ startNum, pageSize }: PageAsked) => ({ startNum, pageSize })

/** Asks for one page; nothing comes when it fails, of which the request service tells the user. */
export function requestPage<T>(
  { paging = byPlace, read = readRows, refused, ...options }: PageRequest<T>,
  page: PageAsked,
  cancel: (handle?: CancelHandle) => void,
) {
  return new Promise<PageRows<T> | undefined>((resolve, reject) => {
    ULMNet.doRequest(
      {
        ...options,
        params: { ...paging(page), ...options.params },
        cancel,
        complete: (response) => {
          options.complete?.(response)
          if (response?.responseCode !== SUCCESS) resolve(undefined)
        },
      },
      async (response) => {
        try {
          resolve({ hasGaps: response.isLocal, ...(await read(response, page)) })
        } catch (error) {
          reject(error)
        }
      },
      refused,
    )
  })
}

/** A full page, and where the next one starts. */
export interface ReadPage<T> extends Pick<PageRows<T>, 'rows' | 'total'> {
  startNum: number
}

/** The longest step over empty places: what it finds behind them is drawn at once. */
const LONGEST_STEP = 200
/** No list is numbered that high: what its total still counts can't be found. */
const LAST_PLACE = 100_000

/**
 * Reads on from a place until the page is full or the list at its end, however many empty places lie between.
 * `held` rows are there already.
 */
export async function readPage<T>(
  ask: (page: PageAsked) => Promise<PageRows<T> | undefined>,
  startNum: number,
  pageSize: number,
  held: number,
  rowsPerPage: number,
): Promise<ReadPage<T> | undefined> {
  const rows: T[] = []
  let step = pageSize
  for (;;) {
    const answer = await ask({ startNum, pageSize: step, pageNum: Math.floor(startNum / rowsPerPage) + 1 })
    if (!answer) return undefined
    rows.push(...answer.rows)
    startNum += step
    const total = Number(answer.total ?? held + rows.length)
    const isFull = rows.length >= pageSize || held + rows.length >= total || startNum > LAST_PLACE
    if (!answer.hasGaps || isFull) return { rows, total: answer.total, startNum }
    step = answer.rows.length ? rowsPerPage : Math.min(step * 2, Math.max(step, LONGEST_STEP))
  }
}
