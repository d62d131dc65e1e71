import { ulmic } from '#framework'
import { needUser, type UserInfo } from '#shared'

/** Who works here. Nothing is made in the name of somebody unknown. */
export async function currentUser(): Promise<UserInfo> {
  const known = (): UserInfo => ulmic.store.getters['tolvar/userInfo'] ?? {}
  if (!known().sysUserId) await needUser()
  if (!known().sysUserId) throw new Error('未获取到用户信息，请稍后重试')
  return known()
}
