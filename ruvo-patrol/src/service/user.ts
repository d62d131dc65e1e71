import { tellFailure, ulmic } from '#framework'
import { needUser, type UserInfo } from '#shared'
import { launchValue, putLaunchValues } from './launchValues'
import { resultOf } from './server'

/** Who works here. Nothing is made in the name of somebody unknown. */
export async function currentUser(): Promise<UserInfo> {
  const known = (): UserInfo => ulmic.store.getters['tolvar/userInfo'] ?? {}
  if (!known().sysUserId) await needUser()
  if (!known().sysUserId) throw new Error('未获取到用户信息，请稍后重试')
  return known()
}

export type Right =
  'hideAlbumSelection' | 'showCreatTask' | 'showCreatEvent' | 'showTips' | 'hideCareDetail' | 'hideCareForm'

/** What the user may do and see. A launch value that was never written reads as the empty text. */
export type Rights = Partial<Record<Right, boolean>> | ''

/** Asks what the user may do. Without an answer the last one holds: a lost request must not lift a ban. */
export async function renewRights() {
  const jurisdiction = await resultOf<Rights | null>('/app/getJurisdiction').catch(tellFailure)
  if (jurisdiction) await putLaunchValues({ jurisdiction })
}

export const userRights = () => launchValue<Rights>('jurisdiction')

export const hasRight = (rights: Rights, right: Right) => !!rights && rights[right] === true
