import { askServer, REQUEST_DROPPED, RequestFailure, ULMBase } from '#framework'
import { sendCollection, productCode, type CollectionRecord } from '#shared'
import { flagOn, Utils, type TenantFlagMap } from '#ui'
import { getMeterInfoTemplatesObj, getUserInfoTemplatesObj } from '../../forms/corrections'
import { PHONES, unsentPhones } from '../../record/phones'
import type { Customer, MeterRecord, ReadCondition } from '../../record/types'
import { call } from '../server'

const correctedCustomer = ({ innerUserNo, recordList: [first] }: Customer) => ({
  ...Utils.getTemplatesData(getUserInfoTemplatesObj().templetDetailList, first),
  innerUserNo,
  taskRecordId: first.taskRecordId,
})

/** A choice that can't be emptied was never made. */
const isUnknown = (value: unknown) => value === undefined || (Array.isArray(value) && !value.length)

/** Only what was loaded or typed: anything else would be wiped on the server. */
export function correctedMeter({ meterSysData = {}, taskRecordId }: MeterRecord) {
  const fields = getMeterInfoTemplatesObj().templetDetailList
  const known = fields.filter(({ enName }) => !isUnknown(meterSysData[enName]))
  return { ...Utils.getTemplatesData(known, meterSysData), taskRecordId }
}

/** Writes the record down after a step that must not be repeated. */
type Keep = () => Promise<unknown>

export async function sendCustomer(customer: Customer, keep: Keep) {
  const { isUpdateInfo } = customer
  const typed = unsentPhones(customer)
  if (!isUpdateInfo && !typed.length) return
  // The server may know a newer number by now than one that stands here as it was loaded. Drafts of earlier versions
  // don't tell which ones were corrected.
  const isUntold = isUpdateInfo && !customer.typedPhones
  const untyped = isUntold ? [] : PHONES.filter((name) => !typed.includes(name))
  const texts = { failed: '更新用户信息失败，', unanswered: '更新用户信息失败' }
  await call('editUserMuliti', ULMBase.omit(correctedCustomer(customer), ...untyped), { texts })
  Object.assign(customer, { isUpdateInfo: false, typedPhones: [] })
  await keep()
}

export async function sendMeters({ recordList }: Customer, keep: Keep) {
  for (const meter of recordList.filter(({ isUpdateInfo, meterSysData }) => isUpdateInfo && meterSysData)) {
    await call('modifyMeterInfoSyncToFront', correctedMeter(meter)).catch((failure) => {
      if (failure === REQUEST_DROPPED) throw failure
      throw new RequestFailure('表具信息提交未完成，请稍后重试', failure.response)
    })
    meter.isUpdateInfo = false
    await keep()
  }
}

export async function sendTags(customer: Customer, keep: Keep) {
  const { offlineTagIds, userNo } = customer
  // An empty list takes all tags off.
  if (offlineTagIds === undefined) return
  const texts = { failed: '更新用户标记失败，', unanswered: '更新用户标记失败' }
  await call('user/editUserTags', { userNo, tagIds: offlineTagIds }, { texts })
  delete customer.offlineTagIds
  delete customer.offlineTags
  await keep()
}

/** Each meter may have a work order of its own. One that was sent is not sent again with the next try. */
export async function sendWorkOrders({ recordList }: Customer, keep: Keep) {
  for (const meter of recordList.filter(({ workorderInfo }) => workorderInfo)) {
    const reqJson = JSON.stringify(meter.workorderInfo)
    await call('workOrder/turnWorkOrder', { reqJson }, { texts: { unanswered: '转工单失败！' } })
    meter.workorderInfo = ''
    await keep()
  }
}

/** What has gone out in an earlier try stays on the record, and is sent again only when it was changed. */
async function onceEach(
  customer: Customer,
  step: string,
  content: unknown,
  run: () => Promise<unknown>,
  keep: Keep,
) {
  const text = JSON.stringify(content)
  if (customer.alreadySent?.[step] === text) return
  await run()
  customer.alreadySent = { ...customer.alreadySent, [step]: text }
  await keep()
}

export async function sendCollected(customer: Customer, keep: Keep) {
  const value = customer.recordList[0].collectionInfo as CollectionRecord[] | undefined
  if (!Array.isArray(value) || !value.length) return
  const { taskRecordId, userNo, userName, addressDesc, tenantId } = customer
  const visit = {
    recordId: String(taskRecordId),
    productCode: productCode.meterRead,
    userNo,
    userName,
    address: addressDesc,
  }
  const run = () =>
    sendCollection(visit, { value, tenantId }, { unanswered: '网络异常，请稍后再试' }).catch((failure) => {
      throw failure.response ? new Error('信息采集失败！') : failure
    })
  await onceEach(customer, 'collection', value, run, keep)
}

export async function sendBalances(customer: Customer, tenantFlag: TenantFlagMap, keep: Keep) {
  const isComplete = customer.safeMeterBalanceQuantityStatus === 2
  if (!flagOn(tenantFlag, 'showMeterBalanceQuantityFlag') || !isComplete) return
  const rows = (customer.safeMeterBalanceQuantityInfoList ?? []).filter(
    ({ useQuantity }) => useQuantity !== '',
  )
  const { addressDesc = '', mobile = '', telephone = '' } = customer.recordList[0]
  const req = JSON.stringify({
    safeMeterBalanceQuantityInfos: rows.map((row) => ULMBase.omit(row, 'type')),
    recordType: 2,
    userNo: customer.innerUserNo,
    userName: customer.userName,
    addressDesc,
    mobile,
    telephone,
  })
  const run = () =>
    askServer(
      {
        url: '/safecheck/mobile/meterBalanceQuantity/add',
        prefixName: 'safechecknew',
        params: { req },
        force: true,
      },
      { failed: '更新表余量信息失败，', unanswered: '更新表余量信息失败' },
    )
  await onceEach(customer, 'balances', rows, run, keep)
}

/** What was corrected about a water customer and his meters. */
export async function updateUserMeterInfoPromise(
  tenantFlag: TenantFlagMap,
  { innerUserNo, recordList, needUpdateUserMeter }: Customer,
  conditions: Pick<ReadCondition, 'id'>[],
) {
  if (!flagOn(tenantFlag, 'waterFlag') || !needUpdateUserMeter) return
  const [{ mobile = '', remark = '' }] = recordList
  const reqJson = JSON.stringify({
    innerUserNo,
    mobile,
    remark,
    meterInfoList: recordList.map(({ meterNo = '', readCondition, installPosition = '', meterId = '' }) => ({
      meterNo,
      readCondition: readCondition ?? conditions[0]?.id ?? '',
      installPosition,
      meterId,
    })),
  })
  await call('updateUserMeterInfo', { reqJson }, { texts: { unanswered: '更新用户信息超时' } })
}
