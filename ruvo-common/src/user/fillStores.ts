import { isTenantLoaded, isUserLoaded, needFlags, ulmic } from '#framework'
import { getUserInfo } from './userInfo'

/** After a reload of the page no home screen has filled the stores yet; the device still holds the answers. */
export async function fillStores() {
  if (!ulmic.store.state.ulmic.opId || (isUserLoaded() && isTenantLoaded())) return
  await Promise.all([getUserInfo(false), needFlags('tolvar')])
}
