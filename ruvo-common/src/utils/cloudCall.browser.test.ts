/*
 * Checks which chat addresses `cloudCallUrl` accepts, in a real browser.
 */
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { cloudCallUrl } from '.'

test('the customer service is a page, never a script that would run within the app', () => {
  startRuntime()
  // The query holds the current time, so only the part before "?" can be compared.
  const pageAt = (address: string) => cloudCallUrl({ userName: '林小舟' }, {}, address).split('?')[0]
  expect(pageAt('https://chat.invalid/qc')).toBe('https://chat.invalid/qc/webChat')
  expect(pageAt('/chat')).toBe('/chat/webChat')
  for (const script of [
    'javascript:alert(1)//',
    ' JavaScript:alert(1)//',
    'java\nscript:alert(1)//',
    'data:text/html,x',
  ]) {
    // Browsers ignore case, leading spaces and line breaks in a scheme, so these variants must be
    // refused too.
    expect(pageAt(script), script).toBe('')
  }
})
