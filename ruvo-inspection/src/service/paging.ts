import type { PageAsked, PageRows } from '#ui'
import type { ResponseEnvelope } from '#framework'
import type { AuditPage } from '../types'

export const paging = ({ pageNum, pageSize }: PageAsked) => ({ pageNum, pageSize })

/** These lists tell whether there is a further page, not how many rows there are. */
export function readPage<T>(
  { result }: ResponseEnvelope<AuditPage<T> | null>,
  { startNum }: PageAsked,
): PageRows<T> {
  const { list = [], hasNextPage = false } = result?.taskList ?? {}
  return { rows: list, total: startNum + list.length + (hasNextPage ? 1 : 0) }
}
