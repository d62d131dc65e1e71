import { ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { MeterRecord } from './types'
import { chosenCondition } from './usage'

const isEmpty = (value: unknown) => ULMBase.isEmpty(value)
const isMissing = (value: unknown) => isEmpty(value) || Number(value) < 0

/** Cards that count volume, and cards that count money. */
export const isCardMeter = ({ meterModelFlag, valveControlMode }: Partial<MeterRecord>) =>
  Number(meterModelFlag) === 1 && ['1', '2'].includes(String(valveControlMode))

/** What a card meter's reader has to copy from it. */
function isCardIncomplete(meter: MeterRecord) {
  if (!isCardMeter(meter)) return false
  const { totalQuantity, totalAmount, magcardBalance, cardResidualQuantity } = meter
  return String(meter.valveControlMode) === '2'
    ? [totalQuantity, cardResidualQuantity].some(isMissing) || isEmpty(meter.residualQuantity)
    : [totalQuantity, totalAmount, magcardBalance].some(isMissing) || isEmpty(meter.meterResidualBalance)
}

/** Some conditions, such as nobody at home, leave nothing to photograph. */
export function isPhotoRequired(meter: MeterRecord, flags: TenantFlagMap) {
  if (!flagOn(flags, 'photoMustFlag')) return false
  const excluded = String(flags.excludePhotoMustReadConditions ?? '').split(',')
  return !excluded.includes(String(chosenCondition(meter.thisReadCondition)?.value))
}

/** The dial shows less than last time, and nobody has said that it went through zero. */
export const isBackwards = ({ thisMeterNum, lastMeterNum, overrangeFlag }: MeterRecord) =>
  !overrangeFlag && !isEmpty(thisMeterNum) && Number(thisMeterNum) < Number(lastMeterNum)

const UNREAD = '未录入'

/** What a meter's reading lacks; nothing when it can be sent. `isRefused`: one of its fields objects. */
export function meterStatus(meter: MeterRecord, flags: TenantFlagMap, isRefused = false) {
  if (isEmpty(meter.thisMeterNum)) return UNREAD
  if (isBackwards(meter)) return '录入有误'
  if (isPhotoRequired(meter, flags) && !meter.photoList?.length) return '照片未传'
  return isCardIncomplete(meter) || isRefused ? '录入不全' : ''
}

/**
 * Whether a customer with several meters can be sent. Some tenants let single meters go without a reading; one that
 * has a reading goes out with it, so it has to be right.
 */
export function isEnough(statuses: string[], flags: TenantFlagMap) {
  const mayLack = Number(flags.meterreadSubmitWay) === 1
  return statuses.includes('') && statuses.every((status) => !status || (mayLack && status === UNREAD))
}
