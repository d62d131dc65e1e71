/*
 * Checks the link on the employee's card: which portal it leads to, and that the account number
 * stands in it as cipher text. The expected cipher text is worked out with the browser's standard
 * crypto rather than with the library under test. Settings and runtime are shared by the steps, so
 * their order matters.
 */
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { setCommonSettings } from '../../settings'
import { getQRcodeValue } from './cardLink'

const start = (server: 'production' | 'testing') => startRuntime({ env: { server } })

/** One block without a chain is what a chain makes of its first block. */
async function firstBlock(text: string, key: string) {
  const bytes = (value: string) => new TextEncoder().encode(value)
  const secret = await crypto.subtle.importKey('raw', bytes(key), 'AES-CBC', false, ['encrypt'])
  // XOR with an initial vector of zeros changes nothing, which makes CBC equal to ECB here. "8001"
  // is 4 bytes, padded to 16; a text of 16 bytes or more would yield a second block and no longer
  // match.
  const cipher = await crypto.subtle.encrypt({ name: 'AES-CBC', iv: new Uint8Array(16) }, secret, bytes(text))
  return btoa(String.fromCharCode(...new Uint8Array(cipher)))
}

test('the card link leads to the portal of build or tenant and hides the account number', async () => {
  const cardLinkKey = '0123456789abcdef'
  const portals = { portalProduction: 'https://live.invalid', portalTesting: 'https://try.invalid' }
  setCommonSettings({ ...portals, cardLinkKey })
  const account = await firstBlock('8001', cardLinkKey)
  const link = (portal: string, online: boolean) =>
    `${portal}/userCard.html?sysUserId=${account}&online=${online}&dynamic=true`

  start('production')
  expect(await getQRcodeValue('8001')).toBe(link('https://live.invalid', true))
  start('testing')
  expect(await getQRcodeValue('8001')).toBe(link('https://try.invalid', false))
  // A tenant's portal goes before that of the build, while "online" still follows the server.
  expect(await getQRcodeValue('8001', 'https://own.invalid')).toBe(link('https://own.invalid', false))

  // The portal's key of four characters, twelve bytes, is taken too.
  setCommonSettings({ cardLinkKey: '栖川样例' })
  // Standard crypto refuses a key of 12 bytes, so the form alone is checked: one block of 16 bytes
  // is 22 characters and "==" in Base64.
  expect(await getQRcodeValue('8001')).toMatch(/sysUserId=[\w+/]{22}==&online/)
  setCommonSettings({ cardLinkKey: '' })
  // The portals set above still hold; the missing key alone makes the link empty.
  expect(await getQRcodeValue('8001')).toBe('')
})
