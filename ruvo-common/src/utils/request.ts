import { ULMNet, type RequestOptions, type ResponseEnvelope } from '#framework'
import type { PageAsked, PageRequest } from '#ui'

type Answered = (response: ResponseEnvelope) => void
type Options = Omit<RequestOptions, 'complete' | 'dropped'>

/** How the common server wants a page to be asked for. */
export const paging = ({ pageNum, pageSize }: PageAsked) => ({ pageNo: pageNum, pageSize })

/** For lists that number their pages the other way. */
export const byPageNum = ({ pageNum, pageSize }: PageAsked) => ({ pageNum, pageSize })

/** A list that comes all at once. */
export const wholeList = <T>(
  url: string,
  params: Record<string, any>,
  rowsOf = (result: any): T[] | undefined => result,
): PageRequest<T> => ({
  url,
  params,
  paging: () => ({}),
  read: ({ result }) => {
    const rows = rowsOf(result) ?? []
    return { rows, total: rows.length }
  },
})

/** For a failure that changes nothing for the user. */
export const silent = () => {}

/**
 * A request to the common server (or the package named) whose callbacks deal with the outcome; the promise
 * resolves when they have, or when there is none. Chains are easier with `askServer`.
 */
export const request = (options: Options, success?: Answered, fail?: Answered, error?: () => void) =>
  new Promise<void>((resolve) =>
    ULMNet.doRequest(
      {
        prefixName: 'tolvar',
        ...options,
        // The outcome's own callback follows `complete` at once.
        complete: () => queueMicrotask(resolve),
        dropped: resolve,
      },
      success,
      fail,
      error,
    ),
  )
