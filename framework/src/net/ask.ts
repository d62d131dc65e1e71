import { showWhenSlow, toast } from '../toast'
import type { RequestOptions, ResponseEnvelope } from '../types'
import { NOT_KEPT, ULMNet } from './service'

/** Why a request has brought nothing. The message is for the user. */
export class RequestFailure extends Error {
  constructor(
    message: string,
    /** What the server answered, if it did. */
    readonly response?: ResponseEnvelope,
  ) {
    super(message)
  }
}

/** The login is over, or the request was called off: the user knows, and nobody waits for an answer. */
export const REQUEST_DROPPED = new RequestFailure('请求已取消')

/** The device has not taken what a download brought: its message says so, whichever part of it that was. */
export const isNotKept = (failure: unknown) =>
  failure instanceof RequestFailure && failure.response?.responseCode === NOT_KEPT

export interface FailureTexts {
  /** Stands before the server's own message. */
  failed?: string
  /** For a server that can't be reached. */
  unanswered?: string
}

/** `ULMNet.doRequest` as a promise, which always ends: with the server's answer, or with a `RequestFailure`. */
export function askServer<T = any>(options: RequestOptions, texts: FailureTexts = {}) {
  const { failed = '', unanswered = ULMNet.MessageNoNetWork } = texts
  // The service adds the common parameters to what it is given; the caller's own record stays as it is.
  const params = options.params instanceof FormData ? options.params : { ...options.params }
  return new Promise<ResponseEnvelope<T>>((resolve, reject) =>
    ULMNet.doRequest(
      { ...options, params, dropped: () => reject(REQUEST_DROPPED) },
      resolve,
      (response) =>
        reject(new RequestFailure(`${failed}${response.message || ULMNet.MessageNoReason}`, response)),
      () => reject(new RequestFailure(unanswered)),
    ),
  )
}

type CallOptions = RequestOptions & { texts?: FailureTexts }

/**
 * How a package asks its own server, whose paths begin alike. While the user works offline, the device answers in its
 * place what the package's offline table names; with `force` the server itself is asked for that, too. All else goes to
 * the server anyhow.
 */
export const serverOf =
  (prefixName: string, root: string) =>
  <T = any>(path: string, params: object = {}, { texts, ...more }: CallOptions = {}) =>
    askServer<T>({ url: `${root}/${path}`, prefixName, params: { ...params }, ...more }, texts)

/** Shows the user why something failed; a request that was dropped is no failure. */
export function tellFailure(failure: unknown) {
  if (failure !== REQUEST_DROPPED) toast.fail((failure as Error).message)
}

/** The user has tapped for what could not be had before, and waits for it. */
export async function askAgain(load: () => Promise<unknown>) {
  const arrive = showWhenSlow()
  await load().catch(tellFailure)
  arrive()
}
