import { askServer } from '#framework'
import type { EntryParams } from '../record/entry'
import { listRequest, STEP_PAGE } from '../record/stepping'
import type { Id } from '../record/types'

interface Held {
  ids: Id[]
  /** Where the list goes on. */
  startNum: number
}

interface ListRequest {
  url: string
  params: Record<string, any>
}

/**
 * The next households of a list, and where it goes on from there. Those that are held already are dropped; a page
 * that has no others is followed by the next.
 */
export async function idsAfter({ url, params }: ListRequest, { ids, startNum }: Held) {
  const held = new Set(ids.map(String))
  for (let start = startNum; ; start += STEP_PAGE) {
    const { result } = await askServer<{ taskRecordId: Id }[] | null>({
      url,
      params: { ...params, startNum: start, pageSize: STEP_PAGE },
      prefixName: 'safechecknew',
      notRenew: true,
    })
    const rows = result ?? []
    const found = rows.map(({ taskRecordId }) => taskRecordId).filter((id) => !held.has(String(id)))
    const isLast = rows.length < STEP_PAGE
    if (found.length || isLast) return { found, startNum: start + STEP_PAGE, isLast }
  }
}

/** The next households of the list that a record was opened from. */
export async function nextIds(params: EntryParams, { isOffline, ...held }: Held & { isOffline: boolean }) {
  const request = listRequest(params, isOffline)
  return request ? idsAfter(request, held) : { found: [], startNum: held.startNum, isLast: true }
}
