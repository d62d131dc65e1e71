import type { TenantFlagMap } from '#ui'
import { dataTemporaryExpire } from './access'

const HOUR = 3_600_000

/** For how long a draft has been expired, in milliseconds; 0 while it is good. */
export function expiredFor({ cacheTime }: { cacheTime?: number }, flags: TenantFlagMap, now = Date.now()) {
  const hours = dataTemporaryExpire(flags)
  return hours && cacheTime ? Math.max(0, now - cacheTime - hours * HOUR) : 0
}

const UNITS: [seconds: number, name: string][] = [
  [86_400, '天'],
  [3600, '小时'],
  [60, '分钟'],
  [1, '秒'],
]

/** 1天0小时3分钟4秒: from the first unit that has something on, all are told. */
export function timeConsuming(milliseconds: number) {
  let left = Math.round(milliseconds / 1000)
  return UNITS.reduce((text, [seconds, name]) => {
    const count = Math.floor(left / seconds)
    left %= seconds
    return text || count ? `${text}${count}${name}` : ''
  }, '')
}
