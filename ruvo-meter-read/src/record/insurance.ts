import { day } from '#framework'

const DAY = 24 * 60 * 60 * 1000

/** Insurances were sold with the readings until then. */
const END = new Date(2022, 6, 1)

export const isInsuranceInTime = (now = new Date()) => now < END

/** "YYYY-MM-DD" as local midnight; what is no date gives none. */
function localDate(text: string | undefined) {
  const [, year, month, day] = /^(\d{4})-(\d{1,2})-(\d{1,2})/.exec(text ?? '') ?? []
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : undefined
}

/** The same day three months before, or that month's last: 2024-5-31 gives 2024-2-29. */
export function computeThreeMonthsAgo(date: string) {
  const given = localDate(date)
  return given ? day(given).subtract(3, 'month').format('YYYY-M-D') : ''
}

/** From this moment on an insurance can be renewed. */
function renewalStart(endDate: string) {
  const start = localDate(computeThreeMonthsAgo(endDate))
  return start && new Date(start.getTime() + DAY)
}

/** "1" while a customer is insured and it is too early to renew. */
export function insuranceNow(insurance: unknown, endDate?: string, now = new Date()) {
  const renewal = endDate ? renewalStart(endDate) : undefined
  return insurance && renewal && now < renewal ? String(insurance) : '0'
}
