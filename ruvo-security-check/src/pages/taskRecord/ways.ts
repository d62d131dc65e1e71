/*
 * Works out where to go from a household's record and with which parameters. Each function takes
 * the visit and returns a Way without navigating itself; undefined means that a toast has told the
 * reason and the screen stays. toMeterReading is the one that has to be awaited, because it deals
 * with the signature before leaving.
 */
import { toast, ulmic } from '#framework'
import { PRODUCT_CODE } from '../../forms/switches'
import { isOffline, tenantFlags } from '../../state'
import { leaveSignature } from './handOff'
import { accessTo, isEditable, type Inspection } from './visit'

/** Another screen for the same customer, or a page outside the app. */
export type Way =
  | { url: string }
  | {
      name: string
      params: Record<string, any>
      /** The time on the other screen is worked for this record too. */
      isTimed?: boolean
    }

/** What the customer search is opened for. */
const SEARCHES = { pay: '1', insure: '2' }
const METER_READ_AT_CHECK = 3
const CHECK = 2

export function toNewOrder({ item }: Inspection): Way {
  // The defaults replace undefined but not null, so a null from the server is passed on as it is.
  const { userName = '', userNo = '', addressDesc = '', mobile = '' } = item
  const customer = { userName, userNo, addressDesc, mobile }
  return { name: 'WOCreateOrder', params: { workorderId: 1, orderType: 4, ...customer } }
}

export async function toMeterReading(visit: Inspection): Promise<Way | undefined> {
  // Checked before leaveSignature, so a refusal offline leaves the signature alone.
  if (isOffline()) return void toast.fail('离线状态不支持抄表')
  await leaveSignature(visit, isEditable(visit))
  const { userNo } = visit.item
  const params = { productCode: PRODUCT_CODE, sourceType: METER_READ_AT_CHECK, userNo }
  return { name: 'MRTaskRecord', params }
}

export function toSearch({ item }: Inspection, kind: keyof typeof SEARCHES): Way {
  // The keys are what the other screen receives, spelling included, so they can't be corrected
  // here alone. The kind 'insure' is sent as type '2'.
  const params = { userNo: item.userNo, isHideSearch: true, isJumpDeailPage: true, type: SEARCHES[kind] }
  return { name: 'COSearchUserList', params, isTimed: true }
}

export const toPayments = ({ item }: Inspection): Way => ({
  name: 'COArrearsHistory',
  params: { userNo: item.userNo },
  isTimed: true,
})

export function toFlowmeters(visit: Inspection): Way {
  const { userNo, taskRecordId, addressId, userName, mobile, addressDesc } = visit.item
  // The customer travels as one JSON string beside the plain ids; stringify drops the fields that
  // are undefined.
  const userInfo = JSON.stringify({ userNo, userName, mobile, addressDesc })
  const photoMaxCount = visit.photoCounts.flowmeterList
  const params = { isCanDoTask: accessTo(visit), userNo, taskRecordId, addressId, userInfo, photoMaxCount }
  return { name: 'SCFlowmeterStatistics', params, isTimed: true }
}

export function toDevices(visit: Inspection): Way {
  const { userNo, taskRecordId: businessId } = visit.item
  // isCanDoTask carries the access level, so a record that may only be read sends 2, not false.
  const params = { isCanDoTask: accessTo(visit), userNo, businessId, businessSourceType: CHECK }
  return { name: 'MRCollectionDorvan', params }
}

export function toInsurances({ item }: Inspection): Way | undefined {
  const { userNo } = item
  if (!userNo) return void toast.fail('用户号为空，不支持修改保险')
  return { name: 'COInsuranceList', params: { userNo } }
}

/**
 * Both screens get the same parameters; isCheck merely picks the name. Without a user number
 * neither is opened.
 */
export function toMaterials({ item }: Inspection, isCheck: boolean): Way | undefined {
  const { userNo, taskRecordId: businessId } = item
  if (!userNo) return void toast.show('用户号为空不支持该操作')
  const visit = { businessId, productCode: PRODUCT_CODE, businessType: '0' }
  return {
    name: isCheck ? 'COMaterialCheck' : 'COMaterialBind',
    params: { otherSyste: true, userNo, ...visit },
  }
}

export function toOrderHistory({ item }: Inspection): Way | undefined {
  const { userNo } = item
  if (!userNo) return void toast.show('用户号为空，未找到相关数据')
  const { extra } = tenantFlags().userHistoryOptInWorkorder
  // The flag's extra picks the target: 'new' opens a screen of the app, 'old' falls through to the
  // page built below, and anything else ends in a toast.
  if (extra === 'new') return { name: 'WOHistoryOrder', params: { userNo } }
  if (extra !== 'old') return void toast.show('功能暂未开发，敬请期待！')
  const { accountNo, accountType, sysUserId } = ulmic.store.state.tolvar.userInfo
  // Missing values are replaced by empty text because URLSearchParams would otherwise write the
  // word undefined into the address. It also escapes the values.
  const query = new URLSearchParams({
    opid: accountNo ?? '',
    accountType: accountType ?? '',
    sysUserId: sysUserId ?? '',
    version: String(ulmic.const.version ?? ''),
    safecheckUserNo: userNo,
  })
  return { url: `./ruvo-old-workorder/html/overview.html?${query}` }
}
