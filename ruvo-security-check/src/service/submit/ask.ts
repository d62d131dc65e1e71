import { askServer } from '#framework'

const PREFIX = 'safechecknew'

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
