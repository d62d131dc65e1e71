/*
 * Opens the IndexedDB database from inside the page and counts the records of one object store,
 * closing its own connection before the number goes back to the test.
 */
import type { Page } from '@playwright/test'

/** How many records, or rectifications, wait on the device. */
export const drafts = (page: Page, store = 'TaskRecordCacheModel') =>
  page.evaluate(async (storeName) => {
    const names = (await indexedDB.databases()).map(({ name }) => name!)
    // Opening without a version takes the database as it stands, so counting starts no upgrade.
    const request = indexedDB.open(names.find((name) => name.includes('safechecknew'))!)
    await new Promise((done) => (request.onsuccess = done))
    const count = request.result.transaction(storeName).objectStore(storeName).count()
    await new Promise((done) => (count.onsuccess = done))
    request.result.close()
    return count.result
  }, store)
