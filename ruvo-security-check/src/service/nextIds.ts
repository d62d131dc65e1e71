import { STEP_PAGE } from '../record/stepping'
import type { Id } from '../record/types'
import { call } from './server'

interface Held {
  ids: Id[]
  /** Where the list goes on. */
  startNum: number
}

export interface ListRequest {
  path: string
  params: Record<string, any>
}

/**
 * The next households of a list, and where it goes on from there. Those that are held already are dropped; a page
 * that has no others is followed by the next.
 */
export async function idsAfter({ path, params }: ListRequest, { ids, startNum }: Held) {
  const held = new Set(ids.map(String))
  for (let start = startNum; ; start += STEP_PAGE) {
    const page = { ...params, startNum: start, pageSize: STEP_PAGE }
    const { result } = await call<{ taskRecordId: Id }[] | null>(path, page, { notRenew: true })
    const rows = result ?? []
    const found = rows.map(({ taskRecordId }) => taskRecordId).filter((id) => !held.has(String(id)))
    if (found.length || rows.length < STEP_PAGE) return { found, startNum: start + STEP_PAGE }
  }
}
