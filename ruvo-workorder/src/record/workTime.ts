import type { TemplateValue } from '#ui'

const secondsSince = (time: string, now: number) =>
  Math.max(0, Math.ceil((now - Date.parse(time.replace(' ', 'T'))) / 1000))

export interface Worked {
  isRunning: boolean
  seconds: number
}

/**
 * How long somebody has worked on an order: what was counted up to the last pause, and since then the time itself,
 * also while the app was closed.
 */
export function workedTime(form: TemplateValue, startsItself: boolean, now = Date.now()): Worked {
  const { manualTimeFlag, manualStartTime, startTime, costTimes = 0 } = form
  const isRunning = !!manualStartTime || (manualTimeFlag ?? startsItself)
  if (!isRunning) return { isRunning, seconds: costTimes }
  const since = manualStartTime || (!costTimes && startTime)
  return { isRunning, seconds: costTimes + (since ? secondsSince(since, now) : 0) }
}
