import { formatTime } from '#framework'
import {
  flagExtra,
  flagOn,
  TemplateFieldType as Type,
  type CheckFunction,
  type TemplateField,
  type TemplateRow,
} from '#ui'
import { Access, isCanDoTask } from '../record/access'
import { attributesOf } from '../record/extras'
import { isCardMeter } from '../record/meterStatus'
import { getDoTaskTypeCanAdjust } from '../record/usage'
import readingIcon from './icons/reading.svg'
import { edit, field, hidden, matching, type FormGiven, type FormSection } from './types'

const READ_ONLY = edit(0, 0)
const EDITABLE = edit(1, 1)
const DAY = 24 * 60 * 60 * 1000
/** So far from today a reading may be dated. */
const MOST_DAYS = 30

/** Line breaks, Chinese characters and punctuation, and printable ASCII: other systems can't take more. */
const REMARK = /^[\r\n\u4e00-\u9fa5\u3001-\u3011\u0020-\u007e\u00b7\uff01-\uff1f\uffe5\u2014\u2026]+$/
const checkRemark = matching(REMARK, '请录入合法的字符')
const checkDigits = matching(/^\d{1,10}$/, '请录入数字')
const checkPositive: CheckFunction = (_label, value) =>
  value !== '' && Number(value) < 0 ? '请录入正数' : ''

const voiceInput = ({ commonTenantFlag }: FormGiven) => ({
  voice: {
    on: flagOn(commonTenantFlag, 'voiceTextConfig'),
    prefixName: 'tolvar',
    url: '/tolvar/speech/getToken',
  },
})

const text = (name: string, enName: string, ...more: Partial<TemplateField>[]) =>
  field(name, enName, Type.textField, ...more)

const readOnly = (name: string, enName: string, isHidden = false) =>
  text(name, enName, READ_ONLY, isHidden ? hidden(true) : {})

const number = (name: string, enName: string, ...more: Partial<TemplateField>[]) =>
  field(name, enName, Type.numberField, EDITABLE, { decimalLength: 2, placeholder: `请输入${name}` }, ...more)

/** A setting whose further value names a choice, such as "2". */
const extraOf = (tenantFlag: FormGiven['tenantFlag'], name: string) =>
  flagOn(tenantFlag, name) ? String(tenantFlag[name].extra ?? '') : undefined

function boxFields({ tenantFlag }: FormGiven): TemplateField[] {
  const extra = extraOf(tenantFlag, 'collectMeterBox')
  if (extra === undefined) return []
  const isEditable = extra === '2' ? 1 : 0
  const choice = field('是否有表箱', 'isMeterBox', Type.radioField, {
    dataSourceList: [
      { label: '有表箱', value: '1' },
      { label: '无表箱', value: '0' },
    ],
    relationList: [{ relationValue: '1', enNameList: [{ relationEnName: 'meterCaseNo' }] }],
  })
  const box = text('表箱号', 'meterCaseNo', edit(isEditable, isEditable, 0), { placeholder: '请输入表箱号' })
  return [...(extra === '0' ? [] : [choice]), ...(extra === '1' ? [] : [box])]
}

/** A single meter's number leads to its details, unless it is there to be corrected. */
function numberField({ tenantFlag, isSupplement }: FormGiven, isSingle: boolean) {
  const isEdited = flagOn(tenantFlag, 'meterNoEditFlag')
  if (isEdited) return text('表号', 'meterNoTemp', edit(1, 1, 0), { fieldLength: 24 })
  if (!isSingle) return undefined
  const hasDetails = !isSupplement && flagOn(tenantFlag, 'showMeterDetailFlag')
  const isOpen = hasDetails ? 1 : 0
  const type = hasDetails ? Type.clickField : Type.textField
  return field('表号', 'meterNo', type, edit(isOpen, isOpen, 1), { fieldLength: 50 })
}

function averageField({ offline, tenantFlag, isPreview, taskRecord, averageList }: FormGiven) {
  const isOffered = averageList.length && !offline && !isPreview && isCanDoTask(taskRecord) === Access.edit
  if (!isOffered || !flagOn(tenantFlag, 'mrdExceptionAlertFlag')) return undefined
  return field('平均用量', 'averageDosage', Type.pickerField, edit(1, 1, 0), hidden(false), {
    dataSourceList: averageList,
    defaultValue: averageList[0].value,
  })
}

function headFields(given: FormGiven): (TemplateRow | false | undefined)[] {
  const { tenantFlag, taskRecord } = given
  const isSingle = (taskRecord.recordList?.length ?? 0) < 2
  const rest = text(
    '周期各阶梯余量',
    'cycSurplus',
    edit(0, 0, 0),
    hidden(!flagOn(tenantFlag, 'showCycSurplusFlag')),
  )
  const average = averageField(given)
  return [
    numberField(given, isSingle),
    ...boxFields(given),
    flagOn(tenantFlag, 'showMeterSteelNoFlag') && readOnly('表钢号', 'meterSteelNo'),
    flagOn(tenantFlag, 'showInstallPositionFlag') && readOnly('安装位置', 'installPosition'),
    ...(isSingle ? [rest, average] : [average, rest]),
  ]
}

function cardFields({ meterModelFlag, valveControlMode }: FormGiven['record']): TemplateField[] {
  if (Number(meterModelFlag) !== 1) return []
  const needed = { required: 1 }
  const positive = { required: 1, checkFuncList: [checkPositive] }
  if (valveControlMode === '2') {
    return [
      number('累计用量', 'totalQuantity', positive),
      number('表内余量', 'residualQuantity', needed),
      number('卡内余量', 'cardResidualQuantity', positive, { defaultValue: 0 }),
    ]
  }
  if (valveControlMode !== '1') return []
  return [
    number('累计用量', 'totalQuantity', positive),
    number('累用金额', 'totalAmount', positive, { defaultValue: 0 }),
    number('表内余额', 'meterResidualBalance', needed),
    number('卡内余额', 'magcardBalance', positive, { defaultValue: 0 }),
  ]
}

/** The condition, which decides whether there can be an adjustment. */
function conditionFields({ readConditionList, tenantFlag, sourceType, record, isPreview }: FormGiven) {
  const bySource = flagExtra(tenantFlag, 'defaultReadCondition')[sourceType ?? 1]
  const adjustable = readConditionList.filter(getDoTaskTypeCanAdjust).map(({ id }) => id)
  const followsReading = flagOn(tenantFlag, 'checkMeterConditionFlag')
  const isAdjusted = adjustable.length > 0 && (followsReading || !isCardMeter(record))
  const relation = {
    relationValue: adjustable.join('|'),
    enNameList: [{ relationEnName: 'regulatedQuantity' }],
  }
  const condition = field('抄表情况', 'thisReadCondition', Type.pickerField, {
    clearable: false,
    dataSourceList: readConditionList,
    defaultValue: bySource ?? readConditionList[0]?.id ?? '',
    ...(isAdjusted ? { relationList: [relation] } : {}),
  })
  const adjustment = isAdjusted || isPreview ? [number('调节量', 'regulatedQuantity')] : []
  return { condition, adjustment, followsReading }
}

function remarkField(given: FormGiven) {
  const { tenantFlag, isSupplement } = given
  const isBig = flagOn(tenantFlag, 'bigRemarkEditBoxFlag')
  const isUpdated = flagOn(tenantFlag, 'showUpdateRemarkBtnFlag') && !isSupplement
  return field('抄表备注', 'remark', isBig ? Type.textareaField : Type.textField, {
    ...edit(1, 1, isUpdated ? 1 : 0),
    ...voiceInput(given),
    autosize: true,
    placeholder: '请输入抄表备注',
    maxlength: 100,
    checkFuncList: [checkRemark],
  })
}

/** Some tenants let the readers date a reading themselves, for all customers or some kinds. */
export function hasManualDate(tenantFlag: FormGiven['tenantFlag'], userType?: string) {
  const kinds = extraOf(tenantFlag, 'manualInterveneMeterReadDateFlag')
  return kinds !== undefined && (!kinds || kinds.split(',').includes(String(userType)))
}

function manualDateField({ tenantFlag, taskRecord }: FormGiven) {
  const date = (days: number) => formatTime(Date.now() + days * DAY)
  return (
    hasManualDate(tenantFlag, taskRecord.userType) &&
    field('人工抄表日期', 'manualMeterReadTime', Type.timeField, hidden(false), {
      required: 0,
      clearable: true,
      timeMin: date(-MOST_DAYS),
      timeMax: date(MOST_DAYS),
      defaultValue: date(0),
    })
  )
}

function readingField({ tenantFlag, taskRecord }: FormGiven) {
  const mayLack = Number(tenantFlag.meterreadSubmitWay) === 1 && (taskRecord.recordList?.length ?? 0) > 1
  const isFocused = flagOn(tenantFlag, 'focusThisMeterreadFlag') && isCanDoTask(taskRecord) === Access.edit
  return number('本次抄表', 'thisMeterNum', {
    placeholder: '请输入表读数',
    required: mayLack ? 0 : 1,
    ...(isFocused ? { autofocus: true } : {}),
  })
}

const PHOTO_ORIGINS: Record<string, string[]> = { 1: ['camera'], 2: ['album'] }

const photoField = ({ tenantFlag, photoOtherData }: FormGiven) =>
  field('照片', 'photoList', Type.photoField, {
    required: flagOn(tenantFlag, 'photoMustFlag') ? 1 : 0,
    otherData: photoOtherData,
    save: flagOn(tenantFlag, 'saveOriginalPhotoFlag'),
    origin: PHOTO_ORIGINS[tenantFlag.photoOrigin] ?? ['album', 'camera'],
  })

/** One meter with this period's reading. */
export function getTaskRecordPart02(given: FormGiven): FormSection {
  const { taskRecord, record, tenantFlag } = given
  const isOn = (name: string) => flagOn(tenantFlag, name)
  const { condition, adjustment, followsReading } = conditionFields(given)
  const attributes = attributesOf(tenantFlag, 'controlShowAttrOnAppMeterModuleFlag')
  const bought = field('累购量', 'totalBuygasQuantity', Type.clickField, READ_ONLY)
  const rows: (TemplateRow | false | undefined)[] = [
    ...headFields(given),
    text('表具备注', 'meterRemark', READ_ONLY, hidden(!record.meterRemarkShow)),
    text('价格描述', 'priceDesc', READ_ONLY, hidden(!taskRecord.recordList?.[0]?.priceDescShow)),
    !followsReading && condition,
    isOn('showStepPriceFlag') &&
      text('阶梯价', 'stepPrice', READ_ONLY, { defaultValue: '单价：', class: 'stepPrice' }),
    remarkField(given),
    text('换表备注', 'changeRemark', READ_ONLY, voiceInput(given), hidden(!record.changeRemarkShow)),
    readOnly('系统最后计费日期', 'lastSettleDate', true),
    readOnly('系统表内实时余额', 'meterBalanceAmt', true),
    readOnly('上次抄表表内余额', 'lastMeterBalanceAmt', true),
    readOnly('上次抄表时间', 'lastMeterreadDate'),
    text('未见表次数', 'meterCount', READ_ONLY, hidden(!record.meterCountShow)),
    [readOnly('上次抄表', 'lastMeterNum'), ...(isOn('hidePurchaseGasTotalFlag') ? [] : [bought])],
    manualDateField(given),
    readingField(given),
    ...cardFields(record),
    ...(followsReading ? [] : adjustment),
    field('使用量', 'usedQuantity', Type.clickField, READ_ONLY, hidden(false), {
      valueClass: 'fs-14 fw-600 warning-color',
    }),
    isOn('residualQuantityShowFlag') &&
      !isCardMeter(record) &&
      text('剩余量', 'residualQuantity', EDITABLE, { placeholder: '请输入剩余量' }),
    ...attributes.map(({ enName, name }) => readOnly(name, enName)),
    ...(followsReading ? [condition, ...adjustment] : []),
    photoField(given),
    ...(isOn('mechanicalNumAndMagcardBalanceShowFlag')
      ? [
          text('机械数', 'mechanicalNum', EDITABLE, {
            placeholder: '请输入机械数',
            checkFuncList: [checkDigits],
          }),
          text('磁卡余额', 'magcardBalance', EDITABLE, {
            placeholder: '请输入磁卡余额',
            checkFuncList: [checkDigits],
          }),
        ]
      : []),
  ]
  return { title: '抄表信息', titleIcon: readingIcon, templetDetailList: rows.filter((row) => !!row) }
}
