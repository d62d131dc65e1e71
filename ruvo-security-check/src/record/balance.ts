/*
 * Works out what a gas meter should have left, how far its readings are from that, and whether the
 * gap earns the customer a mark. Rows come from balanceRow, which puts figures already read off
 * the meter before the billed ones. The type of a row then decides which readings it needs, which
 * sums balanceOf does and which limits balanceMarks tests. balanceMarks reads difference and
 * imbalance from the row itself, so the result of balanceOf has to be in the row by then.
 */
import { decimal, ULMBase } from '#framework'
import { flagExtra, flagOn, type TenantFlagMap } from '#ui'
import type { MeterBalance } from './types'

/** What a meter of a kind has to show for its balance. */
const NEEDED: Record<number, (keyof MeterBalance)[]> = {
  1: ['wordWheelQuantity', 'meterBalanceQuantity'],
  2: ['liquidCrystalQuantity', 'meterBalanceAmt'],
  3: ['meterBalanceAmt', 'wordWheelQuantity', 'liquidCrystalQuantity'],
  4: ['wordWheelQuantity'],
}

/**
 * Text, because the configured rules are turned into text before the comparison: 302 and '302'
 * both match.
 */
const BY_LAST_CHARGE = '302'
const { isEmpty } = ULMBase

/**
 * A type that NEEDED does not list is never complete, and by the fallback in isStarted never
 * started either, so such rows leave the status alone.
 */
export const isComplete = (row: MeterBalance) =>
  !!NEEDED[row.type] && NEEDED[row.type].every((reading) => !isEmpty(row[reading]))

const isStarted = (row: MeterBalance) => (NEEDED[row.type] ?? []).some((reading) => !isEmpty(row[reading]))

/** 1 half entered, 2 complete; nothing while nobody has entered anything. */
export function balanceStatus(rows: MeterBalance[]): 1 | 2 | undefined {
  // One half-entered meter outweighs any number of complete ones. Untouched meters do not count:
  // one complete and one untouched row give 2.
  if (rows.some((row) => isStarted(row) && !isComplete(row))) return 1
  return rows.some(isComplete) ? 2 : undefined
}

type Figure = string | number | undefined

/** `from` less `figure` plus `start`, with two decimals; empty while one of the first two is missing. */
const left = (from: Figure, figure: Figure, start: Figure = 0) =>
  isEmpty(from) || isEmpty(figure) ? '' : decimal.fixed(decimal.sum(decimal.minus(from, figure), start))

/**
 * Works on the text and not on a number, so the two decimals survive: '-3.50' becomes '3.50'.
 */
const absolute = (figure: string) => figure.replace('-', '')

/**
 * The order of the checks matters for type 3: rule 302 wins over blackRulesQuorlan when a tenant
 * has both. Only the blackRulesQuorlan way drops the signs.
 */
function networked(tenantFlag: TenantFlagMap, row: MeterBalance): Partial<MeterBalance> {
  const { wordWheelQuantity: wheel, startMeterReading: start } = row
  const imbalance = left(row.meterBalanceAmt, row.liquidCrystalQuantity)
  const rules: unknown[] = flagExtra(tenantFlag, 'meterBalanceQuantityRulesConfig').meterBigTypeRuleList ?? []
  if (rules.map(String).includes(BY_LAST_CHARGE)) {
    return { difference: left(row.lastChargingMeterReading || 0, wheel), imbalance }
  }
  if (flagOn(tenantFlag, 'blackRulesQuorlan')) {
    return { difference: absolute(left(row.totalUsedQty || 0, wheel, start)), imbalance: absolute(imbalance) }
  }
  return { difference: left(row.totalBuygasQuantity, wheel, start), imbalance }
}

/** What a meter should have left, and how far off it is. */
export function balanceOf(tenantFlag: TenantFlagMap, row: MeterBalance): Partial<MeterBalance> {
  // With 500 bought, a wheel at 420 and a start of 20, 100.00 should be left; a meter that shows
  // 90 is then off by -10.00.
  if (row.type === 1) {
    const reality = left(row.totalBuygasQuantity, row.wordWheelQuantity, row.startMeterReading)
    return { realityBalanceQuantity: reality, difference: left(row.meterBalanceQuantity, reality) }
  }
  if (row.type === 2) {
    const reality = left(row.totalBuygasAmt, row.liquidCrystalQuantity)
    return { realityBalanceAmt: reality, imbalance: left(row.meterBalanceAmt, reality) }
  }
  return row.type === 3 ? networked(tenantFlag, row) : {}
}

interface Threshold {
  miterType: number
  difference?: Figure
  imbalance?: Figure
  userTag?: Figure
}

function passes(tenantFlag: TenantFlagMap, row: MeterBalance, threshold: Threshold) {
  // The sign is ignored and the limit itself still passes as good: with a limit of 10, '-10.00' is
  // not over, '-10.01' is. A limit that is not set is never exceeded.
  const isOver = (name: 'difference' | 'imbalance') =>
    !isEmpty(threshold[name]) && Math.abs(Number(row[name]) || 0) > Number(threshold[name])
  if (row.type === 1) return isOver('difference')
  if (row.type === 2) return isOver('imbalance')
  if (row.type !== 3) return false
  const isBoth = !isEmpty(threshold.difference) && !isEmpty(threshold.imbalance)
  const over = [isOver('difference'), isOver('imbalance')]
  // With both limits set, both must be exceeded unless blackRulesOr is on. With only one set, that
  // one decides; asking for every one would then never succeed, since the unset limit counts as
  // not exceeded.
  return isBoth && !flagOn(tenantFlag, 'blackRulesOr') ? over.every(Boolean) : over.some(Boolean)
}

/** A customer whose meter is too far off gets a tag, or goes onto the blacklist. */
export function balanceMarks(tenantFlag: TenantFlagMap, row: MeterBalance): Partial<MeterBalance> {
  const rules = tenantFlag.marginCalculation
  if (!rules?.forAppControl) return {}
  // Several entries for one meter type may stand in the list; the last of them counts.
  const last = (list: Threshold[] = []) =>
    list.filter(({ miterType }) => Number(miterType) === row.type).pop()
  const tag = last(rules.forUserTag?.userTagList)
  const black = rules.addBlackReason && last(rules.forAddBlack?.addBlackConditionList)
  return {
    userTag: tag?.userTag && passes(tenantFlag, row, tag) ? tag.userTag : undefined,
    addBlack: black && passes(tenantFlag, row, black) ? rules.addBlackReason : undefined,
  }
}

const text = (value: unknown) => (value === undefined || value === null ? '' : String(value))
/**
 * Only figures with a decimal point are brought to fixed decimals; a whole number such as '12'
 * stays as it came.
 */
const rounded = (value: unknown) => (text(value).includes('.') ? decimal.fixed(text(value)) : text(value))

const CARRIED = [
  'totalBuygasQuantity',
  'totalBuygasAmt',
  'startMeterReading',
  'useQuantity',
  'totalUsedQty',
  'lastChargingMeterReading',
  'lastSettleDate',
  'communicationTime',
  'inletDirection',
  'productStr',
] as const
const READ = [
  'wordWheelQuantity',
  'liquidCrystalQuantity',
  'meterBalanceQuantity',
  'meterBalanceAmt',
] as const

interface Known {
  meterId: MeterBalance['meterId']
  /** What was read off the meter already stays. */
  entered?: MeterBalance
}

/** A meter as the billing side tells it. */
export function balanceRow(
  tenantFlag: TenantFlagMap,
  billed: Record<string, any>,
  { meterId, entered }: Known,
): MeterBalance {
  const type = Number(billed.meterBigType) || 1
  const carried = CARRIED.map((name) => [name, text(billed[name])])
  // A reading that was entered wins over the billed one, and is taken as it is, without rounding.
  const read = READ.map((name) => [name, isEmpty(entered?.[name]) ? rounded(billed[name]) : entered![name]])
  const row: MeterBalance = {
    ...Object.fromEntries([...carried, ...read]),
    ...(entered?.inletDirection && { inletDirection: entered.inletDirection }),
    type,
    meterNo: billed.meterNo,
    meterId,
  }
  // Nobody can enter what the tenant has taken out of the form.
  const isHidden = type === 3 && flagOn(tenantFlag, 'appMeterBalanceHideFieldFlag')
  // isComplete asks a type 3 meter for meterBalanceAmt, which a hidden field could not supply. An
  // amount that is already there is kept.
  return isHidden && isEmpty(row.meterBalanceAmt) ? { ...row, meterBalanceAmt: '0' } : row
}
