/** A request's answer. Await nothing else inside a transaction: an idle one ends by itself. */
export function answerOf<T>(request: IDBRequest<T>) {
  return new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

export function endOf(transaction: IDBTransaction) {
  return new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onabort = () => reject(transaction.error ?? new Error('数据库操作已中止'))
  })
}

/** Leads a cursor on, past the first `skipped` places in one step, until `visit` answers false. */
export function eachPlace<C extends IDBCursor>(
  request: IDBRequest<C | null>,
  visit: (cursor: C) => boolean | void,
  skipped = 0,
) {
  return new Promise<void>((resolve, reject) => {
    request.onerror = () => reject(request.error)
    request.onsuccess = () => {
      const cursor = request.result
      if (!cursor) return resolve()
      try {
        if (skipped) cursor.advance(skipped)
        else if (visit(cursor) === false) resolve()
        else cursor.continue()
        skipped = 0
      } catch (error) {
        reject(error)
      }
    }
  })
}

/** How long a page that holds on to an older version of the database is waited for. */
const OPEN_TIMEOUT = 5000

/** Opens a database at a version, else at the one it has. An upgrade that fails leaves everything as it was. */
export function openDatabase(
  name: string,
  version?: number,
  upgrade?: (transaction: IDBTransaction) => Promise<void>,
) {
  return new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open(name, version)
    let failure: unknown
    let isLate = false
    const timer = setTimeout(() => {
      isLate = true
      reject(new Error('数据库被其他页面占用，请关闭其他页面后重试'))
    }, OPEN_TIMEOUT)

    request.onupgradeneeded = () => {
      clearTimeout(timer)
      upgrade?.(request.transaction!).catch((error) => {
        failure = error
        request.transaction?.abort()
      })
    }
    request.onsuccess = () => {
      clearTimeout(timer)
      if (isLate) request.result.close()
      else resolve(request.result)
    }
    request.onerror = () => {
      clearTimeout(timer)
      reject(failure ?? request.error)
    }
  })
}
