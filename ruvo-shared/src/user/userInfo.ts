import { askServer, DEVICE_WIDE, tellFailure, ulmic, ULMStorage, type RequestFailure } from '#framework'
import type { TenantInfo, UserInfo } from './types'

/** A tenant with several printer types sends a map by department, with a fallback under "default". */
export function printerOf(printDevice: string, department = ''): string {
  if (!printDevice.includes('default')) return printDevice
  const byDepartment = JSON.parse(printDevice)
  return byDepartment[department] ?? byDepartment.default
}

/** Remembers who has worked on this device: their unsent records are found by it. */
export function addSysUserId(sysUserId: string) {
  ULMStorage.getSavedValue(
    'sysUserIdList',
    (saved: unknown, ok) => {
      // A list that can't be read now is still there.
      if (!ok) return
      const known = Array.isArray(saved) ? saved : []
      if (!known.includes(sysUserId)) known.push(sysUserId)
      ULMStorage.putSavedValue('sysUserIdList', known, undefined, DEVICE_WIDE)
    },
    DEVICE_WIDE,
  )
}

/** Saves who works here, unless someone else has logged in on another tab: what is saved is his by then. */
function save(userInfo: UserInfo, tenantInfo: Partial<TenantInfo>) {
  ULMStorage.getSavedValue(
    'opId',
    (saved) => {
      if (saved && saved !== ulmic.store.state.ulmic.opId) return
      const keys = ['userInfo', 'sysUserId', 'tenantInfo']
      ULMStorage.putSavedValue(keys, [userInfo, userInfo.sysUserId, tenantInfo], undefined, DEVICE_WIDE)
      ULMStorage.putSavedValue('printDevice', tenantInfo.printDevice ?? '')
    },
    DEVICE_WIDE,
  )
}

/** Whoever was logged in still is, with and without a network. Answers whether the device knows him. */
export const recallUser = () =>
  new Promise<boolean>((resolve) =>
    ULMStorage.getSavedValue(
      ['userInfo', 'tenantInfo'],
      (saved) => {
        const [userInfo, tenantInfo] = Array.isArray(saved) ? saved : []
        const { sysUserId } = ulmic.store.state.ulmic
        if (!sysUserId || userInfo?.sysUserId !== sysUserId) return resolve(false)
        keep(userInfo, tenantInfo || undefined)
        resolve(true)
      },
      DEVICE_WIDE,
    ),
  )

function keep(userInfo: UserInfo, tenantInfo?: TenantInfo) {
  const { store } = ulmic
  const { sysUserId, department } = userInfo
  store.dispatch('tolvar/setUserInfo', userInfo)
  store.dispatch('tolvar/setTenantInfo', tenantInfo ?? {})
  store.commit('ulmic/ULMIC_SYS_USERID', sysUserId)
  addSysUserId(sysUserId)

  const printDevice = tenantInfo?.printDevice ?? ''
  save(userInfo, tenantInfo ?? {})
  const printer = printerOf(printDevice, department)
  if (printer !== printDevice) {
    store.dispatch('tolvar/setTenantInfo', { ...tenantInfo, printDevice: printer })
  }
}

/** Loads who is logged in, and answers whether the password is due for a change. */
export async function getUserInfo(force: boolean) {
  try {
    const { result } = await askServer({ url: '/tolvar/user/getUserInfo', prefixName: 'tolvar', force })
    keep(result.userInfo, result.tenantInfo)
    return result.userInfo.passwordOverdueFlag === '1'
  } catch (failure) {
    if ((failure as RequestFailure).response || !(await recallUser())) tellFailure(failure)
    return false
  }
}
