/** Addresses and codes of the build that single products read; the entry fills them in. */
export interface ProductSettings {
  /** Where customers sign on their own phone, before "/#/sign?". */
  signingPage: string
  /** The host that shows a customer's bills, before "/userView/". */
  billView: string
  /** The server that writes IC cards; ends in "/cardserverweb/". */
  cardServer: string
  /** The code by which the heat stations' devices are asked for. */
  heatStationProduct: string
  /** Where the patrol's map looks for places when it doesn't know its own city. */
  mapCity: string
  /** The request that gives a project's budget; without it there is none to be seen. */
  budgetPath: string
  /** The request that tells who has handed a rectification over to whom; without it nobody can look. */
  transfersPath: string
  /** The requests that take meter reading's photos: one for those that wait for their record, one for the others. */
  meterCachePhotoPath: string
  meterAppPhotoPath: string
}

export const productSettings: ProductSettings = {
  signingPage: '',
  billView: '',
  cardServer: '',
  heatStationProduct: '',
  mapCity: '',
  budgetPath: '',
  transfersPath: '',
  meterCachePhotoPath: '',
  meterAppPhotoPath: '',
}

export function setProductSettings(given: Partial<ProductSettings>) {
  Object.assign(productSettings, given)
}
