import { decimal, ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import { parseExtras } from './extras'
import type { Id, MeterRecord } from './types'

/** Above so many percent over the average a reader is asked to look again. */
const MOST_PERCENT = 40

interface KindFormula {
  value?: Id
  formula?: string
}

const lastMatch = (formulas: KindFormula[] | undefined, kind: unknown) =>
  (formulas ?? []).filter(({ formula, value }) => formula && String(value) === String(kind ?? '')).at(-1)
    ?.formula

/** The rule for conspicuous usages; kinds of customers may have their own. */
export function formulaFor(flags: TenantFlagMap, meter: MeterRecord, userType?: string): string {
  const own = ULMBase.tryGetJson(flags.checkGasQuantityFormulaNewExtend) as
    { custSubTypeFormula?: KindFormula[]; userTypeFormula?: KindFormula[] } | undefined
  const { custSubType } = parseExtras(meter)
  const bySubType = ULMBase.isEmpty(custSubType) ? undefined : lastMatch(own?.custSubTypeFormula, custSubType)
  return bySubType ?? lastMatch(own?.userTypeFormula, userType) ?? flags.checkGasQuantityFormula ?? ''
}

const compares: Record<string, (used: number, limit: number) => boolean> = {
  '>': (used, limit) => used > limit,
  '>=': (used, limit) => used >= limit,
  '<': (used, limit) => used < limit,
  '<=': (used, limit) => used <= limit,
}

function holds(term: string, used: number) {
  const [, operator, limit] = /^([^\d.-]*)(.*)$/.exec(term)!
  return compares[operator]?.(used, Number(limit) || 0) ?? false
}

/** Whether a usage is one that the formula wants looked at, such as ">100|<5" or ">=10&<=20". */
export function isFormulaMet(formula: string, usedQuantity: unknown) {
  const used = Number(usedQuantity)
  if (!formula || !(used > 0)) return false
  const terms = formula.split(/[&|]/).map((term) => holds(term, used))
  return formula.includes('|') ? terms.some(Boolean) : terms.every(Boolean)
}

/** By how many percent a usage lies too far above the average; 0 when it doesn't. */
export function overUse(usedRate: string | undefined, flags: TenantFlagMap) {
  const rate = parseInt(usedRate || '0', 10)
  const limit = parseInt(flags.exceptionAlertPercentage, 10)
  return rate > (Number.isNaN(limit) ? MOST_PERCENT : limit) ? rate : 0
}

export const hasStandard = (flags: TenantFlagMap) =>
  flagOn(flags, 'checkUsedQuantityStandardFlag') && !!flags.standardUsedQuantity

export const isBelowStandard = ({ usedQuantity }: MeterRecord, flags: TenantFlagMap) =>
  Number(usedQuantity) > 0 && Number(usedQuantity) < Number(flags.standardUsedQuantity)

/** What a card meter's figures leave unexplained of the gas that was bought; 0 as long as one is missing. */
export function cardDifference(meter: MeterRecord) {
  const { totalBuygasQuantity, totalQuantity, residualQuantity, cardResidualQuantity } = meter
  const figures = [totalBuygasQuantity, totalQuantity, residualQuantity, cardResidualQuantity]
  if (figures.some(ULMBase.isEmpty)) return 0
  const explained = decimal.sum(totalQuantity, residualQuantity, cardResidualQuantity)
  return decimal.round(decimal.minus(totalBuygasQuantity, explained))
}
