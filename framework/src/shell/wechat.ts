/*
 * Gets the WeChat SDK onto the page and configures it for the current package. `startup.ts` first
 * stores what `loadWx` returns in `ulmic.wx`, which `configureSdk` relies on, and runs
 * `configureWx` as its default WeChat step once `currentConfig` is set. A failed request counts as
 * no answer, so the outcome shows only in the store's `loadWXConfig`.
 */
import { ULMBase } from '../base'
import { askServer } from '../net/ask'
import { ulmic } from '../runtime'
import type { PackageConfig, RequestOptions } from '../types'
import { outside } from './outside'
import { loadScript } from './script'

/** The WeChat SDK, loaded once. */
export async function loadWx(): Promise<any> {
  if (ulmic.wx) return ulmic.wx
  if (!(window as any).wx) await loadScript(outside.wxSdk)
  return (window as any).wx
}

const API_LIST = [
  'chooseImage',
  'uploadImage',
  'hideAllNonBaseMenuItem',
  'previewImage',
  'getLocation',
  'chooseWXPay',
  'getNetworkType',
  'scanQRCode',
  'chooseInvoiceTitle',
]

/** The answer of a request, or nothing however else it ended: the start-up goes on. */
const ask = (options: RequestOptions) => askServer(options).catch(() => undefined)

function authenticateAddress({ WxAuthenticateApi: address }: PackageConfig) {
  if (!Array.isArray(address)) return address
  const index = ULMBase.getPramVal('ulmOAuthUrlIndex')
  // With three addresses, index "2" picks the third, while "3" or a text that is no number falls
  // back to the first.
  return address[index && Number(index) < address.length ? Number(index) : 0]
}

function configureSdk(result: any) {
  const wx = ulmic.wx
  return new Promise<1 | 2>((resolve) => {
    wx.ready(() => resolve(1))
    wx.error(() => resolve(2))
    wx.config({
      beta: true,
      debug: false,
      appId: result.appId,
      timestamp: result.timestamp,
      nonceStr: result.nonce || result.nonceStr,
      signature: result.signature,
      jsApiList: (window as any).__wxjs_is_wkwebview ? [...API_LIST, 'getLocalImgData'] : API_LIST,
    })
  })
}

/** Exchanges the address's token and configures the SDK. Never fails: `loadWXConfig` tells how it ended. */
export async function configureWx() {
  const { env, currentConfig } = ulmic.runtime
  if (env.platform !== 'wx' || !currentConfig) return
  const authenticate = authenticateAddress(currentConfig)
  if (authenticate) await ask({ url: authenticate, params: { token: ULMBase.getPramVal('token') } })
  if (!currentConfig.WxConfigApi) return
  // WeChat signs the page address without its fragment, so the part from `#` on is cut off.
  const params = { opid: ULMBase.getPramVal('opId'), url: window.location.href.split('#')[0] }
  const answer = await ask({ url: currentConfig.WxConfigApi, params })
  // Without an answer the state is 2 at once and the SDK is left alone.
  const state = answer ? await configureSdk(answer.result ?? {}) : 2
  ulmic.store.commit('ulmic/ULMIC_LOAD_WX_CONFIG', state)
}
