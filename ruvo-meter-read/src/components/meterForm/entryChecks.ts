/*
 * Questions the reader about figures once a field has been left. checkQuantity is the way in: it
 * first settles usage below the standard, then runs either the checks of the reading or the
 * comparison for card meters. The record can change while a dialog is open, so an answer is
 * applied only if the question still fits the figures. The answer true means that the reader was
 * warned.
 */
import { toast, ULMBase } from '#framework'
import { ask, choose, flagOn, tell, Utils } from '#ui'
import { Icon } from 'vant'
import { h } from 'vue'
import { isBackwards, isCardMeter } from '../../record/meterStatus'
import { meterField, type Reading } from '../../record/reading'
import type { MeterRecord } from '../../record/types'
import { chosenCondition } from '../../record/usage'
import {
  cardDifference,
  formulaFor,
  hasStandard,
  isBelowStandard,
  isFormulaMet,
  overUse,
} from '../../record/usageChecks'
import { isOffline, tenantFlags } from '../../state'

const YES_NO = { confirmButtonText: '是', cancelButtonText: '否' }
const NOTED = '我知道了'

const isEmpty = (value: unknown) => ULMBase.isEmpty(value)

/** Conditions that the reading itself decides. */
const MORE_THAN_LAST = '0'
const KEPT_BY_HAND = '1'
const SAME_AS_LAST = '4'

/** Some tenants have the condition follow the reading. */
function followReading(reading: Reading, index: number, meter: MeterRecord) {
  const field = meterField(reading, index, 'thisReadCondition')
  const grown = Number(meter.thisMeterNum) - Number(meter.lastMeterNum)
  const isAdjusted = !isEmpty(meter.regulatedQuantity) && Number(meter.regulatedQuantity) !== 0
  // A condition kept by hand, or an adjustment other than 0, protects the present condition only
  // while the reading equals the last one; a grown reading overrides it.
  const isKept = chosenCondition(meter.thisReadCondition)?.value === KEPT_BY_HAND || isAdjusted
  const wanted = grown > 0 ? MORE_THAN_LAST : SAME_AS_LAST
  const isOffered = field?.dataSourceList?.some(({ value }) => value === wanted)
  // With a last reading of 100, 120 selects "0", 100 selects "4" unless the condition is kept, and
  // 90 changes nothing. The value must be among the field's options, which also proves that the
  // field exists.
  if (isOffered && (grown > 0 || (grown === 0 && !isKept))) Utils.setTemplateData(field!, meter, wanted)
}

const warning = ({ meterNo }: MeterRecord, rate: number) =>
  h('div', { style: 'text-align: left' }, [
    h('p', { class: 'tz-row fw-600' }, [h(Icon, { name: 'info-o' }), '警告']),
    h('p', `${meterNo ? `表(${meterNo})` : ''}超量使用！`),
    h('p', { class: 'warning-color' }, [`超量${rate}%，请`, h('u', '为表具拍照留存')]),
    h('p', '请确认是否录入正确'),
  ])

/** A reader who finds the reading wrong after all types it again. */
async function confirmAverageUse(meter: MeterRecord) {
  const rate = overUse(meter.usedRate, tenantFlags())
  if (!rate) return
  const { thisMeterNum } = meter
  const isRight = await choose({
    message: () => warning(meter, rate),
    confirmButtonText: '确认',
    cancelButtonText: '取消',
    // The question is tied to the reading it was asked about.
    stillHolds: () => meter.thisMeterNum === thisMeterNum,
  })
  // Only a plain no empties the reading; undefined, when no choice was made, leaves it alone.
  if (isRight === false && meter.thisMeterNum === thisMeterNum) meter.thisMeterNum = ''
}

/** Answers whether the reader was told to look at his figures again. */
async function checkFormula({ item }: Reading, meter: MeterRecord) {
  const flags = tenantFlags()
  const isChecked = flagOn(flags, 'checkGasQuantityAbnormalOfflineFlag')
  // A formula that is met marks the usage as one to be looked at again.
  if (!isChecked || !isFormulaMet(formulaFor(flags, meter, item.userType), meter.usedQuantity)) return false
  // The dialog is awaited until it is closed, while the toast lets the code run on; both count as
  // a warning.
  if (flagOn(flags, 'checkMeterConditionFlag')) await tell({ message: '请核实用量' })
  else toast.fail('请核实用量')
  return true
}

/** What is asked about a reading once it is typed. */
async function thisMeterNumBlur(reading: Reading, index: number, meter: MeterRecord) {
  const flags = tenantFlags()
  if (isEmpty(meter.thisMeterNum)) return false
  // At most one of these branches runs, so a tenant whose condition follows the reading gets
  // neither the question about overrange nor the one about average use.
  if (flagOn(flags, 'checkMeterConditionFlag')) followReading(reading, index, meter)
  else if (
    flagOn(flags, 'overrangeFlag') &&
    isBackwards({ ...meter, overrangeFlag: false }) &&
    !isCardMeter(meter)
  ) {
    // The test above took the overrange flag as false, so a reading that was already marked is
    // asked about again and the new answer replaces the old one.
    const { thisMeterNum } = meter
    const isTurned = await ask({ message: '是否过量程', ...YES_NO })
    if (meter.thisMeterNum === thisMeterNum) meter.overrangeFlag = isTurned
  } else if (!isOffline() && flagOn(flags, 'mrdExceptionAlertFlag') && flags.exceptionAlertPercentage) {
    await confirmAverageUse(meter)
  }
  // This comes last, after the reading may have been emptied or its flags changed.
  return checkFormula(reading, meter)
}

/** A usage below the tenant's standard goes out as none, or is typed again. */
export async function aboutUsedChangeBlur(meter: MeterRecord) {
  const flags = tenantFlags()
  // Kept as a function because it is evaluated afresh during and after the dialog.
  const isTooLittle = () => !isEmpty(meter.thisMeterNum) && isBelowStandard(meter, flags)
  if (!hasStandard(flags) || !isTooLittle()) return
  const isNone = await choose({
    title: '用量未达标',
    message: '是否确认以上次表底数进行提交',
    ...YES_NO,
    stillHolds: isTooLittle,
  })
  if (isNone === undefined || !isTooLittle()) return
  // With 100 last time and 102 now, yes sets the reading back to 100, and no empties it for typing
  // again.
  meter.thisMeterNum = isNone ? Number(meter.lastMeterNum) : ''
  // The adjustment is dropped with either answer, as it belonged to the figure that was just given
  // up.
  meter.regulatedQuantity = ''
}

async function quantitysBlur(meter: MeterRecord) {
  // No difference, or one of 0, means there is nothing to tell.
  const difference = cardDifference(meter)
  if (!difference) return false
  await tell({
    title: '用量提醒',
    message: `该户卡表用气量异常\n与累计购气量差额${difference}，请留意！`,
    confirmButtonText: NOTED,
  })
  return true
}

const READING = 'thisMeterNum'
const ADJUSTMENT = 'regulatedQuantity'

/** Fields that lead to questions once they are left. */
export const QUANTITIES = [READING, ADJUSTMENT, 'residualQuantity', 'cardResidualQuantity', 'totalQuantity']

/** Answers whether the reader was warned: what he tapped meanwhile is not done then. */
export async function checkQuantity(reading: Reading, index: number, enName: string) {
  const meter = reading.item.recordList[index]
  // This has to be awaited first: it may replace or empty the reading, and an empty one ends the
  // checks below without a further question.
  if (enName === READING || enName === ADJUSTMENT) await aboutUsedChangeBlur(meter)
  return enName === READING ? thisMeterNumBlur(reading, index, meter) : quantitysBlur(meter)
}
