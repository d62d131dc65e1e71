import { askServer, DEVICE_WIDE, ULMStorage, type RequestOptions } from '#framework'
import { findField, flagExtra, flagOn, TemplateFieldType, type TemplateField, type TenantFlagMap } from '#ui'
import { timeNow } from '../../components/household/list'
import type { FormGroup } from '../../forms/recordForm'
import { editable, hidden, PRODUCT_CODE } from '../../forms/switches'
import type { Stuff } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'

export interface SideQuery {
  item: WorkingRecord
  templatesObjs: FormGroup[]
  tenantFlag: TenantFlagMap
  isForced: boolean
  isEditable: boolean
  fromScatteredHistory: boolean
  /** An answer for a household that was left changes nothing. */
  isCurrent: () => boolean
}

const ON_DUTY = '0'

function show({ templatesObjs }: SideQuery, enName: string, changes: Partial<TemplateField> = {}) {
  const field = findField(templatesObjs[0]?.templetDetailList ?? [], enName)
  if (field) Object.assign(field, hidden(false), changes)
}

/** What could not be found out is left out: nothing here keeps anybody from working. */
async function look<T>(query: SideQuery, options: RequestOptions, take: (result: T) => void) {
  try {
    const { result } = await askServer<T | null>({ prefixName: 'safechecknew', ...options })
    if (result && query.isCurrent()) take(result)
  } catch (failure) {
    console.log(options.url, (failure as Error).message)
  }
}

const { clickField, textareaField } = TemplateFieldType

const arrears = (query: SideQuery) =>
  look<{ feeRecordCount?: number; feesTotal?: number }>(
    query,
    {
      url: '/tolvar/paymentInfo/queryArrearsInfo',
      params: { userNo: query.item.userNo },
      prefixName: 'tolvar',
    },
    ({ feeRecordCount, feesTotal }) => {
      const owes = !!Number(feeRecordCount) && !!Number(feesTotal)
      query.item.arrearsInfo = owes ? `共欠费${feeRecordCount}笔，总金额${feesTotal}元` : '暂无欠费'
      const asLink = { type: clickField, ...editable(1, 1, 1) }
      show(query, 'arrearsInfo', owes ? asLink : { type: textareaField, ...editable(0, 0, 0) })
    },
  )

const netHall = (query: SideQuery) =>
  look<{ netHallBindFlag?: unknown }>(
    query,
    { url: '/safecheck/mobile/record/queryUserAddressInfo', params: { userNo: query.item.userNo } },
    ({ netHallBindFlag }) => {
      query.item.netHallBindValue = String(netHallBindFlag) === '1' ? '绑定' : '未绑定'
    },
  )

const attachments = (query: SideQuery) =>
  look<{ photoList?: WorkingRecord['attachmentList'] }>(
    query,
    {
      url: '/safecheck/mobile/queryMobilePicture',
      params: { userNo: query.item.userNo },
      force: query.isForced,
    },
    ({ photoList }) => {
      if (!photoList?.length) return
      query.item.attachmentList = photoList
      show(query, 'attachmentList')
    },
  )

interface Material {
  id?: string
  materialName: string
}

const names = (materials: Material[]) =>
  [...new Set(materials.map(({ materialName }) => materialName))].join('、') || '无'

export const materialText = (rows: Material[]) =>
  `原先已绑定${names(rows.filter(({ id }) => id))}；新绑定${names(rows.filter(({ id }) => !id))}；`

const visitOf = ({ item }: SideQuery) => ({
  productCode: PRODUCT_CODE,
  businessType: ON_DUTY,
  businessId: item.taskRecordId,
})

const materials = (query: SideQuery) =>
  look<Material[]>(
    query,
    {
      url: '/tolvar/mobile/queryUserMaterialList',
      params: { userNo: query.item.userNo, ...visitOf(query) },
      prefixName: 'tolvar',
    },
    (rows) => {
      query.item.commonMaterialBindInfo = materialText(rows)
    },
  )

const materialCheckOf = ({ taskRecordId }: WorkingRecord) => `checkCompletedInspection${taskRecordId}`

/** The inspector was reminded of the materials: once for a record on each device is enough. */
export const noteMaterialCheck = (record: WorkingRecord) =>
  ULMStorage.putSavedValue(materialCheckOf(record), true, undefined, DEVICE_WIDE)

/** Whether the customer's materials are still to be checked, and nobody was told yet. */
async function needsMaterialCheck(query: SideQuery) {
  const isTold = await new Promise((resolve) =>
    ULMStorage.getSavedValue(materialCheckOf(query.item), (saved: unknown) => resolve(!!saved), DEVICE_WIDE),
  )
  let isDue = false
  if (!isTold) {
    const url = '/tolvar/mobile/checkCompletedInspection'
    await look<boolean>(query, { url, params: visitOf(query), prefixName: 'tolvar' }, (result) => {
      isDue = result === true
    })
  }
  return isDue
}

/** Finds out about the customer what the record does not hold. Answers whether his materials are to be checked. */
export async function runSideQueries(query: SideQuery) {
  const { tenantFlag, item, isEditable } = query
  const isOn = (name: string) => flagOn(tenantFlag, name)
  attachments(query)
  if (!item.userNo) return false
  if (isOn('arrearsFunctionFlag') && !query.fromScatteredHistory) arrears(query)
  if (isOn('netHallBindFlag')) netHall(query)
  if (!isEditable || !isOn('materialBindAndScanInspectFlag')) return false
  await materials(query)
  const { inspectMode } = flagExtra(tenantFlag, 'materialBindAndScanInspectFlag')
  return !!inspectMode && needsMaterialCheck(query)
}

interface CheckedMeters {
  meterList?: { state?: unknown; totalBuygasQuantity?: string | number }[]
}

/**
 * What the customer has bought in all, for a check of what he uses: answers why it is not known, or the empty text.
 */
export async function totalBuygasQuantity({ item, tenantFlag, isEditable }: SideQuery) {
  const ids = tenantFlag.colectCheckOutIdList?.value ?? tenantFlag.colectCheckOutIdList
  if (!isEditable || !flagOn(tenantFlag, 'collectCheckOutFlag') || !ids?.length) return ''
  const { addressId, userNo } = item
  try {
    const url = '/safecheck/mobile/user/getMeterList'
    const { result } = await askServer<CheckedMeters | null>({
      url,
      params: { addressId, userNo },
      prefixName: 'safechecknew',
    })
    const meter = result?.meterList?.find(({ state }) => Number(state) === 0)
    if (!meter) return '未找到正常在用表表具信息'
    item.totalBuygasQuantity = meter.totalBuygasQuantity ?? 0
    return ''
  } catch (failure) {
    return (failure as { response?: unknown }).response ? '' : '获取表累购量异常'
  }
}

/** The inspector's answer about a networked meter that has long been silent. */
export const silentMeterAnswer = (item: WorkingRecord, isDone: boolean, isOffline: boolean) => ({
  lastMeterReadTime: item.safeMeterLongtimeNoCommunicationOperationRecordDto?.lastMeterReadTime,
  operationTime: timeNow(),
  operationStatus: Number(!isOffline),
  operationType: 1,
  status: Number(isDone),
})

/** What can be sold at the door, and how it can be paid. */
export async function loadStuff(tenantFlag: TenantFlagMap, force: boolean) {
  if (!flagOn(tenantFlag, 'safecheckMaterialFlowFlag')) return {}
  const list = async <T>(path: string) => {
    const options = { url: `/safecheck/mobile/${path}`, force, prefixName: 'safechecknew' }
    const answer = await askServer<T[] | null>(options).catch(() => undefined)
    return answer?.result ?? []
  }
  const isPaid = !!flagExtra(tenantFlag, 'safecheckMaterialFlowFlag').payFlag
  const [stuffList, payTypeList] = await Promise.all([
    list<Stuff>('getStuffList'),
    isPaid ? list<string>('pay/getPayTypeList') : [],
  ])
  return { stuffList, payTypeList }
}
