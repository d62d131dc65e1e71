import { inShell, ulmic } from '../runtime'
import { askPlugin } from '../shell/plugins'
import { loadWx } from '../shell/wechat'
import { toast } from '../toast'

const WENT_BACK = '用户手动返回'

async function scanInWx() {
  const wx = await loadWx()
  const text = await new Promise<string>((resolve, reject) =>
    wx.scanQRCode({
      needResult: 1,
      scanType: ['qrCode', 'barCode'],
      success: ({ resultStr }: { resultStr: string }) => resolve(resultStr),
      fail: reject,
    }),
  )
  // A bar code comes with its kind before it; other codes have commas of their own.
  return text.replace(/^[A-Z][A-Z\d_-]*,/i, '')
}

async function scanInShell() {
  const answer = await askPlugin('barcodeScanner', 'scan')
  const text = answer?.text || answer
  return typeof text !== 'string' || text === WENT_BACK || Number(answer.cancelled) === 1 ? '' : text
}

export const ULMScan = {
  /** The text of a QR code or bar code; empty when there is none. */
  doScan(cb?: (text: string) => void) {
    const { platform, isDev } = ulmic.runtime.env
    if (platform !== 'wx' && !inShell()) {
      if (isDev) cb?.('123456')
      else toast.show('当前环境不支持扫一扫')
      return
    }
    const scan = platform === 'wx' ? scanInWx : scanInShell
    scan().then(
      (text) => cb?.(text),
      () => cb?.(''),
    )
  },
}
