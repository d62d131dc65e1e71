import { draftKeeper, formatTime } from '#framework'
import { markText, takePosition, type PhotoPlace } from '#shared'
import { findField, flagOn, tell } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import { isAllDone } from '../../record/access'
import { isEnough, meterStatus } from '../../record/meterStatus'
import { doTaskRecordSubmit } from '../../service/submit'
import { loadAside } from './customerData'
import {
  commonFlags,
  fieldsOf,
  isEditable,
  isMeterRefused,
  isPhoneTyped,
  MARK,
  readingFault,
  show,
  tenantFlags,
  type Reading,
} from './reading'
import { meterProblem } from './waterChecks'

export const statusesOf = (reading: Reading) =>
  reading.item.recordList.map((meter, index) =>
    meterStatus(meter, tenantFlags(), isMeterRefused(reading, index)),
  )

function areMetersRead(reading: Reading) {
  const { recordList } = reading.item
  if (recordList.length < 2 || !isEditable(reading)) return true
  const open = statusesOf(reading).filter((_, index) => recordList[index].editFlag)
  return isEnough(open, tenantFlags())
}

/** What the meters together still lack. */
export function metersFault(reading: Reading) {
  if (reading.isWater) return meterProblem(reading)
  return areMetersRead(reading) ? '' : '请输入表信息'
}

export const isFormValid = (reading: Reading) => !readingFault(reading) && !metersFault(reading)

export const isBalanceHalf = ({ item }: Reading) =>
  flagOn(tenantFlags(), 'showMeterBalanceQuantityFlag') && item.safeMeterBalanceQuantityStatus === 1

export const drafts = draftKeeper<Reading>({
  model: () => TaskRecordCacheModel,
  record: ({ item }) => item,
  isOpen: isEditable,
  time: { field: 'meterreadTime', entries: ({ recordList }) => recordList },
})

export const isChanged = (reading: Reading) => drafts.differs(reading, reading.origin)

function note(reading: Reading, isValidate: boolean) {
  const { item, clock } = reading
  Object.assign(item, { isValidate, costTime: clock.seconds, isPhoneTyped: isPhoneTyped(reading) })
}

/** Notes in the record what lists tell of its draft. */
function judge(reading: Reading) {
  if (!isEditable(reading)) return
  note(reading, isFormValid(reading) && !isBalanceHalf(reading))
}

/** Answers whether the device has taken what was typed. */
export function keep(reading: Reading) {
  judge(reading)
  return drafts.keep(reading)
}

export function keepUnasked(reading: Reading) {
  judge(reading)
  return drafts.keepUnasked(reading)
}

/** Both the customer and his utility take payments here. */
export function canPay({ item }: Reading) {
  const { payTypeList } = tenantFlags()
  return (
    !!item.payFlag && flagOn(tenantFlags(), 'payFlag') && Array.isArray(payTypeList) && payTypeList.length > 0
  )
}

/** The form leads to the payment once all meters are done. */
export function offerPayment(reading: Reading) {
  show(findField(fieldsOf(reading), 'toPayPage'), canPay(reading) && isAllDone(reading.item))
}

/** The account as the screens for payments and receipts take it. */
export function accountOf({ item }: Reading) {
  const { taskId, innerUserNo, userName, userNo, addressDesc, address } = item as any
  const { taskRecordId, accountBalance } = item.recordList[0]
  return {
    taskId,
    taskRecordId,
    innerUserNo,
    userInfo: { userName, userNo, address: addressDesc || address, accountBalance },
  }
}

/** Sends readings that are complete. */
export async function send(reading: Reading) {
  const { item } = reading
  note(reading, true)
  await drafts.send(reading, async (keepStep) => {
    const flags = { tenantFlag: tenantFlags(), commonTenantFlag: commonFlags() }
    await doTaskRecordSubmit({ ...reading, ...flags, taskRecord: item, keep: keepStep })
    for (const meter of item.recordList) Object.assign(meter, { editFlag: false, recordState: 1 })
  })
  offerPayment(reading)
}

/** Looks for the reader's position, as long as the customer is on the form. */
function locate(reading: Reading) {
  const [isKept, isMarked, isWritten] = ['lngLatFlag', 'photoAddMarkstaFlag', 'photoAddMarkstaByAppFlag'].map(
    (name) => flagOn(tenantFlags(), name),
  )
  if (!isKept && !isMarked && !isWritten) return
  const take = ({ state, address, latitude, longitude }: PhotoPlace) => {
    const { item, photoOtherData } = reading
    if (isKept) reading.locating = state
    if (isKept && latitude !== undefined) Object.assign(item, { latitude, longitude })
    if (isMarked && latitude !== undefined) Object.assign(photoOtherData, { latitude, longitude })
    if (!isWritten) return
    const watermark = markText(MARK, item.recordList[0].addressDesc ?? item.addressDesc, address)
    if (watermark) photoOtherData.watermark = watermark
  }
  reading.calledOff.push(takePosition(take))
}

function warnOfExpiry(reading: Reading) {
  const isOver = formatTime(Date.now(), 'YYYYMM') > reading.item.recordList[0].meterreadPeriod
  if (isEditable(reading) && isOver && flagOn(tenantFlags(), 'expireNotCommitFlag')) {
    tell({ message: '该户已过抄表周期，请勿抄表' })
  }
}

/** The customer is on the form; the reader can work. */
export function begin(reading: Reading) {
  reading.isTiming = isEditable(reading)
  locate(reading)
  if (!reading.isWater) loadAside(reading)
  warnOfExpiry(reading)
}
