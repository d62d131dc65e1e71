import type { Id } from '../record/types'
import { call } from './server'

export interface Inspector {
  sysUserId: Id
  sysUserName: string
}

/** All who inspect, by their ids, in the server's order. */
export async function loadInspectors() {
  const { result } = await call<Inspector[] | null>('user/getSafeCheckUserList')
  return new Map((result ?? []).map((person) => [String(person.sysUserId), person]))
}
