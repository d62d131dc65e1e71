/** Addresses and texts of the build that only the common screens use; the entry fills them in. */
export interface CommonSettings {
  /** The online-service chat of production builds, and that of all others. */
  chatProduction: string
  chatTesting: string
  /** The tenant's filing text at the foot of the login, and the government's site for it. */
  filingText: string
  filingSite: string
  /** The web portal with the employees' cards: of production builds, of all others; and the key of its links. */
  portalProduction: string
  portalTesting: string
  cardLinkKey: string
  /** The request for one application with its decisions. */
  approvalPath: string
}

export const settings: CommonSettings = {
  chatProduction: '',
  chatTesting: '',
  filingText: '',
  filingSite: '',
  portalProduction: '',
  portalTesting: '',
  cardLinkKey: '',
  approvalPath: '/tolvar/user/apply/detail',
}

export function setCommonSettings(given: Partial<CommonSettings>) {
  Object.assign(settings, given)
}
