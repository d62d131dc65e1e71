import type { Id } from '../record/types'

/**
 * What an attempt whose answer was lost has made all the same: the one that was not there before. Found, it is not
 * made a second time.
 */
export const madeSince = <T extends { id: Id }>(list: T[], known: unknown): T | undefined =>
  Array.isArray(known) ? list.find(({ id }) => !known.map(String).includes(String(id))) : undefined
