/*
 * Helpers for tests of the database: they make models on the spot, turn the callbacks of the data
 * access object into promises, and set the user.
 */
import { ulmic } from '../runtime'
import type { DaoResult, IndexSpec } from '../types'
import { ULMDataDao, ULMDataModel } from './index'
import type { Row } from './keys'

interface Layout {
  key?: any
  indexs?: IndexSpec[]
  order?: string[]
  direction?: 'next' | 'prev'
}

/** A model made for a test. */
export const makeModel = (
  name: string,
  { key = 'id', indexs = [], order = [], direction = 'next' }: Layout = {},
) =>
  class extends ULMDataModel {
    /**
     * Static fields shadow the inherited static methods and close over the arguments, so each call
     * gives an independent model.
     */
    static override getStoreName = () => name
    static override getKeyPath = () => key
    static override getIndexs = () => indexs
    static override getOrderBy = () => order
    static override getDirection = () => direction
  }

export const open = (prefixName: string, user?: string) =>
  new Promise<ULMDataDao>((resolve) => ULMDataDao.getInstance(resolve, prefixName, user))

/**
 * Resolves for a failed operation too, so that a test can look at `success` and `msg` itself.
 */
export const answer = <T = any>(operate: (cb: (result: any) => void) => void) =>
  new Promise<DaoResult<T>>((resolve) => operate(resolve))

/** The rows without what the database adds to them. */
export const plain = (rows: Row[]) =>
  rows.map((row) => Object.fromEntries(Object.entries(row).filter(([key]) => !key.startsWith('_'))))

export const login = (user: string) => ulmic.store.commit('ulmic/ULMIC_SYS_USERID', user)
