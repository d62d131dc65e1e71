import type { IndexEntry, IndexSpec } from '../types'
import type { Row } from './keys'

export const entryName = (entry: IndexEntry) => (typeof entry === 'string' ? entry : entry.key)

export const isFuzzy = (entry: IndexEntry) => typeof entry !== 'string' && !!entry.fuzzy

export const hasIndexFuzzy = (entries: IndexEntry[]) => entries.some(isFuzzy)

/**
 * The fields of the physical index that serves a record, in their order: those with a value, then the numbering
 * fields, then those that may be anything. So the rows of one query lie side by side, in the server's order.
 */
export function getIndexKeyList(entries: IndexEntry[], record: Pick<Row, '_orderBy'> & Record<string, any>) {
  const group = (field: string) => (record._orderBy.includes(field) ? 1 : record[field] === '' ? 2 : 0)
  return entries
    .filter((entry) => !isFuzzy(entry))
    .map(entryName)
    .sort((a, b) => group(a) - group(b) || (a < b ? -1 : 1))
}

const namesOf = (fields: string[]) => [...fields].sort().join()

/** The declared index with exactly the fields of the query; of several the last. */
export function getIndexObjFromSearchIndex(
  keys: string[],
  { _indexs }: Pick<Row, '_indexs'>,
): IndexSpec | undefined {
  const wanted = namesOf(keys)
  return _indexs.filter(({ index }) => namesOf(index.map(entryName)) === wanted).at(-1)
}

/** Keys sort numbers before texts before lists: nothing lies below the one or above the other. */
const LOWEST = -Infinity
const HIGHEST: IDBValidKey = []

/**
 * The part of the physical index that answers a query: the empty text stands for any value, numbering fields
 * lie between the bounds. A single field must have the very value.
 */
export function getIndexKeyRange(
  { index }: IndexSpec,
  record: Row,
  [first = 0, last = Number.MAX_SAFE_INTEGER]: number[] = [],
) {
  const fields = getIndexKeyList(index, record)
  if (fields.length === 1) return IDBKeyRange.only(record[fields[0]])
  const bound = (order: number, any: IDBValidKey) =>
    fields.map((field) => {
      if (record._orderBy.includes(field)) return order
      return record[field] === '' ? any : record[field]
    })
  return IDBKeyRange.bound(bound(first, LOWEST), bound(last, HIGHEST))
}
