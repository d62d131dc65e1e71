import dayjs from 'dayjs'

export type TimeInput = Date | number | string

/** To reckon with days and months; "-" and "/" in a date text mean the same, no time means now. */
export const day = (time: TimeInput | null = Date.now()) =>
  dayjs(typeof time === 'string' ? time.replace(/\//g, '-') : time)

/** Local time as text. What is no date, such as the null of a server's record, gives the empty text. */
export function formatTime(time: TimeInput | null = Date.now(), pattern = 'YYYY-MM-DD') {
  const date = day(time)
  return date.isValid() ? date.format(pattern) : ''
}

const NOW = '__now__'

/**
 * A copy of a photo's extra parameters with the time in place of "__now__": of the whole value, or with
 * `inside` also of its first occurrence within a text.
 */
export function fillNow(otherData: Record<string, any>, inside = false) {
  const time = formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')
  const fill = (value: unknown) => {
    if (value === NOW) return time
    return inside && typeof value === 'string' ? value.replace(NOW, time) : value
  }
  return Object.fromEntries(Object.entries(otherData).map(([key, value]) => [key, fill(value)]))
}
