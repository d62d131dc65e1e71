/*
 * The Vuex module with the state that the common screens share: the user, the tenant, its switches
 * and the chosen tab. `makeModule` gets a mutation name and a starting value for each field, and
 * one hand-written action is added that also reaches into the `ulmic` module.
 */
import { makeModule } from '#framework'
import type { TenantInfo, UserInfo } from '#shared'
import { flagExtra, type TenantFlagMap } from '#ui'
import type { ActionContext } from 'vuex'

export interface CommonState {
  tabIndex: number
  /** Set by a login: the next display of the home screen asks the servers for everything. */
  firstTimeToHomePage: boolean
  userInfo: UserInfo
  tenantInfo: TenantInfo
  tenantFlag: TenantFlagMap
}

/**
 * A function, so that each call gives a fresh object and no two states share one.
 */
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

const store = makeModule<CommonState>({
  tabIndex: { mutation: 'APP_TAB_INDEX', initial: () => 0 },
  firstTimeToHomePage: { mutation: 'FIRSTTIMETOHOMEPAGE', initial: () => false },
  userInfo: { mutation: 'APP_USERINFO', initial: noUser },
  tenantInfo: { mutation: 'APP_TENANTINFO', initial: noTenant },
  tenantFlag: { mutation: 'TENANT_FLAG', initial: () => ({}) },
})

/** The common switches bring the settings of the watermark on every photo. */
function setTenantFlag({ commit }: ActionContext<CommonState, any>, flags: TenantFlagMap) {
  // The new switches replace the old ones as a whole; nothing is merged.
  commit('TENANT_FLAG', flags)
  const { color, fontSize } = flagExtra(flags, 'uploadPhotoExtendConfigFlag').watermark ?? {}
  const set = (mutation: string, value: unknown) =>
    value && commit(`ulmic/${mutation}`, value, { root: true })
  // Empty or zero values are skipped, so the earlier setting stays. The mutations belong to
  // `ulmic`, hence `root: true` in `set`.
  set('ULMIC_WATERMARK_COLOR', color)
  set('ULMIC_WATERMARK_SIZE_ANDRIOD', fontSize?.Android)
  set('ULMIC_WATERMARK_SIZE_IOS', fontSize?.IOS)
}

export const commonStore = { ...store, actions: { ...store.actions, setTenantFlag } }
