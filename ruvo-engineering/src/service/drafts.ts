import { openStore, type ModelClass } from '#framework'

/** Marks the rows that have a draft on the device. A draft that can't be looked up is no reason to show no rows. */
export async function markDrafts<T extends { id: unknown; isCache?: boolean }>(Model: ModelClass, rows: T[]) {
  const store = openStore()
  for (const row of rows) {
    row.isCache = !!(await store.get(new Model({ id: row.id })).catch(() => undefined))
  }
  return rows
}
