/*
 * Adds up the answers to the items the tenant lists and sets the sum against the quantity bought.
 */
import { decimal } from '#framework'
import { joinKey, mainAnswer, type RecordItemModel } from '#shared'
import { flagOn, type TenantFlagMap } from '#ui'

/** Why what a household uses does not fit what it has bought; the empty text when it does. */
export function totalFault(
  tenantFlag: TenantFlagMap,
  { templatesMap, value }: RecordItemModel,
  bought: string | number | undefined,
  unknown: string,
) {
  const list = tenantFlag.colectCheckOutIdList
  const ids: unknown[] = Array.isArray(list) ? list : []
  if (!flagOn(tenantFlag, 'collectCheckOutFlag')) return ''
  const entries = ids.flatMap((id) => templatesMap[String(id)] ?? [])
  // Only repetition 0 counts; an absent or non-numeric answer adds 0.
  const used = entries.map((entry) => Number(mainAnswer(entry, value[joinKey(entry.key, 0)])) || 0)
  const sum = decimal.sum(...used)
  // The caller's reason comes first, but only once something is used.
  if (sum > 0 && unknown) return unknown
  // Answers 2 and 1 against 5 bought differ by -2: the text says 少于 and drops the minus sign.
  const difference = decimal.fixed(decimal.minus(sum, Number(bought) || 0))
  if (!entries.length || Number(difference) === 0) return ''
  const names = entries.map(({ dataSource }) => dataSource[0].name).join('、')
  const isMore = Number(difference) > 0
  const what = `${names}${entries.length > 1 ? '之和' : ''}${isMore ? '多于' : '少于'}累计购买量`
  return `${what}${difference.replace('-', '')}`
}
