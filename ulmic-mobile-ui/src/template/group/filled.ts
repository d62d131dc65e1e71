import { ULMBase } from '#framework'
import type { TemplateField, TemplateRow, TemplateValue } from '../../types'
import { clearTemplateData } from '../../utils/normalise'
import { isBlank, sameText } from '../../utils/options'
import { getTemplateData } from '../../utils/submission'
import { flattenUnits } from '../fields'

/** What a search by the field `owner`, or a choice in it, has found. */
type Found = Record<string, any>

const isSame = (held: unknown, given: unknown) =>
  typeof given === 'object' ? ULMBase.deepCompare(held, given) : sameText(held, given)

/** The screen's own field remembers what it has filled in, and so does the screen when it comes back. */
export function noteFilled(rows: TemplateRow[], owner: string, found: Found): Found {
  const fields = flattenUnits(rows)
  const field = fields.find(({ enName }) => enName === owner)
  const former = field?.filled ?? {}
  if (field) field.filled = ULMBase.pick(found, ...fields.map(({ enName }) => enName))
  return former
}

/**
 * Empties the fields that hold what `owner` had found before, and for which it has found nothing now: a customer keeps
 * no phone number of another. What was typed since, or came from elsewhere, stays.
 */
export function takeBack(rows: TemplateRow[], form: TemplateValue, owner: string, found: Found) {
  const former = noteFilled(rows, owner, found)
  const isOutdated = (field: TemplateField) => {
    const { enName } = field
    if (enName === owner || isBlank(former[enName]) || !isBlank(found[enName])) return false
    return isSame(getTemplateData(field, form)[enName], former[enName])
  }
  for (const row of rows) if (!Array.isArray(row) && isOutdated(row)) clearTemplateData(row, form)
}
