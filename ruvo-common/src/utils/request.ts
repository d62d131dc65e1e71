import { ULMNet, type RequestOptions, type ResponseEnvelope } from '#framework'
import type { PageAsked } from '#ui'

type Answered = (response: ResponseEnvelope) => void
type Options = Omit<RequestOptions, 'before' | 'complete'>

/** How the common server wants a page to be asked for. */
export const paging = ({ pageNum, pageSize }: PageAsked) => ({ pageNo: pageNum, pageSize })

/** For a failure that changes nothing for the user. */
export const silent = () => {}

/**
 * A request to the common server (or the package named) as a promise, which resolves when the answer has been
 * dealt with, whatever it was. Only a change of screens that calls the request off leaves it open.
 */
export function request(options: Options, success?: Answered, fail?: Answered, error?: () => void) {
  return new Promise<void>((resolve) => {
    let isTaken = false
    ULMNet.doRequest(
      {
        prefixName: 'tolvar',
        ...options,
        before: () => (isTaken = true),
        // The outcome's own callback follows `complete` at once.
        complete: () => queueMicrotask(resolve),
      },
      success,
      fail,
      error,
    )
    if (!isTaken) resolve()
  })
}
