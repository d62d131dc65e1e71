import type { PageAsked } from '#ui'

/** Lists of this server count their pages from 1. */
export const paging = ({ pageNum, pageSize }: PageAsked) => ({ pageNum, pageSize })
