import { deleteDraft, ulmic, writeDraft } from '#framework'
import { draftStore, WorkorderCacheModel } from '../models/order'
import { LAST_OPEN } from '../constants'
import type { ListedOrder } from '../record/orderCard'
import type { Id, Order } from '../record/types'
import { askOrder } from './order'

/** Servers send ids as numbers or texts; the key on the device is a text. */
const keyed = (id: Id) => new WorkorderCacheModel({ id: String(id) })

export const findOrderDraft = (id: Id) => draftStore().get<WorkorderCacheModel>(keyed(id))

/** An order as its draft holds it, in the name of who works on it now. */
export const asDraft = (form: Record<string, any>) => ({
  ...form,
  id: String(form.id),
  sysUserId: ulmic.store.state.ulmic.sysUserId,
})

export const dropOrderDraft = (id: Id) => deleteDraft(WorkorderCacheModel, keyed(id), draftStore())

/** Marks the orders that have a draft; one that can't be looked up is no reason to show no rows. */
export async function markOrderDrafts(rows: ListedOrder[]) {
  for (const row of rows) row.isCache = !!(await findOrderDraft(row.id).catch(() => undefined))
  return rows
}

/** An order that is put aside leaves the list, and comes back to it. */
export async function keepWhileSuspended(id: Id) {
  const draft = await findOrderDraft(id)
  if (draft) await writeDraft(WorkorderCacheModel, { ...asDraft(draft), isSuspended: true }, draftStore())
}

/** Deletes the draft of an order that has ended. What was added after an end without an answer is only there. */
export async function dropEnded(id: Id) {
  const draft = await findOrderDraft(id)
  if (draft && !draft.attempt?.since) await dropOrderDraft(id)
}

/**
 * Deletes this user's drafts of orders that have ended; those of colleagues on the same phone stay. An order that was
 * only taken back may come to him again, with all that he has entered.
 */
export async function dropVanished(open: Id[]) {
  const { sysUserId } = ulmic.store.state.ulmic
  const known = new Set(open.map(String))
  const drafts = await draftStore().find<WorkorderCacheModel>(WorkorderCacheModel)
  for (const { id, sysUserId: owner, isSuspended } of drafts) {
    if (owner !== sysUserId || isSuspended || known.has(String(id))) continue
    const answer = await askOrder<Order>('selectDetail', id).catch(() => undefined)
    if (Number(answer?.result.status) > LAST_OPEN) await dropEnded(id)
  }
}
