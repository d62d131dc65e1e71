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

/** What is missing leaves no empty brackets behind. */
export const nameAndNumber = ({ custName, userNo }: Pick<UserAddrInfo, 'custName' | 'userNo'>) =>
  `${custName ?? ''}${userNo ? ` (${userNo})` : ''}`
