import { askServer, type RequestFailure } from '#framework'
import { PREFIX } from '../../state'

/** A step of a submit goes to the server, also while the app works offline. */
export const send = (
  path: string,
  params: Record<string, any>,
  texts?: { failed?: string; unanswered?: string },
  timeout?: number,
) =>
  askServer(
    {
      url: `/safecheck/mobile/${path}`,
      params,
      prefixName: PREFIX,
      force: true,
      ...(timeout && { timeout }),
    },
    texts,
  )

/** What the server has under a path; nothing where it refuses to tell. Without an answer nobody knows, so it fails. */
export const held = (path: string, params: Record<string, any>, unanswered?: string) =>
  send(path, params, { unanswered }).then(
    ({ result }) => result,
    (failure: RequestFailure) => {
      if (!failure.response) throw failure
    },
  )
