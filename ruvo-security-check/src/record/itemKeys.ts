import type { Id } from './types'

/** Ids of items hold no "-". */
export const joinKey = (id: Id, sortNo: number) => `${id}-${sortNo}`

export function splitKey(key: string) {
  const [id, sortNo = '0'] = key.split('-')
  return { id, sortNo: Number(sortNo) }
}
