/**
 * Splits milliseconds into whole days, hours, minutes and seconds, and drops the rest.
 */
const SECOND = 1000
const [MINUTE, HOUR, DAY] = [60 * SECOND, 3600 * SECOND, 86_400 * SECOND]

/**
 * Each remainder feeds the next smaller unit: 90,061,000 ms are one day and 3,661,000 ms, hence
 * 1天1小时1分1秒.
 */
export const durationText = (ms: number) =>
  `${Math.floor(ms / DAY)}天${Math.floor((ms % DAY) / HOUR)}小时` +
  `${Math.floor((ms % HOUR) / MINUTE)}分${Math.floor((ms % MINUTE) / SECOND)}秒`
