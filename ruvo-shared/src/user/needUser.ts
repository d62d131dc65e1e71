import { isTenantLoaded, isUserLoaded, needFlags, ulmic } from '#framework'
import { getUserInfo } from './userInfo'

/**
 * Makes sure that the store knows who works here, for which utility, and the common switches: after a reload of the
 * page no home screen has loaded them. Resolves whatever the outcome.
 */
export async function needUser() {
  if (!ulmic.store.state.ulmic.opId) return
  const isKnown = isUserLoaded() && isTenantLoaded()
  await Promise.all([isKnown || getUserInfo(false), needFlags('tolvar')])
}
