/*
 * Asks the server for the lists, templates and dictionaries that forms rely on, so that the
 * answers are kept on the device. Both downloads go through `keep`, and the first request that
 * fails ends the rest. Some requests depend on the tenant's flags.
 */
import { flagExtra, flagOn, type TenantFlagMap } from '#ui'
import { RECORD_DICT_TYPES, USER_DICT_TYPES } from '../../constants'
import { call } from '../server'

type Texts = [failed: string, unanswered: string]

/** Asks what a form will ask for, in the same words: offline only the very same question is answered. */
const keep = (path: string, [failed, unanswered]: Texts, params = {}) =>
  call(path, params, { force: true, mustKeep: true, texts: { failed, unanswered } })

/**
 * The types are copied, so the request holds an array of its own and not the shared constant.
 */
const dictionary = (dictTypes: number[]) =>
  keep('getDataDictionary', ['安检状态初始化失败,', '安检状态初始化超时'], { dictTypes: [...dictTypes] })

const inspectors = () => keep('user/getSafeCheckUserList', ['获取安检员列表失败', '获取安检员列表失败'])
const problems = () => keep('templet/getAllObject', ['获取安检模板失败,', '获取安检模板超时'])
const customerForm = () =>
  keep('templet/show', ['用户信息模板初始化失败,', '用户信息模板请求超时'], { templetCode: '1' })
const changeWays = () => keep('getChangeWayList', ['整改列表初始化失败,', '整改列表初始化超时'])

/** What inspections need beside their records, one after another. */
export async function downloadReference(flags: TenantFlagMap) {
  const hasStuff = flagOn(flags, 'safecheckMaterialFlowFlag')
  await inspectors()
  if (hasStuff) await keep('getStuffList', ['获取材料列表失败,', '获取材料列表超时'])
  await keep('templet/getAllDeviceCollection', ['获取采集模板失败,', '获取采集模板超时'])
  await problems()
  await customerForm()
  // Ways to pay matter only where materials are sold, and `payFlag` has to be exactly `true`: a
  // text such as "true" does not count.
  if (hasStuff && flagExtra(flags, 'safecheckMaterialFlowFlag').payFlag === true) {
    await keep('pay/getPayTypeList', ['获取支付方式失败,', '获取支付方式超时'])
  }
  if (flagOn(flags, 'safeNotifyFlag')) {
    await keep('getExcuteNotifyList', ['获取告知列表失败,', '获取告知列表超时'])
  }
  if (flagOn(flags, 'safeProtocolFlag')) await keep('getProtocol', ['获取签名协议失败', '获取签名协议失败'])
  await changeWays()
  // Only these two run side by side; if either fails, the whole download fails.
  await Promise.all([dictionary(RECORD_DICT_TYPES), dictionary(USER_DICT_TYPES)])
}

/** What rectifications need. */
export async function downloadRepairReference() {
  await inspectors()
  await problems()
  await customerForm()
  await changeWays()
  // Rectifications take the customer's dictionary types alone, without those of the inspection
  // record.
  await dictionary(USER_DICT_TYPES)
  await keep('problem/inspect/rectificationEnumList', ['督查字典初始化失败,', '督查字典初始化超时'])
}
