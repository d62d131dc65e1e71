import { ulmic } from '../runtime'

/** The store starts with empty records: only one that names its user or tenant has been loaded. */
export const isUserLoaded = () => !!ulmic.store.state.tolvar?.userInfo?.sysUserId
export const isTenantLoaded = () => !!ulmic.store.state.tolvar?.tenantInfo?.tenantId
