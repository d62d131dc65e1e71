import { openStore, type ModelClass } from '#framework'
import { TaskRecordCacheModel } from '../models'

/** Rows with the inspector's drafts in their place. A draft that can't be looked up leaves the server's row. */
export async function withDrafts<T extends { taskRecordId: unknown }>(
  rows: T[],
  Model: ModelClass = TaskRecordCacheModel,
): Promise<T[]> {
  const store = openStore('safechecknew')
  const find = ({ taskRecordId }: T) => store.get<T>(new Model({ taskRecordId })).catch(() => undefined)
  const drafts = await Promise.all(rows.map(find))
  return rows.map((row, position) => drafts[position] ?? row)
}
