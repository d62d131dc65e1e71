/*
 * Builds the short texts on a customer's row: coloured tags, the line with meter and box number,
 * and the line that names the plan. All three functions look up the list's entry in ROWS, which
 * fixes what that list may show; the customer's data and the tenant's flags then decide what
 * really appears.
 */
import { flagOn, type TenantFlagMap } from '#ui'
import type { TagType } from 'vant'
import { parseExtras } from './extras'
import type { Customer } from './types'

/**
 * Indexed by recordState, 0 to 2.
 */
const STATES = ['未执行', '已执行', '待复查']

type Tag = 'done' | 'kept' | 'incomplete' | 'partly' | 'expired' | 'owes' | 'dog' | 'state'

interface RowSpec {
  /**
   * Their order here is the order in which they are returned.
   */
  tags: Tag[]
  /** Values of the tenant's switch for meter boxes with which the first box's number is shown. */
  boxes?: string[]
  /** Among the customers of many plans: says which. */
  hasPlan?: boolean
}

/** What each list tells of its customers. */
const ROWS = {
  open: { tags: ['kept', 'incomplete', 'partly', 'expired', 'owes', 'dog'], boxes: ['0', '2'] },
  done: { tags: ['kept', 'owes', 'dog', 'expired'] },
  found: { tags: ['done', 'kept', 'owes', 'dog', 'state', 'expired'], boxes: ['0', '1'], hasPlan: true },
  scanned: { tags: ['done', 'kept', 'owes', 'dog', 'state', 'expired'], hasPlan: true },
  saved: { tags: ['kept', 'incomplete', 'partly', 'expired'] },
} satisfies Record<string, RowSpec>

/**
 * Follows the keys of ROWS: `satisfies` checks the entries without widening the keys, so a new
 * list is known here at once.
 */
export type CustomerList = keyof typeof ROWS

export function tagsOf(list: CustomerList, customer: Customer, flags: TenantFlagMap): [string, TagType][] {
  const { isCache, isValidate, isOverdueData, needUpdateUserMeter, feesTotal, recordState } = customer
  const [first] = customer.recordList ?? []
  const isWater = flagOn(flags, 'waterFlag')
  // Only a draft can be incomplete; a customer without one gets neither this tag nor the one for a
  // partial submit.
  const isIncomplete = !!isCache && !isValidate
  const isOpen = !!customer.recordList?.some(({ editFlag }) => editFlag)
  // Each tag needs an entry here, and false means that it doesn't apply.
  const texts: Record<Tag, [string, TagType] | false> = {
    done: isOpen ? ['未完成', 'primary'] : ['已完成', 'default'],
    kept: !!isCache && ['已暂存', 'success'],
    incomplete: isIncomplete && ['信息不全', 'danger'],
    partly: isIncomplete && isWater && !!needUpdateUserMeter && ['部分提交', 'danger'],
    expired: !!isCache && !!isOverdueData && ['过期数据', 'danger'],
    owes: isWater && Number(feesTotal) > 0 && ['欠费', 'warning'],
    dog: !!first && !!Number(parseExtras(first).hasDog) && ['养狗', 'warning'],
    state: [STATES[Number(recordState)] ?? '', 'default'],
  }
  // An unknown recordState yields an empty text, which is dropped here along with the false ones.
  return ROWS[list].tags.map((tag) => texts[tag]).filter((tag): tag is [string, TagType] => !!tag && !!tag[0])
}

/** The first meter's number and that of its box, as far as the tenant shows them. */
export function meterLineOf(list: CustomerList, { recordList }: Customer, flags: TenantFlagMap): string {
  const [first] = recordList ?? []
  if (!first) return ''
  // Typed as RowSpec so that `boxes` can be read from entries that lack it; those never show a
  // box.
  const { boxes = [] }: RowSpec = ROWS[list]
  // The switch's value is compared as text: 2 shows the box among open customers, but not among
  // found ones.
  const hasBox = flagOn(flags, 'collectMeterBox') && boxes.includes(String(flags.collectMeterBox.extra))
  const number = flagOn(flags, 'multiMeterSingleParallelShowFlag') ? `表号${first.meterNo ?? ''}` : ''
  return `${number}${hasBox && first.meterCaseNo ? `（${first.meterCaseNo}）` : ''}`
}

/**
 * The customer's own period goes before that of his first meter; lists without hasPlan get an
 * empty line.
 */
export function planLineOf(list: CustomerList, { planName, meterreadPeriod, recordList }: Customer): string {
  const { hasPlan }: RowSpec = ROWS[list]
  return hasPlan
    ? `计划：${planName ?? ''}(${meterreadPeriod ?? recordList?.[0]?.meterreadPeriod ?? ''})`
    : ''
}
