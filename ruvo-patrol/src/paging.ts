import type { PageRequest } from '#ui'

/** A list of the patrol server: pages by their number, `total` in the answer's `args`. */
export const pagesOf = <T>(
  url: string,
  params: Record<string, any>,
  more: Partial<PageRequest<T>> = {},
): PageRequest<T> => ({
  url,
  params,
  method: 'get',
  paging: ({ pageNum: pageNo, pageSize }) => ({ pageNo, pageSize }),
  read: ({ result, args }) => ({ rows: result ?? [], total: args?.total ?? 0 }),
  ...more,
})
