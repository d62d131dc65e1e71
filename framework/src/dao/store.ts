import type { DaoResult, ModelDescription } from '../types'
import { ULMDataDao } from './index'
import type { Row } from './keys'
import { describeModel, type ModelClass } from './model'
import type { Neighbours } from './query'

type Model = ModelClass | ModelDescription

export interface FindOptions {
  /** [start, end], without `end`. */
  page?: number[]
  /** Keys of rows to leave out. */
  excluded?: unknown[]
}

/** The result of one operation of the database; its failure is an exception. */
async function resultOf<T>(operate: (cb: (result?: DaoResult<any>) => void) => void) {
  const answer = await new Promise<DaoResult<T> | undefined>(operate)
  if (answer && !answer.success) throw new Error(answer.msg)
  return answer?.result as T
}

/**
 * The on-device database with promises, which fail when the database does. It stays with the package and the user
 * of the moment of this call, whoever is on screen later. Another database is given as its `ULMDataDao`.
 */
export function openStore(place: string | ULMDataDao = '', sysUserId = '') {
  const opened = new Promise<ULMDataDao>((resolve) =>
    typeof place === 'string' ? ULMDataDao.getInstance(resolve, place, sysUserId) : resolve(place),
  )
  const run = async <T>(operate: (dao: ULMDataDao, cb: (result?: DaoResult<any>) => void) => void) => {
    const dao = await opened
    return resultOf<T>((cb) => operate(dao, cb))
  }
  const queryOf = (model: Model, query: object): Row => ({ ...query, ...describeModel(model) })

  return {
    /** The record with this one's key. */
    get: <T = Row>(record: object) => run<T | undefined>((dao, cb) => dao.get(record, cb)),
    /** Adds the record, or replaces the one with its key. */
    put: (record: object) => run<void>((dao, cb) => dao.update(record, cb)),
    /** In one transaction, for what could be downloaded again. */
    putAll: (model: Model, records: object[]) => run<void>((dao, cb) => dao.updateAll(model, records, cb)),
    delete: (record: object) => run<void>((dao, cb) => dao.delete(record, cb)),
    /**
     * All records, or those that answer a query: it has exactly the fields of one declared index, and the empty
     * text stands for any value.
     */
    find: <T = Row>(model: Model, query?: object, { page, excluded }: FindOptions = {}) =>
      run<T[]>((dao, cb) =>
        query
          ? dao.getFromIndex(Object.keys(query), queryOf(model, query), cb, page, '', excluded)
          : dao.getAll(model, cb, page && [page[0], page[1] - 1]),
      ),
    /** How many records `find` gives. */
    count: (model: Model, query?: object, { page, excluded }: FindOptions = {}) =>
      run<number>((dao, cb) =>
        query
          ? dao.getCountFromIndex(Object.keys(query), queryOf(model, query), cb, page, excluded)
          : dao.getCountFromAll(model, cb),
      ),
    /** Deletes what `find` gives, and answers it. */
    deleteFound: <T = Row>(model: Model, query: object) =>
      run<T[]>((dao, cb) => dao.deleteFromIndex(Object.keys(query), queryOf(model, query), cb)),
    /** The records before and after one of those that `find` gives. */
    neighbours: (model: Model, query: object, current: object) =>
      run<Neighbours>((dao, cb) =>
        dao.getNextAndPrevFromIndex(Object.keys(query), queryOf(model, query), cb, current),
      ),
  }
}

export type Store = ReturnType<typeof openStore>
