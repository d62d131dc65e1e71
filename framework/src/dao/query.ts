/*
 * Turns a query into a walk over one index of an object store, to read a page, count it or find a
 * row's neighbours. These start from the same plan: the index named by the joined key fields, a
 * key range, and whatever part of the page the range could not take over. Fuzzy entries and
 * excluded keys don't fit into a range, so when reading and counting they are tested row by row
 * under a cursor; otherwise one bulk request does.
 */
import { ULMBase } from '../base'
import type { IndexEntry, IndexSpec } from '../types'
import { answerOf, eachPlace } from './idb'
import { entryName, getIndexKeyList, getIndexKeyRange, hasIndexFuzzy, isFuzzy } from './indexes'
import type { Row } from './keys'

export interface IndexQuery {
  spec: IndexSpec
  record: Row
  /** [start, end]: positions from 0, `end` excluded; empty for all rows. */
  page: number[]
  /** Keys of rows to leave out. */
  excluded?: unknown[]
}

/**
 * `bounds` is text such as "5,10" with both ends included. An empty side is open, so "5," takes 5
 * and all above it; a row without a value is never inside.
 */
function liesBetween(value: unknown, bounds: string) {
  const [least, most] = bounds.split(',')
  const number = Number(value)
  return (
    !ULMBase.isEmpty(value) &&
    (ULMBase.isEmpty(least) || number >= Number(least)) &&
    (ULMBase.isEmpty(most) || number <= Number(most))
  )
}

function passes(row: Row, entry: IndexEntry, record: Row) {
  const wanted = record[entryName(entry)]
  if (!isFuzzy(entry) || ULMBase.isEmpty(wanted)) return true
  const value = row[entryName(entry)]
  const isRange = typeof entry !== 'string' && entry.rangNumber
  return isRange ? liesBetween(value, String(wanted)) : String(value ?? '').includes(String(wanted))
}

/** A query as the database can walk it. */
function plan(store: IDBObjectStore, { spec, record, page, excluded = [] }: IndexQuery) {
  const fields = getIndexKeyList(spec.index, record)
  const isTested = hasIndexFuzzy(spec.index) || excluded.length > 0
  // The numbering fields cut the page, so that its rows alone are read; tests upset their count.
  const isNumbered =
    !hasIndexFuzzy(spec.index) && fields.length > 1 && fields.some((field) => record._orderBy.includes(field))
  const [start = 0, end = Infinity] = page
  // On numbered fields a page of [20, 40] becomes 20 to 39 in the key range, and `start` and `end`
  // open up to 0 and Infinity, or the page would be cut twice.
  return {
    index: store.index(fields.join()),
    range: getIndexKeyRange(spec, record, isNumbered && page.length ? [start, end - 1] : []),
    isTested,
    start: isNumbered ? 0 : start,
    end: isNumbered ? Infinity : end,
  }
}

/** Hands every row of the query's page to `visit`, in the model's direction. */
export async function walkIndex(store: IDBObjectStore, query: IndexQuery, visit: (row: Row) => void) {
  const { spec, record, excluded } = query
  const { index, range, isTested, start, end } = plan(store, query)
  // `getAll` goes forwards only and knows no offset: for [20, 40] it reads 40 rows and drops the
  // first 20.
  if (!isTested && record._direction === 'next') {
    const rows: Row[] = await answerOf(index.getAll(range, end === Infinity ? undefined : end))
    return rows.slice(start).forEach(visit)
  }
  const left = new Set(excluded)
  let place = 0
  await eachPlace(index.openCursor(range, record._direction), ({ value, primaryKey }) => {
    if (place >= end) return false
    if (left.has(primaryKey) || !spec.index.every((entry) => passes(value, entry, record))) return true
    // Only rows that passed advance `place`, so the page counts matches, not entries visited.
    if (place++ >= start) visit(value)
  })
}

export async function countIndex(store: IDBObjectStore, query: IndexQuery) {
  const { index, range, isTested, start, end } = plan(store, query)
  // With 25 rows, [20, 40] gives min(40, 25) - 20 = 5; a page beyond the last row gives 0 instead
  // of a negative count.
  if (!isTested) return Math.max(0, Math.min(end, await answerOf(index.count(range))) - start)
  let count = 0
  await walkIndex(store, query, () => count++)
  return count
}

export interface Neighbours {
  prev?: Row
  next?: Row
}

export async function findNeighbours(
  store: IDBObjectStore,
  query: IndexQuery,
  key: IDBValidKey,
): Promise<Neighbours> {
  const { index, range } = plan(store, query)
  const keys = await answerOf(index.getAllKeys(range))
  if (query.record._direction === 'prev') keys.reverse()
  // `indexOf` compares strictly, so the key must have its stored type: '7' does not find 7.
  const place = keys.indexOf(key)
  if (place < 0) return {}
  const rowAt = (at: number) => (keys[at] === undefined ? undefined : answerOf<Row>(store.get(keys[at])))
  return { prev: await rowAt(place - 1), next: await rowAt(place + 1) }
}
