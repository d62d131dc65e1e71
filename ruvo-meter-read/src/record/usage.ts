import { decimal, ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { ChosenCondition, Id, MeterRecord, ReadCondition } from './types'

const DIGITS = 6

const isEmpty = (value: unknown) => ULMBase.isEmpty(value)

const digitsOf = (flags: TenantFlagMap) => Number(flags.meterFigureFlag) || DIGITS
const withDecimals = (flags: TenantFlagMap) => flagOn(flags, 'inputDecimalForMeterBaseFlag')

const decimalText = (digits: number) => `(0|[1-9]\\d{0,${digits - 1}})(\\.\\d{0,2})?`
const fits = (value: unknown, pattern: string) => new RegExp(`^(?:${pattern})$`).test(String(value ?? ''))

/** Whether a text can be a reading, or become one: no more digits than the dial has. */
export function acceptReading(value: unknown, flags: TenantFlagMap, range?: Id) {
  if (isEmpty(value)) return true
  const digits = isEmpty(range) ? digitsOf(flags) : String(range).length
  return fits(value, withDecimals(flags) ? decimalText(digits) : `\\d{1,${digits}}`)
}

/** Whether a text can be an adjustment, or become one. */
export function acceptAdjustment(value: unknown, flags: TenantFlagMap) {
  const digits = digitsOf(flags)
  if (withDecimals(flags)) return fits(value, `-?(${decimalText(digits)})?`)
  const sign = flagOn(flags, 'checkMeterConditionFlag') ? '' : '-?'
  return fits(value, `${sign}\\d{0,${digits}}`)
}

export const chosenCondition = (chosen: MeterRecord['thisReadCondition']) =>
  Array.isArray(chosen) ? (chosen as ChosenCondition)[0] : undefined

/** Whether the reader may add an adjustment. */
export const getDoTaskTypeCanAdjust = (condition?: Pick<ReadCondition, 'dictFlag' | 'canAdjust'>) =>
  !!condition && (!!condition.canAdjust || String(condition.dictFlag ?? '').includes('1'))

/** What a dial adds that went through its highest figure. */
const rollover = (flags: TenantFlagMap, range?: Id) =>
  isEmpty(range) ? Number('9'.repeat(digitsOf(flags))) : parseInt(String(range), 10)

/** The reading with its adjustment, and what was used since the last one; both empty without a reading. */
export function usageOf(
  meter: Partial<MeterRecord>,
  flags: TenantFlagMap,
): { confirmQuantity: Id; usedQuantity: Id } {
  if (isEmpty(meter.thisMeterNum)) return { confirmQuantity: '', usedQuantity: '' }
  const isAdjusted = getDoTaskTypeCanAdjust(chosenCondition(meter.thisReadCondition))
  const adjustment = isAdjusted && meter.regulatedQuantity !== '-' ? meter.regulatedQuantity : 0
  const turned = meter.overrangeFlag ? rollover(flags, meter.range) : 0
  const confirmed = decimal.sum(meter.thisMeterNum, adjustment, turned)
  if (withDecimals(flags)) {
    const confirmQuantity = decimal.fixed(confirmed)
    return {
      confirmQuantity,
      usedQuantity: decimal.fixed(decimal.minus(confirmQuantity, meter.lastMeterNum)),
    }
  }
  const confirmQuantity = Math.trunc(confirmed)
  return { confirmQuantity, usedQuantity: Math.trunc(decimal.minus(confirmQuantity, meter.lastMeterNum)) }
}

/** How far a usage lies from the average, as "25%"; nothing to say without one of them. */
export function usageRate(used: unknown, average: unknown) {
  const usual = parseInt(String(average), 10)
  if (isEmpty(used) || used === 0 || !usual) return ''
  return `${Math.round(((Number(used) - usual) / usual) * 100)}%`
}

const MONTH = 30

/** For how many days the gas on a card will last; nothing where that can't be told. */
export function daysLeft({ residualQuantity, averageQty }: Partial<MeterRecord>) {
  if (isEmpty(residualQuantity) || isEmpty(averageQty)) return undefined
  const days = Math.round(Number(residualQuantity) / (Number(averageQty) / MONTH))
  return Number.isFinite(days) && days >= 0 ? days : undefined
}
