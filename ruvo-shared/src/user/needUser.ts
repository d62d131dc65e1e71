import { isTenantLoaded, isUserLoaded, needFlags, ulmic } from '#framework'
import { getUserInfo, recallUser } from './userInfo'

/**
 * Makes sure that the store knows who works here, for which utility, and the common switches: a reload of the page has
 * emptied it. The device knows them still, so nobody waits for a network. Resolves whatever the outcome.
 */
export async function needUser() {
  if (!ulmic.store.state.ulmic.opId) return
  const isKnown = async () => (isUserLoaded() && isTenantLoaded()) || recallUser()
  await Promise.all([isKnown().then((known) => known || getUserInfo(false)), needFlags('tolvar')])
}
