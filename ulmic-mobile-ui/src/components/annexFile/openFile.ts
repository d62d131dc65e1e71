/*
 * Chooses how to open a file from its address and the client the app runs in. Office documents go
 * to the online viewer, PDFs take a way that depends on the client, and the rest is downloaded,
 * office files on a private host included.
 */
import { outside, SHELL_BAR_COLOR, shell, toast, ulmic, ULMUtility } from '#framework'
import { isOffice, isPdf } from './fileKind'

const IOS = 2
const ANDROID = 1
/** Hosts that the online viewer can't reach. */
const PRIVATE_NET = '192.168'

function openInShell(url: string) {
  ULMUtility.openWebPage(undefined, () => toast.fail('文件预览失败'), {
    url,
    title: '文件预览',
    showNavigation: '1',
    navigationBackgroundColor: SHELL_BAR_COLOR,
  })
}

function download(address: string, explain = (message: string) => message) {
  toast.loading('正在下载')
  ULMUtility.downloadFile(
    address,
    (message) => toast.show(message),
    (message) => toast.show(explain(message)),
  )
}

/**
 * A missing plugin and a lookup that throws both count as no.
 */
function canDownload() {
  try {
    return !!shell.plugin('fileTransfer')
  } catch {
    return false
  }
}

function openPdf(address: string) {
  const { clientType } = ulmic.const
  if (clientType === IOS) return openInShell(address)
  if (clientType === ANDROID && canDownload()) {
    return download(address, (message) => `${message}(url:${address})`)
  }
  toast.fail('该文件类型暂不支持预览')
}

/** Opens a file that is no picture: in a viewer where there is one, else by downloading it. */
export function openFile(address: string) {
  // Asked before the PDF check, so "a.doc.pdf" counts as an office document.
  if (isOffice(address) && !address.includes(PRIVATE_NET))
    return openInShell(`${outside.officeViewer}${address}`)
  if (isPdf(address)) return openPdf(address)
  download(address)
}
