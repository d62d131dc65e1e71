import { ulmic } from '../runtime'
import { askPlugin, messageOf } from '../shell/plugins'

/** One line of a printout; the servers answer ready lists of them. */
export interface PrintLine {
  content: string
  /** 0 left, 1 centre, 2 right; or the digit as text. */
  position: 0 | 1 | 2 | '0' | '1' | '2'
  /** 1: large type. */
  size: number
  /** 0 normal, 1 bold, 2 italic. */
  fontstyle: 0 | 1 | 2
  newlineNum: number
  /** 1: a separator after the line, before the blank lines. */
  cutoffline: 0 | 1
  /** 0 text, 1 image, 2 bar code, 3 QR code. */
  contenttype: 0 | 1 | 2 | 3
}

const NO_PRINTER = '不支持蓝牙打印'
const PRINTED = '打印测试成功'

export const ULMPrint = {
  /** Prints on the tenant's Bluetooth printer. */
  doPrintByBlueTooth(contentList: PrintLine[], ok?: (answer?: any) => void, fail?: (message?: any) => void) {
    const { platform, isDev } = ulmic.runtime.env
    const prnDeviceType = ulmic.store.state.tolvar?.tenantInfo?.printDevice
    if (!prnDeviceType) return fail?.('未配置打印设备')
    if (isDev) return ok?.(PRINTED)
    if (platform !== 'app') return fail?.(NO_PRINTER)
    askPlugin('hyprinter', 'printer', { timeOut: 10, contentList, prnDeviceType }).then(
      (answer) => ok?.(answer),
      (failure) => fail?.(messageOf(failure)),
    )
  },

  /** Prints a document of the server on the POS terminal's own printer. Without the printer `message` is false. */
  doPrint(data: any, ok?: (answer: string) => void, fail?: (message: any, exception?: string) => void) {
    const { platform, isDev } = ulmic.runtime.env
    if (isDev) return ok?.(PRINTED)
    if (platform !== 'pos') return fail?.(NO_PRINTER)
    askPlugin('printinfo', 'doPrint', data).then(
      () => ok?.(''),
      (failure) =>
        failure instanceof Error ? fail?.(false, JSON.stringify(messageOf(failure))) : fail?.(failure),
    )
  },
}
