import { answerOf, eachPlace } from './idb'
import { getIndexKeyList } from './indexes'
import { getDataModelKey, isMadeForKey, setKey, type Row } from './keys'
import type { IndexSpec } from '../types'

interface PhysicalIndex {
  fields: string[]
  unique?: boolean
}

/** What a record asks of its store: the declared indexes, and the one that serves it as a query. */
export interface Schema {
  record: Row
  keyField: string
  indexes: PhysicalIndex[]
}

export function schemaFor(record: Row, query?: IndexSpec): Schema {
  const { _indexs, _orderBy } = record
  const declared = _indexs.map(({ index, unique }) => ({
    fields: getIndexKeyList(index, { _orderBy }),
    unique,
  }))
  const asked = query ? [{ fields: getIndexKeyList(query.index, record) }] : []
  return {
    record,
    keyField: getDataModelKey(record),
    indexes: [...declared, ...asked].filter(({ fields }) => fields.length > 0),
  }
}

const hasIndex = (store: IDBObjectStore, { fields }: PhysicalIndex) =>
  store.indexNames.contains(fields.join())

export const fits = (store: IDBObjectStore, { keyField, indexes }: Schema) =>
  store.keyPath === keyField && indexes.every((index) => hasIndex(store, index))

async function hasTwins(index: IDBIndex) {
  let last: IDBValidKey | undefined
  let found = false
  await eachPlace(index.openKeyCursor(), ({ key }) => {
    found = last !== undefined && indexedDB.cmp(last, key) === 0
    last = key
    return !found
  })
  return found
}

/** Rows that already clash would make the upgrade fail: their index can't be unique. */
async function createIndex(store: IDBObjectStore, { fields, unique }: PhysicalIndex) {
  const name = fields.join()
  const keyPath = fields.length > 1 ? fields : fields[0]
  const index = store.createIndex(name, keyPath)
  if (!unique) return
  if (await hasTwins(index)) return console.log('已有重复数据，索引不设为唯一：', store.name, name)
  store.deleteIndex(name)
  store.createIndex(name, keyPath, { unique })
}

/** A cursor would go back and forth once a row, which takes seconds where this takes a moment. */
const ROWS_AT_ONCE = 1000

async function eachRow(store: IDBObjectStore, visit: (row: Row) => void) {
  let left: IDBKeyRange | undefined
  for (;;) {
    const rows: Row[] = await answerOf(store.getAll(left, ROWS_AT_ONCE))
    if (!rows.length) return
    left = IDBKeyRange.lowerBound(rows.at(-1)![store.keyPath as string], true)
    rows.forEach(visit)
  }
}

/** Moves the rows to their new keys. It is all one transaction: a failure leaves the old store as it was. */
async function updateObjectStoreKeyPath(old: IDBObjectStore, { record, keyField }: Schema) {
  const { name, keyPath } = old
  const { db } = old.transaction
  console.log('主键变更', name, keyPath, keyField)
  old.name = `${name} (old)`
  const store = db.createObjectStore(name, { keyPath: keyField })
  await eachRow(old, (row) => {
    if (isMadeForKey(row, keyPath as string)) delete row[keyPath as string]
    row._keyPath = record._keyPath
    setKey(row)
    store.put(row)
  })
  db.deleteObjectStore(old.name)
  return store
}

/** The upgrade step: makes the store as the schema asks for it. */
export async function upgradeStore(transaction: IDBTransaction, schema: Schema) {
  const { db } = transaction
  const { _storeName } = schema.record
  const known = db.objectStoreNames.contains(_storeName)
  let store = known
    ? transaction.objectStore(_storeName)
    : db.createObjectStore(_storeName, { keyPath: schema.keyField })
  if (store.keyPath !== schema.keyField) store = await updateObjectStoreKeyPath(store, schema)
  for (const index of schema.indexes) {
    if (!hasIndex(store, index)) await createIndex(store, index)
  }
}
