import { later, ulmic } from '#framework'
import { settings } from '../../settings'

const loadCiphers = later(() => import('crypto-js'))

/** The portal takes the key's bytes as they are, though 12 are no key length of AES: only this library does too. */
async function encrypt(text: string) {
  const { default: crypto } = await loadCiphers()
  const { AES, enc, mode, pad } = crypto
  const key = enc.Utf8.parse(settings.cardLinkKey)
  return AES.encrypt(enc.Utf8.parse(text), key, { mode: mode.ECB, padding: pad.Pkcs7 }).toString()
}

/** The employee's card in the web portal, for another phone; the empty text when the build knows no portal. */
export async function getQRcodeValue(accountNo: string, tenantPortal = '') {
  const online = ulmic.runtime.env.server === 'production'
  const portal = tenantPortal || (online ? settings.portalProduction : settings.portalTesting)
  if (!portal || !settings.cardLinkKey) return ''
  // The portal reads the cipher text as it stands, with its "+" and "=".
  return `${portal}/userCard.html?sysUserId=${await encrypt(accountNo)}&online=${online}&dynamic=true`
}
