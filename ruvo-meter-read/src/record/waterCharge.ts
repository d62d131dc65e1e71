import { decimal, formatTime, ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { Customer, MeterRecord } from './types'

/** Meters for water with a card: their usage is paid in advance. */
export const isWaterCard = ({ meterModelId }: MeterRecord) => String(meterModelId) === '12'

/** All meters of such an address draw on one ladder of prices. */
const ONE_LADDER = 7

/** Usage is spread over so many years at most. */
const YEARS = 4

const isEmpty = (value: unknown) => ULMBase.isEmpty(value)
const number = (value: unknown) => Number(value) || 0
const split = (text: unknown, by: string) => (isEmpty(text) ? [] : String(text).split(by))

/** A date that is given as a text or in milliseconds, as a text that can be compared; empty for none. */
const timeOf = (date: unknown) =>
  formatTime(/^\d{12,13}$/.test(String(date)) ? Number(date) : String(date ?? ''), 'YYYY-MM-DD HH:mm:ss')

function monthOf(date: unknown) {
  const [year, month] = timeOf(date).split('-').map(Number)
  return year ? { year, month } : undefined
}

/** How many months of each year lie between two readings. */
function getMonthCountList(last: unknown, now: unknown): number[] {
  const from = monthOf(last)
  const to = monthOf(now)
  if (!from || !to || from.year > to.year) return []
  const months = Array.from({ length: to.year - from.year + 1 }, () => 12)
  months[0] = 12 - from.month
  months[months.length - 1] = to.month
  return months.slice(-YEARS)
}

/** A usage over the years, by their months; what can't be divided belongs to the first. */
function sharesOf(usage: number, months: number[]) {
  const all = decimal.sum(...months)
  const later = months.slice(1).map((count) => Math.floor(decimal.times(count, usage) / all))
  return [decimal.minus(usage, decimal.sum(...later)), ...later]
}

interface Tier {
  price: number
  /** What can still be used at this price; the last tier has no end. */
  value: number
}

/** What a meter's `extend` says of its ladder. */
const cycleOf = ({ extend }: MeterRecord): Record<string, any> => (extend && ULMBase.tryGetJson(extend)) || {}

const yearOf = (meter: MeterRecord) => monthOf(cycleOf(meter).cycEndDate)?.year ?? NaN

/** What one meter's usage costs in a year, tier after tier. */
function getNewPriceList(meter: MeterRecord, reference: MeterRecord, year: number): Tier[] {
  const prices = split(meter.ladderPrice, ',').map(number)
  const left = (amounts: unknown) =>
    split(amounts, '|')
      .slice(0, prices.length)
      .map((value, at) => ({ price: prices[at], value: number(value) }))

  const end = yearOf(meter)
  const { cycSurplus, lastYearCycSurplus, twoYearsAgoCycSurplus, threeYearsAgoCycSurplus } = cycleOf(meter)
  const own = [cycSurplus, lastYearCycSurplus, twoYearsAgoCycSurplus, threeYearsAgoCycSurplus][end - year]
  if (!isEmpty(own)) return left(own)
  const ofReference = cycleOf(reference).cycSurplus
  if (yearOf(reference) > end && year === yearOf(reference) && !isEmpty(ofReference)) return left(ofReference)

  const ranges = split(meter.ladderRange, ';').slice(0, prices.length)
  return ranges.length
    ? ranges.map((range, at) => {
        const [low, high] = range.split(',').map(number)
        return { price: prices[at], value: Math.trunc(high - low) }
      })
    : [{ price: 0, value: 0 }]
}

/** Prices a usage, and takes it out of the tiers. */
function draw(usage: number, tiers: Tier[]) {
  let rest = usage
  let price = 0
  for (const [at, tier] of tiers.entries()) {
    const isLast = at === tiers.length - 1
    const taken = isLast ? rest : Math.min(tier.value, rest)
    price = decimal.sum(price, decimal.times(taken, tier.price))
    rest = decimal.minus(rest, taken)
    if (!isLast) tier.value = decimal.minus(tier.value, Math.max(0, taken))
    if (rest <= 0) break
  }
  return decimal.round(price)
}

/** The meter with the latest cycle among the first ones. */
const referenceAmong = (meters: MeterRecord[]) =>
  meters.reduce((latest, meter) => {
    const end = timeOf(cycleOf(latest).cycEndDate)
    return end && timeOf(cycleOf(meter).cycEndDate) > end ? meter : latest
  })

function getTotalUsedPrice({ recordList, serverTime }: Customer & { serverTime?: unknown }) {
  const thisYear = monthOf(serverTime)?.year ?? new Date().getFullYear()
  const isShared = Number(cycleOf(recordList[0]).addrType) === ONE_LADDER
  let leftByOthers: Tier[] | undefined
  const prices = recordList.map((meter, index) => {
    const reference = referenceAmong(recordList.slice(0, index + 1))
    const ladders = new Map<number, Tier[]>()
    const ladderOf = (year: number) => {
      const isDrawn = leftByOthers && (year === thisYear || year === yearOf(meter))
      const ladder =
        ladders.get(year) ??
        (isDrawn ? leftByOthers!.map((tier) => ({ ...tier })) : getNewPriceList(meter, reference, year))
      ladders.set(year, ladder)
      return ladder
    }
    const usage = number(meter.usedQuantity)
    const shares = sharesOf(usage, getMonthCountList(meter.lastMeterreadTime, serverTime))
    const costs = shares.map((share, at) => draw(share, ladderOf(thisYear - (shares.length - 1 - at))))
    if (isShared && usage > 0) leftByOthers = ladderOf(thisYear)
    return decimal.sum(...costs)
  })
  return decimal.round(decimal.sum(...prices))
}

function usageOf(meter: MeterRecord, flags: TenantFlagMap) {
  const { thisMeterNum, lastMeterNum } = meter
  if (isWaterCard(meter) || isEmpty(thisMeterNum)) return ''
  const usage = decimal.minus(thisMeterNum, number(lastMeterNum))
  return flagOn(flags, 'inputDecimalForMeterBaseFlag') ? decimal.fixed(usage) : Math.trunc(usage)
}

/** Works out what a customer has used, what that costs, and what is left of his balance. */
export function updateUsage(customer: Customer & { serverTime?: unknown }, flags: TenantFlagMap) {
  const { recordList, sewagePrice, accountBalance, feesTotal, cashSurplus } = customer as Record<string, any>
  const meters: MeterRecord[] = recordList
  for (const meter of meters) meter.usedQuantity = usageOf(meter, flags)
  const [first] = meters
  const usages = meters.map(({ usedQuantity }) => usedQuantity)
  if (Number(flags.meterreadSubmitWay ?? 0) === 0 && usages.some(isEmpty)) {
    const known = [cashSurplus, accountBalance].find((value) => !isEmpty(value))
    Object.assign(first, { totalUsedQuantity: '', totalPrice: '', cashSurplus: known ?? '' })
    return
  }
  const totalUsedQuantity = decimal.sum(...usages)
  const totalUsedPrice = getTotalUsedPrice(customer)
  const totalSewagePrice = decimal.round(decimal.times(totalUsedQuantity, number(sewagePrice)))
  const totalPrice = decimal.round(decimal.sum(totalUsedPrice, totalSewagePrice))
  Object.assign(first, {
    ...{ totalUsedQuantity, totalUsedPrice, totalSewagePrice, totalPrice },
    cashSurplus: decimal.round(decimal.sum(number(accountBalance), -number(feesTotal), -totalPrice)),
  })
}

/** What is left of the two tiers of the year, in words. */
export function surplusText(given: unknown) {
  if (isEmpty(given) || Number(given) === 0) return '单一价不计算'
  const [first, second] = String(given).split(',')
  return second === undefined ? first : `一阶${first || 0};二阶${second || 0}`
}
