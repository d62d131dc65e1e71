import type { DaoResult } from '../types'

type DaoCallback<T = any> = (result: DaoResult<T>) => void

/** The offline database of one package and user. */
export class ULMDataDao {
  static getInstance(_cb: (dao: ULMDataDao) => void, _prefixName?: string, _sysUserId = '') {}
  static destroyAllInstance(cb?: () => void) {
    cb?.()
  }
  update(_record: object, _cb?: DaoCallback, _direct = false) {}
}
