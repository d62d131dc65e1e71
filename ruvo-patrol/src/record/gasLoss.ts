import { checkAmount, MEASURES } from './itemFields'
import { computeFormula } from './formula'
import { InputType } from './inputTypes'
import type { TemplateItem } from './types'

const LOSS = 'gasLoss'

/** Of two formulas the chosen pressure decides. */
function formulaOf(items: TemplateItem[], formula: string, values: Record<string, any>) {
  const [first, second] = formula.split(',')
  if (!second) return first
  const choice = items.find(
    ({ inputType, extraValue }) => Number(inputType) === InputType.oneOfTwo && extraValue,
  )
  const chosen = choice && values[choice.nameEn]
  if (!chosen) return ''
  return choice.extraValue!.startsWith(chosen) ? first : second
}

/** The gas that is lost while a pipe is tied in, with three decimals; `undefined` where a form doesn't ask for it. */
export function gasLoss(items: TemplateItem[], values: Record<string, any>): string | undefined {
  const item = items.find(({ nameEn }) => nameEn === LOSS)
  if (!item?.formula) return undefined
  const isMeasured = MEASURES.every((name) => values[name] && !checkAmount('', values[name]))
  const formula = isMeasured && formulaOf(items, item.formula, values)
  return (formula && computeFormula(formula, values)?.toFixed(3)) || ''
}
