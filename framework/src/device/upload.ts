import { ULMBase } from '../base'
import { getPackageConfig, LOGIN_OVER, loginInvalid, supportsOffline, ULMNet } from '../net'
import { inShell, ulmic } from '../runtime'
import { askPlugin, readAnswer } from '../shell/plugins'
import { loadWx } from '../shell/wechat'
import { toast } from '../toast'
import type { ResponseEnvelope } from '../types'
import { ULMImageModelType, type ULMImageModel } from './photo'

export interface UploadOptions {
  /** A toast blocks the screen meanwhile. */
  loading?: boolean
  /** Hand back nothing when the upload fails, so that the photo does not wait for a later one. */
  enforce?: boolean
}

/** Without a photo there is nothing left to keep. */
export type Uploaded = (photo?: ULMImageModel, failed?: boolean) => void

interface Outcome {
  photo?: ULMImageModel
  failed?: boolean
  /** Told once the caller has heard. */
  message?: string
}

export const UPLOAD_FAILED = '上传图片失败'

/** Takes over what the server answered: the photo's address, with its key or alone. */
function isTaken(photo: ULMImageModel, result: any) {
  const photoUrl = result?.photoUrl || result
  if (!photoUrl || typeof photoUrl !== 'string') return false
  photo.photoUrl = photoUrl
  photo.photoKey = result.photoKey || photo.photoKey
  return true
}

/** The photo waits for a later upload wherever there can be one. */
function postpone(photo: ULMImageModel, enforce: boolean): Outcome {
  const waits = supportsOffline(getPackageConfig()) && !enforce
  return { photo: waits ? photo : undefined, failed: true, message: UPLOAD_FAILED }
}

/** The server's code in a plugin's failure, which may carry the envelope one level deeper. */
function codeOf(failure: unknown) {
  const answer = readAnswer(failure)
  return String(answer?.responseCode ?? readAnswer(answer?.errorMsg)?.responseCode ?? '')
}

/** Asks the shell to delete the photo's file. */
export function del({ localId }: ULMImageModel) {
  if (inShell()) askPlugin('imageutils', 'delteImage', { picUrl: localId }).catch(() => {})
}

async function sendFile(photo: ULMImageModel) {
  photo.otherData = Object.assign(photo.otherData ?? {}, { channelType: inShell() ? 2 : 1 })
  return askPlugin('uploadImage', 'uploadImage', {
    photoPath: photo.localId,
    uploadUrl: `${ULMNet.baseUrl({})}${getPackageConfig()?.UploadAppImageApi ?? ''}`,
    params: {
      accountNo: ulmic.store.state.ulmic.opId,
      accountType: 2,
      photoKey: photo.photoKey,
      ...photo.otherData,
    },
  })
}

function uploadFile(photo: ULMImageModel, enforce: boolean) {
  const fail = (failure: unknown): Outcome | undefined => {
    if (failure instanceof Error) {
      return { photo, failed: true, message: `${UPLOAD_FAILED}-${failure.message}` }
    }
    if (codeOf(failure) !== LOGIN_OVER) return postpone(photo, enforce)
    loginInvalid()
  }
  return sendFile(photo).then((answer) => {
    if (!isTaken(photo, readAnswer(answer)?.result)) return fail(answer)
    del(photo)
    return { photo }
  }, fail)
}

/** The server's answer, or an empty one. A login that is over and a change of screens leave it open for good. */
const post = (url: string | undefined, params: object) =>
  new Promise<Partial<ResponseEnvelope>>((resolve) => {
    ULMNet.doRequest(
      { url, params },
      resolve,
      ({ message }) => resolve({ message }),
      () => resolve({}),
    )
  })

async function uploadData(photo: ULMImageModel, enforce: boolean): Promise<Outcome> {
  const { data: imgStr, photoKey, otherData } = photo
  const { result } = await post(getPackageConfig()?.UploadCacheImageApi, { imgStr, photoKey, ...otherData })
  if (!isTaken(photo, result)) return postpone(photo, enforce)
  photo.data = ''
  return { photo }
}

async function sendToWx(localId: string) {
  const wx = await loadWx()
  return new Promise<string>((resolve, reject) => {
    wx.uploadImage({
      localId,
      isShowProgressTips: 0,
      success: ({ serverId }: { serverId: string }) => resolve(serverId),
      fail: reject,
    })
  })
}

async function uploadFromWx(photo: ULMImageModel): Promise<Outcome> {
  try {
    photo.serverId ||= await sendToWx(photo.localId)
  } catch (error) {
    return { failed: true, message: `${UPLOAD_FAILED}-${(error as { errmsg?: string })?.errmsg ?? ''}` }
  }
  const params = { photoKey: photo.serverId, ...photo.otherData }
  const { result, message } = await post(getPackageConfig()?.UploadImageApi, params)
  return isTaken(photo, result) ? { photo } : { failed: true, message: message || '上传失败' }
}

async function send(photo: ULMImageModel, enforce: boolean): Promise<Outcome | undefined> {
  const { APP, DEV, INPUT, WX } = ULMImageModelType
  const { type } = photo
  if (type !== APP && type !== INPUT && type !== WX) return { photo: type === DEV ? photo : undefined }
  if (photo.photoUrl) return { photo }
  photo.photoKey ||= ULMBase.getUUID()
  if (type === WX) return uploadFromWx(photo)
  return type === APP ? uploadFile(photo, enforce) : uploadData(photo, enforce)
}

/** Brings a photo to the server of the current screen's package. Calls back once, except when the login is over. */
export async function upload(photo: ULMImageModel, cb?: Uploaded, options: UploadOptions = {}) {
  const endLoading = options.loading ? toast.loading() : undefined
  const outcome = await send(photo, !!options.enforce)
  endLoading?.()
  if (!outcome) return
  cb?.(outcome.photo, outcome.failed)
  if (outcome.message) toast.fail(outcome.message)
}

const isPending = (photo: any) =>
  ULMBase.isObject(photo) && !ULMBase.isEmptyObject(photo) && !photo.photoUrl && !photo.url

/** Uploads, one after another, the photos that have no address yet; `done` gets those that still have none. */
export function uploadPhotos(photos: any[], done: (pending: ULMImageModel[]) => void) {
  const tasks = photos.filter(isPending).map((photo) => (next: () => void) => void upload(photo, next))
  ULMBase.batchSerialQueue(tasks, undefined, () => done(photos.filter(isPending)))
}
