/*
 * Puts questions about the customer to the server beside the form and writes the answers into the
 * visit. lookAround starts the notices, the bought total and the goods without waiting, then
 * returns the promise of lookAtCustomer, which settles whether materials need checking. Queries
 * that go through look share one error handler, so a rejected one leaves its fields as they were.
 * The answers land in visit.item, except for totalProblem, stuffList and payTypeList, which sit on
 * the visit itself.
 */
import { askServer, type ResponseEnvelope } from '#framework'
import { materialText, wantsMaterialCheck, type Material } from '#shared'
import { findField, flagExtra, flagOn, TemplateFieldType, type TemplateField } from '#ui'
import { editable, hidden, PRODUCT_CODE } from '../../forms/switches'
import { isForced } from '../../record/entry'
import { offerNotices } from '../../record/stateRules'
import type { Stuff } from '../../record/types'
import type { Notice, WorkingRecord } from '../../record/workingRecord'
import { call } from '../../service/server'
import { tenantFlags } from '../../state'
import { isEditable, isFromHistory, stateOf, type Inspection } from './visit'

const ON_DUTY = '0'

/**
 * Searches the first group of the form and does nothing where the tenant's template lacks the
 * field. The changes are assigned after hidden(false), so they win where both set the same key.
 * The form has to be loaded by then.
 */
function show({ form }: Inspection, enName: string, changes: Partial<TemplateField> = {}) {
  const field = findField(form!.templatesObjs[0].templetDetailList, enName)
  if (field) Object.assign(field, hidden(false), changes)
}

/** What could not be found out is left out: nothing here keeps anybody from working. */
async function look<T>(question: Promise<ResponseEnvelope<T | null>>, take: (result: T) => void) {
  // The try also covers take, so an error while an answer is being written ends in the log too and
  // does not reach the caller. A null result skips take.
  try {
    const { result } = await question
    if (result) take(result)
  } catch (failure) {
    console.log(failure)
  }
}

const { clickField, textareaField } = TemplateFieldType

const arrears = (visit: Inspection) =>
  look<{ feeRecordCount?: number; feesTotal?: number }>(
    askServer({
      url: '/tolvar/paymentInfo/queryArrearsInfo',
      params: { userNo: visit.item.userNo },
      prefixName: 'tolvar',
    }),
    ({ feeRecordCount, feesTotal }) => {
      // Both numbers must be non-zero: 2 records with a total of 0 read as no arrears, and so does
      // a missing count, because Number(undefined) is NaN.
      const owes = !!Number(feeRecordCount) && !!Number(feesTotal)
      visit.item.arrearsInfo = owes ? `共欠费${feeRecordCount}笔，总金额${feesTotal}元` : '暂无欠费'
      const asLink = { type: clickField, ...editable(1, 1, 1) }
      show(visit, 'arrearsInfo', owes ? asLink : { type: textareaField, ...editable(0, 0, 0) })
    },
  )

const netHall = (visit: Inspection) =>
  look<{ netHallBindFlag?: unknown }>(
    call('record/queryUserAddressInfo', { userNo: visit.item.userNo }),
    ({ netHallBindFlag }) => {
      // Compared as text, so 1 and '1' both mean bound; a missing flag reads as not bound.
      visit.item.netHallBindValue = String(netHallBindFlag) === '1' ? '绑定' : '未绑定'
    },
  )

const attachments = (visit: Inspection) =>
  look<{ photoList?: WorkingRecord['attachmentList'] }>(
    call('queryMobilePicture', { userNo: visit.item.userNo }),
    ({ photoList }) => {
      if (!photoList?.length) return
      visit.item.attachmentList = photoList
      show(visit, 'attachmentList')
    },
  )

const visitOf = ({ item }: Inspection) => ({
  productCode: PRODUCT_CODE,
  businessType: ON_DUTY,
  businessId: item.taskRecordId,
})

const materials = (visit: Inspection) =>
  look<Material[]>(
    askServer({
      url: '/tolvar/mobile/queryUserMaterialList',
      params: { userNo: visit.item.userNo, ...visitOf(visit) },
      prefixName: 'tolvar',
    }),
    (rows) => {
      visit.item.commonMaterialBindInfo = materialText(rows)
    },
  )

/** Finds out about the customer what the record does not hold. Answers whether his materials are to be checked. */
async function lookAtCustomer(visit: Inspection) {
  const flags = tenantFlags()
  // Asked before the check for a user number, so it also runs for a household without one.
  attachments(visit)
  if (!visit.item.userNo) return false
  if (flagOn(flags, 'arrearsFunctionFlag') && !isFromHistory(visit)) arrears(visit)
  if (flagOn(flags, 'netHallBindFlag')) netHall(visit)
  if (!isEditable(visit) || !flagOn(flags, 'materialBindAndScanInspectFlag')) return false
  // Waited for, unlike the queries above, so the material text is settled before the check is
  // decided. A failure is swallowed by look, and the decision is still made.
  await materials(visit)
  return (
    !!flagExtra(flags, 'materialBindAndScanInspectFlag').inspectMode && wantsMaterialCheck(visitOf(visit))
  )
}

/** What the customer can be told; the state in which the household is left decides what of it is offered. */
async function notices(visit: Inspection) {
  if (!flagOn(tenantFlags(), 'safeNotifyFlag')) return
  const options = { force: isForced(visit.params) }
  await look<Notice[]>(call('getExcuteNotifyList', {}, options), (found) => {
    // The list is stored before offerNotices runs, since that call gets the record and not the
    // list. show comes after the spread and so overrides a value sent by the server.
    visit.item.excuteNotifyList = found.map((notice) => ({ ...notice, show: true }))
    offerNotices({ record: visit.item, tenantFlag: tenantFlags() }, stateOf(visit))
  })
}

interface CheckedMeters {
  meterList?: { state?: unknown; totalBuygasQuantity?: string | number }[]
}

/** What the customer has bought in all, for a check of what he uses; or why it is not known. */
async function loadTotal(visit: Inspection) {
  const flags = tenantFlags()
  // The flag may be an object holding the ids in value, or the list itself; an empty list ends the
  // check before anything is asked.
  const ids = flags.colectCheckOutIdList?.value ?? flags.colectCheckOutIdList
  if (!isEditable(visit) || !flagOn(flags, 'collectCheckOutFlag') || !ids?.length) return
  const { addressId, userNo } = visit.item
  try {
    const { result } = await call<CheckedMeters | null>('user/getMeterList', { addressId, userNo })
    // Number lets '0' match as well as 0, while a missing state becomes NaN and does not. The
    // first match is taken.
    const meter = result?.meterList?.find(({ state }) => Number(state) === 0)
    if (meter) visit.item.totalBuygasQuantity = meter.totalBuygasQuantity ?? 0
    else visit.totalProblem = '未找到正常在用表表具信息'
  } catch (failure) {
    // A failure that carries a server response leaves totalProblem untouched; one without a
    // response is recorded as the reason.
    if (!(failure as { response?: unknown }).response) visit.totalProblem = '获取表累购量异常'
  }
}

/** What can be sold at the door, and how it can be paid. */
export async function loadStuff(visit: Inspection) {
  const flags = tenantFlags()
  if (!flagOn(flags, 'safecheckMaterialFlowFlag')) return
  const force = isForced(visit.params)
  // Each request catches its own failure and falls back to an empty list, so Promise.all below
  // does not reject and one failed list does not cost the other.
  const list = async <T>(path: string) =>
    (await call<T[] | null>(path, {}, { force }).catch(() => undefined))?.result ?? []
  const isPaid = !!flagExtra(flags, 'safecheckMaterialFlowFlag').payFlag
  const [stuffList, payTypeList] = await Promise.all([
    list<Stuff>('getStuffList'),
    isPaid ? list<string>('pay/getPayTypeList') : [],
  ])
  Object.assign(visit, { stuffList, payTypeList })
}

/** What the form does not wait for. Answers whether the customer's materials are to be checked. */
export function lookAround(visit: Inspection) {
  notices(visit)
  loadTotal(visit)
  loadStuff(visit)
  return lookAtCustomer(visit)
}
