import { deleteDraft, ulmic, writeDraft } from '#framework'
import { draftStore, WorkorderCacheModel } from '../models/order'
import type { ListedOrder } from '../record/orderCard'
import type { Id } from '../record/types'

/** Servers send ids as numbers or texts; the key on the device is a text. */
const keyed = (id: Id) => new WorkorderCacheModel({ id: String(id) })

export const findOrderDraft = (id: Id) => draftStore().get<WorkorderCacheModel>(keyed(id))

/** Replaces whatever is kept of this order, in the name of who works on it now. Fails when the device is full. */
export function keepOrderDraft(form: Record<string, any>) {
  const { sysUserId } = ulmic.store.state.ulmic
  return writeDraft(WorkorderCacheModel, { ...form, id: String(form.id), sysUserId }, draftStore())
}

export const dropOrderDraft = (id: Id) => deleteDraft(WorkorderCacheModel, keyed(id), draftStore())

/** Marks the orders that have a draft; one that can't be looked up is no reason to show no rows. */
export async function markOrderDrafts(rows: ListedOrder[]) {
  for (const row of rows) row.isCache = !!(await findOrderDraft(row.id).catch(() => undefined))
  return rows
}

/** An order that is put aside leaves the list, and comes back to it. */
export async function keepWhileSuspended(id: Id) {
  const draft = await findOrderDraft(id)
  if (draft) await keepOrderDraft({ ...draft, isSuspended: true })
}

/** Deletes this user's drafts of orders that are no longer his; those of colleagues on the same phone stay. */
export async function dropVanished(open: Id[]) {
  const { sysUserId } = ulmic.store.state.ulmic
  const known = new Set(open.map(String))
  const drafts = await draftStore().find<WorkorderCacheModel>(WorkorderCacheModel)
  const vanished = drafts.filter(
    (draft) => draft.sysUserId === sysUserId && !draft.isSuspended && !known.has(String(draft.id)),
  )
  for (const { id } of vanished) await dropOrderDraft(id)
}
