/*
 * Runs `checkAmount` over good and bad amounts; an empty message from it means that the text is
 * fine.
 */
import { expect, test } from 'vitest'
import { checkAmount } from './cars'

test('amounts have at most five decimals', () => {
  const isFine = (text: string) => !checkAmount('', text)
  expect(['', '0', '12', '12.5', '0.12345'].every(isFine)).toBe(true)
  expect(['012', '1.', '.5', '-1', '1.123456'].some(isFine)).toBe(false)
})
