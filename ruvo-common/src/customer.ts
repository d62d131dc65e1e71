/** One address of a gas customer, as the customer search finds it. */
export interface UserAddrInfo {
  custName?: string
  userNo: string
  contactPhone?: string
  addrDes?: string
  addressId?: string
  userTypeDes?: string
  idcardNo?: string
  /** "1": insured. */
  insureFlag?: string
  insureFlagDesc?: string
  insureDate?: string
  insuranceExpireDate?: string
}
