import { askServer, type FailureTexts, type RequestFailure, type RequestOptions } from '#framework'
import { PREFIX } from '../state'

type CallOptions = RequestOptions & { texts?: FailureTexts }

/**
 * What the security check's server answers. While the user works offline, the device answers in its place what
 * `urls.ts` names; with `force` the server itself is asked for that, too. All else goes to the server anyhow.
 */
export const call = <T = any>(path: string, params: object = {}, { texts, ...more }: CallOptions = {}) =>
  askServer<T>(
    { url: `/safecheck/mobile/${path}`, prefixName: PREFIX, params: { ...params }, ...more },
    texts,
  )

/** What the server has under a path; nothing where it refuses to tell. Without an answer nobody knows, so it fails. */
export const held = (path: string, params: object, unanswered?: string) =>
  call(path, params, { force: true, texts: { unanswered } }).then(
    ({ result }) => result,
    (failure: RequestFailure) => {
      if (!failure.response) throw failure
    },
  )
