import { serverOf, type RequestFailure } from '#framework'
import { PREFIX } from '../state'

/** Asks the security check's server. */
export const call = serverOf(PREFIX, '/safecheck/mobile')

/** What the server has under a path; nothing where it refuses to tell. Without an answer nobody knows, so it fails. */
export const held = (path: string, params: object, unanswered?: string) =>
  call(path, params, { force: true, texts: { unanswered } }).then(
    ({ result }) => result,
    (failure: RequestFailure) => {
      if (!failure.response) throw failure
    },
  )
