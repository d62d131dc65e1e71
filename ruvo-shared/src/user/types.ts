/** The logged-in user as the server sends the record. */
export interface UserInfo {
  mobile: string
  departmentId: string
  departmentDesc: string
  opId: string
  accountType: string | number
  sysUserId: string
  userName: string
  jobNumber: string
  systemCode: string
  accountNo?: string
  department?: string
  companyName?: string
  headImg?: string
  /** "1" when the password is due for a change. */
  passwordOverdueFlag?: string
}

export interface TenantInfo {
  tenantId: string
  tenantName: string
  logo: string
  defaultHeadImage: string
  /** The receipt printer's type, or a map from department to type as JSON text. */
  printDevice: string
  payQRCodeLogo?: string
}
