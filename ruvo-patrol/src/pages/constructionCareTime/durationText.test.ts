/*
 * Checks the text for a span of time, from zero to more than a day.
 */
import { expect, test } from 'vitest'
import { durationText } from './durationText'

// 59,999 ms stay 59 seconds: parts of a second are cut off, not rounded.
test.each([
  [0, '0天0小时0分0秒'],
  [59_999, '0天0小时0分59秒'],
  [150_000, '0天0小时2分30秒'],
  [90_061_000, '1天1小时1分1秒'],
])('%d ms are %s', (ms, text) => expect(durationText(ms)).toBe(text))
