import { askServer } from '#framework'
import type { Id } from '../record/types'

export interface Inspector {
  sysUserId: Id
  sysUserName: string
}

/** All who inspect, by their ids, in the server's order. */
export async function loadInspectors() {
  const { result } = await askServer<Inspector[] | null>({
    url: '/safecheck/mobile/user/getSafeCheckUserList',
  })
  return new Map((result ?? []).map((person) => [String(person.sysUserId), person]))
}
