import { deleteDraft, openStore } from '#framework'
import { NodeModel } from '../models/drafts'
import type { Id, ProjectItem } from '../record/types'

/**
 * Marks the items that have a draft on the device. One that can't be looked up is no reason to show no rows. One from
 * before the audit has sent the item back was sent, though nobody learned of it: it goes.
 */
export async function markDrafts(items: (ProjectItem & { isCache?: boolean })[]) {
  const store = openStore()
  for (const item of items) {
    const auditTime = item.auditTime ?? ''
    const draft = await store.get(new NodeModel({ id: item.id })).catch(() => undefined)
    const isSent = !!draft && (draft.rejectedAt ?? auditTime) !== auditTime
    if (isSent) await dropDrafts([item])
    item.isCache = !!draft && !isSent
  }
}

/** For items that have left the crew: should one come back, an old draft must not hide what the office has changed. */
export const dropDrafts = (items: { id: Id }[]) =>
  Promise.all(items.map(({ id }) => deleteDraft(NodeModel, { id }))).catch(console.error)
