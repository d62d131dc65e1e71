import { askServer } from '#framework'
import type { EntryParams } from '../record/entry'
import { listRequest, STEP_PAGE } from '../record/stepping'
import type { Id, RecordRow } from '../record/types'

interface Held {
  ids: Id[]
  /** Where the list goes on. */
  startNum: number
  isOffline: boolean
}

/**
 * The next households of the list that was left, and where it goes on from there. Those that are held already are
 * dropped; a page that has no others is followed by the next.
 */
export async function nextIds(params: EntryParams, { ids, startNum, isOffline }: Held) {
  const request = listRequest(params, isOffline)
  const held = new Set(ids.map(String))
  for (let start = startNum; request; start += STEP_PAGE) {
    const { result } = await askServer<RecordRow[] | null>({
      url: request.url,
      params: { ...request.params, startNum: start, pageSize: STEP_PAGE },
      prefixName: 'safechecknew',
      notRenew: true,
    })
    const rows = result ?? []
    const found = rows.map(({ taskRecordId }) => taskRecordId).filter((id) => !held.has(String(id)))
    const isLast = rows.length < STEP_PAGE
    if (found.length || isLast) return { found, startNum: start + STEP_PAGE, isLast }
  }
  return { found: [], startNum, isLast: true }
}
