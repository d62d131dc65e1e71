import { makeModule } from '#framework'
import type { TenantFlagMap } from '#ui'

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

export interface CommonState {
  tabIndex: number
  /** Set by a login: the next display of the home screen asks the servers for everything. */
  firstTimeToHomePage: boolean
  userInfo: UserInfo
  tenantInfo: TenantInfo
  tenantFlag: TenantFlagMap
}

const noUser = (): UserInfo => ({
  mobile: '',
  departmentId: '',
  departmentDesc: '',
  opId: '',
  accountType: '',
  sysUserId: '',
  userName: '',
  jobNumber: '',
  systemCode: '',
})

const noTenant = (): TenantInfo => ({
  tenantId: '',
  tenantName: '',
  logo: '',
  defaultHeadImage: '',
  printDevice: '',
})

export const commonStore = makeModule<CommonState>({
  tabIndex: { mutation: 'APP_TAB_INDEX', initial: () => 0 },
  firstTimeToHomePage: { mutation: 'FIRSTTIMETOHOMEPAGE', initial: () => false },
  userInfo: { mutation: 'APP_USERINFO', initial: noUser },
  tenantInfo: { mutation: 'APP_TENANTINFO', initial: noTenant },
  tenantFlag: { mutation: 'TENANT_FLAG', initial: () => ({}) },
})
