import type { IndexSpec } from '../types'
import { openDatabase } from './idb'
import type { Row } from './keys'
import { fits, schemaFor, upgradeStore } from './schema'

/** Other pages may bring the schema up to date at the same time; in the end someone must get through. */
const MAX_ATTEMPTS = 5

/**
 * One database and its schema, which grows while it is in use: what a record or a query lacks is made by
 * opening the database anew at its next version.
 */
export class Connection {
  private db?: IDBDatabase

  constructor(readonly name: string) {}

  close() {
    this.db?.close()
    this.db = undefined
  }

  private async open(version?: number, upgrade?: (transaction: IDBTransaction) => Promise<void>) {
    this.close()
    const db = await openDatabase(this.name, version, upgrade)
    const forget = () => {
      db.close()
      if (this.db === db) this.db = undefined
    }
    // Another page wants a newer version, and waits until nobody holds this one.
    db.onversionchange = forget
    db.onclose = forget
    this.db = db
    return db
  }

  /** The record's store in a new transaction, with all that the record, or the query, asks of it. */
  async begin(record: Row, options: { write?: IDBTransactionDurability; query?: IndexSpec } = {}) {
    const name = record._storeName
    const schema = schemaFor(record, options.query)
    const mode = options.write ? 'readwrite' : 'readonly'
    let problem: unknown
    for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt++) {
      try {
        // A database that is new has the store from its first version on.
        const upgrade = (transaction: IDBTransaction) => upgradeStore(transaction, schema)
        const db = this.db ?? (await this.open(undefined, upgrade))
        if (db.objectStoreNames.contains(name)) {
          const store = db.transaction(name, mode, { durability: options.write }).objectStore(name)
          if (fits(store, schema)) return store
        }
        await this.open(db.version + 1, upgrade)
      } catch (error) {
        // The web view has dropped the connection, or another page has been faster: once more from the start.
        if (!['InvalidStateError', 'VersionError'].includes((error as Error).name)) throw error
        this.close()
        problem = error
      }
    }
    throw problem ?? new Error(`离线数据表无法更新：${name}`)
  }
}
