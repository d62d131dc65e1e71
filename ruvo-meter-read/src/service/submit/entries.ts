/*
 * Turns a customer's meters into the entries that are sent to the server. Each record is first
 * read through the submit templates into a plain form; an entry then joins that form's values,
 * figures taken straight from the meter, and the customer's own values from the first form. Tenant
 * switches decide which optional groups are added. The entries can afterwards be reduced to what
 * the reader entered, which is what tells one attempt's content from another's.
 */
import { ULMBase } from '#framework'
import { flagOn, flattenUnits, Utils } from '#ui'
import { hasManualDate } from '../../forms/meterFields'
import { getTaskRecordSubmitTemplatesObjs } from '../../forms/sections'
import { formGiven, type FormGiven } from '../../forms/types'
import { isInsuranceInTime } from '../../record/insurance'
import type { SentReading } from '../../record/saved'
import type { Customer, MeterRecord } from '../../record/types'

export interface SubmitGiven extends Partial<FormGiven> {
  taskRecord: Customer
  /** A supplementary reading: the server has no record yet, and takes the facts from here. */
  isRepair?: boolean
}

type Values = Record<string, any>

/**
 * Missing, empty and non-numeric values all become 0, while '12' becomes 12.
 */
const number = (value: unknown) => Number(value) || 0

/** What a record that the server doesn't have yet brings along. */
const FACTS = [
  ...['meterNo', 'userNo', 'meterId', 'innerUserNo', 'userName', 'addressDesc', 'userType', 'outAddrCode'],
  ...['mobile', 'lastMeterreadTime', 'lastReadCondition', 'lastMeterNum', 'ladderUseTotal', 'ladderPrice'],
  ...['ladderRange', 'sewagePrice', 'meterModel', 'totalBuygasQuantity'],
]

/**
 * Keyed by `valveControlMode`. A mode that isn't listed adds no figures.
 */
const CARD_FIGURES: Record<string, string[]> = {
  1: ['totalQuantity', 'totalAmount', 'meterResidualBalance', 'magcardBalance'],
  2: ['totalQuantity', 'residualQuantity', 'cardResidualQuantity'],
}

const cardFigures = (meter: MeterRecord) =>
  Number(meter.meterModelFlag) === 1
    ? ULMBase.pick(meter, ...(CARD_FIGURES[String(meter.valveControlMode)] ?? []))
    : {}

/**
 * Types are 0 for the customer himself, 2 for someone signing in his place and 1 for a refusal.
 * Without a signature the type is undefined, and so drops out when the entries are turned into
 * JSON.
 */
function signatureValues({ signature, signature__replace, signature__evaluate }: Values) {
  // The marker is a non-empty string and thus truthy, so it has to be recognised before
  // `signature` is tested as a photo.
  const isRefused = signature === 'false'
  const signer = signature__replace ? 2 : 0
  return {
    refuseSignFlag: isRefused,
    signature: isRefused ? '' : signature || '',
    signatureType: isRefused ? 1 : signature ? signer : undefined,
    commentLevel: signature__evaluate ?? '',
  }
}

function accountValues(form: Values) {
  const given = ULMBase.pick(
    form,
    ...['openingBank', 'bankAcct', 'withholdingPerson', 'updMobile', 'updMeterNo', 'contactPhone'],
  )
  // Outside the insurance period neither insurance field is sent at all, rather than sent empty.
  if (!isInsuranceInTime()) return given
  const { insurance, insuranceMode } = form
  // The mode goes along only with insurance 1: '1' sends both fields, '0' sends `insurance` alone.
  return { ...given, insurance, ...(Number(insurance) === 1 ? { insuranceMode } : {}) }
}

/** What belongs to the customer is kept with his first meter, and goes out with each. */
const customerValues = (form: Values, { tenantFlag }: FormGiven) => ({
  ...signatureValues(form),
  ...(flagOn(tenantFlag, 'showNotEnteredReasonFlag') ? { notEnteredReason: form.notEnteredReason } : {}),
  ...(flagOn(tenantFlag, 'accountMaintenanceFlag') ? accountValues(form) : {}),
})

/** What single tenants want to know besides. */
function tenantValues(meter: MeterRecord, { tenantFlag, taskRecord }: FormGiven) {
  const names = []
  if (flagOn(tenantFlag, 'mechanicalNumAndMagcardBalanceShowFlag'))
    names.push('mechanicalNum', 'magcardBalance')
  if (hasManualDate(tenantFlag, taskRecord.userType)) names.push('manualMeterReadTime')
  // The switch's `extra` sets how much is asked: '1' adds `isMeterBox`, '2' adds `meterCaseNo` as
  // well, anything else neither.
  const box = flagOn(tenantFlag, 'collectMeterBox') ? String(tenantFlag.collectMeterBox.extra) : ''
  if (['1', '2'].includes(box)) names.push('isMeterBox')
  if (box === '2') names.push('meterCaseNo')
  return ULMBase.pick(meter, ...names)
}

/**
 * Values from `form` have passed through the templates; those from `meter` go out as they stand on
 * the record. `time` is the stamp the record was downloaded with, by which a change on the server
 * can be noticed.
 */
const meterValues = (meter: MeterRecord, form: Values, { tenantFlag, taskRecord }: FormGiven) => ({
  spanMutiCyc: meter.spanMutiCyc,
  taskRecordId: meter.taskRecordId,
  thisMeterNum: form.thisMeterNum,
  thisReadCondition: form.thisReadCondition,
  thisReadWay: form.thisReadWay,
  regulatedQuantity: number(form.regulatedQuantity),
  confirmQuantity: meter.confirmQuantity,
  usedQuantity: number(form.usedQuantity),
  residualQuantity: number(form.residualQuantity),
  overrangeFlag: meter.overrangeFlag,
  longitude: taskRecord.longitude ?? '',
  latitude: taskRecord.latitude ?? '',
  meterreadTime: meter.meterreadTime,
  ignoreFlag: Number(tenantFlag.meterreadSubmitWay) === 1 && ULMBase.isEmpty(meter.thisMeterNum),
  photoList: form.photoList,
  costTime: taskRecord.costTime,
  remark: form.remark,
  ...(flagOn(tenantFlag, 'waterFlag') ? { thisMeterState: form.thisMeterState } : {}),
  time: meter.time,
})

/** A customer's readings as the server takes them, one entry a meter. */
export function readingEntries({ isRepair, ...options }: SubmitGiven): Values[] {
  const given = formGiven(options)
  // The forms keep the order of `recordList`, since the entries below find theirs by index.
  const forms = options.taskRecord.recordList.map((record) => {
    const sections = getTaskRecordSubmitTemplatesObjs({ ...given, record })
    const fields = sections.flatMap(({ templetDetailList }) => flattenUnits(templetDetailList))
    return Utils.getTemplatesData(fields, record)
  })
  // Later spreads win over earlier ones. On a card meter with mode 2 the meter's own
  // `residualQuantity`, say 40, thus replaces the one that `meterValues` took from the form.
  return options.taskRecord.recordList.map((meter, at) => ({
    ...meterValues(meter, forms[at], given),
    ...customerValues(forms[0], given),
    ...cardFigures(meter),
    ...tenantValues(meter, given),
    ...(isRepair ? ULMBase.pick(meter, ...FACTS) : {}),
  }))
}

/** What of the entries the reader has entered: the rest changes by itself. */
export const enteredIn = (entries: Values[]) =>
  entries.map(
    (entry) =>
      ULMBase.omit(entry, 'longitude', 'latitude', 'meterreadTime', 'costTime', 'time') as SentReading,
  )

/** A water customer's figures, worked out on the form. */
export function waterSummary({ taskId, innerUserNo, recordList }: Customer) {
  // These are read from the first meter alone, so the customer must have at least one.
  const figures = ['totalUsedQuantity', 'totalPrice', 'totalUsedPrice', 'totalSewagePrice', 'cashSurplus']
  const account = ['accountBalance', 'feesTotal', 'billDateStr']
  return { taskId, innerUserNo, ...ULMBase.pick(recordList[0], ...figures, ...account) }
}
