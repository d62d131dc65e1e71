import { ULMBase } from '../base'
import { noteArrival } from '../pagestack/keep'
import { inShell, ulmic } from '../runtime'
import { askPlugin, messageOf, readAnswer } from '../shell/plugins'
import { loadWx } from '../shell/wechat'
import { fillNow } from '../time'
import { toast } from '../toast'
import { shrink, storePhotos } from './adding'
import { ULMImageModel, ULMImageModelType } from './photo'
import { UPLOAD_FAILED } from './transfer'
import { del, upload } from './upload'

export interface TakeOptions {
  /** A toast blocks the screen while the photos are processed. Default true. */
  loading?: boolean
  otherData?: Record<string, any>
  /** Upload even while working offline, and drop what could not be uploaded. */
  enforce?: boolean
}

export interface ChooseOptions extends TakeOptions {
  /** At most nine. */
  count?: number
  origin?: string[]
  /** Keep a photo of the camera in the phone's album too. */
  save?: boolean
}

type Photos = (photos?: ULMImageModel[]) => void

const NO_ALBUM = '无法打开相册，请稍后再试'
const CANCELS = ['Selection cancelled', 'Camera cancelled', 'no image selected']
/** The phone's album folder for photos of the camera. */
const ALBUM = '栖川'
const ANDROID = 1

const ownData = (otherData: object = {}, inside = false) => fillNow(ULMBase.deepCopy(otherData), inside)

/** The WeChat browser's own picker; a cancel gives no pictures. */
async function chooseInWx(count: number, origin: string[]) {
  const wx = await loadWx()
  return new Promise<string[]>((resolve, reject) => {
    wx.chooseImage({
      count,
      sizeType: ['compressed'],
      sourceType: origin,
      success: ({ localIds }: { localIds: string[] }) => resolve(localIds),
      fail: reject,
      cancel: () => resolve([]),
    })
  })
}

async function pickInWx(count: number, origin: string[], otherData: object) {
  try {
    const localIds = await chooseInWx(count, origin)
    return localIds.map((localId) => new ULMImageModel({ type: ULMImageModelType.WX, otherData, localId }))
  } catch {
    toast.fail(NO_ALBUM)
    return []
  }
}

function watermark({ imageName = '', watermark = '' }: Record<string, any>) {
  const { watermarkSizeAndriod, watermarkSizeIOS, watermarkColor } = ulmic.store.state.ulmic
  const size =
    ulmic.const.clientType === ANDROID ? 80 * (watermarkSizeAndriod || 1) : 32 * (watermarkSizeIOS || 1)
  return {
    imageName,
    watermark,
    watermarkFontSize: Math.trunc(size),
    watermarkColor: watermarkColor || '#FFFFFF',
  }
}

async function pickInShell(count: number, origin: string[], save: boolean, otherData: Record<string, any>) {
  const request = {
    sourceType: origin.length > 1 ? 3 : origin[0] === 'album' ? 1 : 2,
    maxSelection: count,
    fileName: ALBUM,
    saveToPhotoAlbum: save ? 1 : 0,
    ...watermark(otherData),
  }
  try {
    const { fileList, photoOrigin } = readAnswer(await askPlugin('pickerImage', 'pickerImage', request))
    otherData.origin = photoOrigin
    return (fileList as string[]).map(
      (localId) => new ULMImageModel({ type: ULMImageModelType.APP, otherData, localId }),
    )
  } catch (failure) {
    const reason = messageOf(failure)
    if (!CANCELS.some((text) => reason.includes(text))) toast.fail(`${NO_ALBUM}(${reason})`)
    return []
  }
}

async function choose(options: ChooseOptions = {}, cb?: (photos: ULMImageModel[]) => void) {
  const { platform } = ulmic.runtime.env
  if (platform === 'web') return
  const { loading = true, enforce = false, save = false } = options
  const count = Math.min(options.count || 1, 9)
  const known = ['camera', 'album'].filter((place) => options.origin?.includes(place))
  const origin = known.length ? known : ['camera', 'album']
  const otherData = ownData(options.otherData, true)

  const photos = await (platform === 'wx'
    ? pickInWx(count, origin, otherData)
    : pickInShell(count, origin, save, otherData))
  if (!photos.length) return
  const endLoading = loading ? toast.loading() : undefined
  const stored = storePhotos(photos, enforce, (added) => {
    endLoading?.()
    cb?.(added)
  })
  noteArrival(stored)
}

/** One photo from a data URL. Calls back once: with nothing when no photo remains. */
async function take(data: string, file: File | undefined, cb: Photos | undefined, options: TakeOptions = {}) {
  const { loading = true, enforce = false } = options
  const otherData = ownData(options.otherData)
  const endLoading = loading ? toast.loading() : undefined
  const end = (stored: ULMImageModel[]) => {
    endLoading?.()
    cb?.(stored.length ? stored : undefined)
  }
  if (!inShell()) {
    return storePhotos(
      [new ULMImageModel({ type: ULMImageModelType.INPUT, otherData, data, file })],
      enforce,
      end,
    )
  }
  const baseImage = data.slice(data.indexOf(',') + 1)
  const localId = await askPlugin('base64', 'base64', { baseImage }).then(readAnswer, () => undefined)
  if (!localId) {
    end([])
    return toast.fail(UPLOAD_FAILED)
  }
  return storePhotos([new ULMImageModel({ type: ULMImageModelType.APP, otherData, localId })], enforce, end)
}

/**
 * Takes photos, makes them small, and uploads them or, while the user works offline, keeps them on the device.
 * Whoever submits a record uploads first what has no `photoUrl` yet.
 */
export const ULMImage = {
  MessageUploadPhotoError: UPLOAD_FAILED,
  choose,
  inputImage: (input: { content: string; file?: File }, cb?: Photos, options?: TakeOptions) =>
    noteArrival(take(input.content, input.file, cb, options)),
  base64Image: (data: string, cb?: Photos, options?: TakeOptions) =>
    noteArrival(take(data, undefined, cb, options)),
  async compress(
    photo: ULMImageModel,
    cb?: (photo: ULMImageModel) => void,
    options: { loading?: boolean } = {},
  ) {
    const endLoading = options.loading ? toast.loading() : undefined
    await shrink(photo)
    endLoading?.()
    cb?.(photo)
  },
  upload,
  del,
}
