import {
  DefaultToastTime,
  later,
  readAnswer,
  shellPlugin,
  toast,
  ulmic,
  ULMBase,
  ULMImageModelType,
} from '#framework'

type Check = (label: string, value: any) => string

const checkFill: Check = (label, value) => {
  const filled =
    typeof value === 'object' && value !== null ? Object.keys(value).length > 0 : !ULMBase.isEmpty(value)
  return filled ? '' : `请录入${label}`
}

const checkPhone: Check = (label, value) => {
  const text = String(value ?? '')
  return text === '' || /^1[3-9]\d{9}$/.test(text) ? '' : `请输入正确的${label}`
}

/** Date text by letters of its own: y, M, d, h, m, s, q (quarter) and S (milliseconds), each once. */
function formatDate(date: Date, pattern = 'yyyy-MM-dd') {
  const year = String(date.getFullYear())
  const parts: [string, number][] = [
    ['M', date.getMonth() + 1],
    ['d', date.getDate()],
    ['h', date.getHours()],
    ['m', date.getMinutes()],
    ['s', date.getSeconds()],
    ['q', Math.floor(date.getMonth() / 3) + 1],
  ]
  let text = pattern.replace(/y+/, (run) => year.slice(Math.max(4 - run.length, 0)))
  for (const [letter, value] of parts) {
    text = text.replace(new RegExp(`${letter}+`), (run) =>
      run.length === 1 ? String(value) : String(value).padStart(2, '0'),
    )
  }
  return text.replace('S', String(date.getMilliseconds()))
}

function costTimeDesc(seconds: unknown) {
  const total = ULMBase.isEmpty(seconds) ? 0 : Math.floor(Number(seconds)) || 0
  const hours = Math.floor(total / 3600)
  const minutes = Math.floor((total % 3600) / 60)
  return `${hours ? `${hours}小时` : ''}${minutes ? `${minutes}分` : ''}${total % 60}秒`
}

/** A photo as lists and drafts hold it: a photo record, or an address. */
export type PhotoSource = string | Record<string, any> | null | undefined

function imgSrc(photo: PhotoSource): string {
  if (!photo || typeof photo === 'string') return photo || ''
  const uploaded = photo.photoUrl || photo.url
  if (uploaded) return uploaded
  if (photo.type === ULMImageModelType.WX) return photo.localId
  if (photo.type !== ULMImageModelType.APP) return photo.data
  // An update of the app moves its folder: what stands before "Documents" is then out of date.
  const { localId } = photo
  if (localId.startsWith('/var') && localId.includes('Documents')) {
    photo.localId = localId.slice(localId.indexOf('Documents'))
  }
  return `${ulmic.runtime.localPath ?? ''}${photo.localId}`
}

const isLocalImage = (path?: string) => !!path && /^(file|Documents|\/storage|\/data\/)/.test(path)

function imgShow(path: string): Promise<string> {
  if (!isLocalImage(path)) return Promise.resolve(path)
  const imagePath = path.startsWith('file') ? path.slice('file://'.length) : path
  return new Promise((resolve, reject) => {
    const fail = () => reject(new Error('获取本地图片base64失败'))
    try {
      shellPlugin('base64').image(
        { imagePath },
        (data: unknown) => resolve(`data:image/jpg;base64,${readAnswer(data)}`),
        fail,
      )
    } catch {
      fail()
    }
  })
}

/** The iOS shell's switch for the swipe that goes back. */
export function setWkWebViewAllowsBackForwardNavigationGestures(flag: boolean) {
  ;(window as any).WkWebView?.allowsBackForwardNavigationGestures?.(flag)
}

const inWindow = (pixels: number, size: number) => ((pixels * size) / 375).toFixed(5)

/** The kit's plain operations: toasts, form checks, texts, photo sources, charts. */
export const ULMBaseUI = {
  DefaultToastTime,
  toast,
  checkFill,
  checkPhone,
  formatDate,
  costTimeDesc,
  imgSrc,
  isLocalImage,
  imgShow,
  imgShowSrc: (photo: PhotoSource) => imgShow(imgSrc(photo)),
  /** The element that holds every popup, above all screens. */
  getContainerFunc: () => document.getElementById('app') ?? document.body,
  getCharts: later(() => import('./charts')),
  setWkWebViewAllowsBackForwardNavigationGestures,
  getRealWidth: (pixels: number) => inWindow(pixels, window.innerWidth),
  getRealHeight: (pixels: number) => inWindow(pixels, window.innerHeight),
}
