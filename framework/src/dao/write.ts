import { ULMBase } from '../base'
import { answerOf, endOf } from './idb'
import { getIndexKeyList } from './indexes'
import { setKey, type Row } from './keys'

/** A request whose failure costs one row, not the transaction. */
function attempt<T>(request: IDBRequest<T>) {
  request.addEventListener('error', (event) => event.preventDefault())
  return answerOf(request)
}

/** An answer that does not number a row leaves it the places that other lists gave it. */
function keepPlaces(row: Row, stored: Row | undefined) {
  for (const field of row._orderBy) {
    if (stored?.[field] !== undefined && ULMBase.isEmpty(row[field])) row[field] = stored[field]
  }
}

/**
 * The fields whose absence would keep a row out of an index, and so out of every list. In a unique index two
 * rows without a value must not clash.
 */
const listedFields = ({ _indexs, _orderBy }: Row) =>
  _indexs
    .filter(({ unique }) => !unique)
    .flatMap(({ index }) => getIndexKeyList(index, { _orderBy }))
    .filter((field) => !_orderBy.includes(field))

/**
 * Adds or replaces the rows in the store's transaction, with the result of writing one after another. A row
 * that can't be written is left out; answers the reasons.
 */
export async function putRows(store: IDBObjectStore, rows: Row[]) {
  const ended = endOf(store.transaction)
  const latest = new Map<unknown, Row>()
  const failures: unknown[] = []
  const listed = listedFields(rows[0])

  const put = async (row: Row) => {
    const key = setKey(row)
    for (const field of listed) row[field] ??= ''
    if (row._orderBy.some((field) => ULMBase.isEmpty(row[field]))) {
      const stored = await attempt(store.get(key)).catch(() => undefined)
      keepPlaces(row, latest.get(key) ?? stored)
    }
    latest.set(key, row)
    const written = attempt(store.put(row))
    // A page that is being closed drops what it has written, unless it said that this was all.
    if (rows.length === 1) store.transaction.commit?.()
    await written
  }
  for (const row of rows) put(row).catch((error) => failures.push(error))
  await ended
  return failures
}
