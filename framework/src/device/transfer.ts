import { ULMBase } from '../base'
import { LOGIN_OVER, loginInvalid, ULMNet } from '../net'
import { askServer, REQUEST_DROPPED } from '../net/ask'
import { inShell, ulmic } from '../runtime'
import { askPlugin, readAnswer } from '../shell/plugins'
import { loadWx } from '../shell/wechat'
import type { PackageConfig } from '../types'
import { ULMImageModelType, type ULMImageModel } from './photo'

export const UPLOAD_FAILED = '上传图片失败'

/** Why a photo has got no address. The message is for the user. */
export class UploadFailure extends Error {
  constructor(
    message = UPLOAD_FAILED,
    /** Can the photo still be sent later? Unless told, that is up to its package. */
    readonly canWait?: boolean,
  ) {
    super(message)
  }
}

/** Takes over what the server answered: the photo's address, with its key or alone. */
function isTaken(photo: ULMImageModel, result: any) {
  const photoUrl = result?.photoUrl || result
  if (!photoUrl || typeof photoUrl !== 'string') return false
  photo.photoUrl = photoUrl
  photo.photoKey = result.photoKey || photo.photoKey
  return true
}

/** The server's code in a plugin's failure, which may carry the envelope one level deeper. */
function codeOf(failure: unknown) {
  const answer = readAnswer(failure)
  return String(answer?.responseCode ?? readAnswer(answer?.errorMsg)?.responseCode ?? '')
}

/** A weak signal takes its time; a phone that never answers must not close the screen for good. */
const PATIENCE = 60_000

async function sendFile(photo: ULMImageModel, config?: PackageConfig) {
  photo.otherData = Object.assign(photo.otherData ?? {}, { channelType: inShell() ? 2 : 1 })
  const request = {
    photoPath: photo.localId,
    uploadUrl: `${ULMNet.baseUrl({ prefixName: config?.PrefixName })}${config?.UploadAppImageApi ?? ''}`,
    params: {
      accountNo: ulmic.store.state.ulmic.opId,
      accountType: 2,
      photoKey: photo.photoKey,
      ...photo.otherData,
    },
  }
  const answer = await Promise.race([
    askPlugin('uploadImage', 'uploadImage', request).catch((failure) => failure),
    new Promise((resolve) => setTimeout(resolve, PATIENCE)),
  ])
  if (answer instanceof Error) throw new UploadFailure(`${UPLOAD_FAILED}-${answer.message}`, true)
  if (isTaken(photo, readAnswer(answer)?.result)) return
  if (codeOf(answer) !== LOGIN_OVER) throw new UploadFailure()
  loginInvalid()
  throw REQUEST_DROPPED
}

async function sendData(photo: ULMImageModel, config?: PackageConfig) {
  const { data: imgStr, photoKey, otherData } = photo
  const answer = await askServer({
    url: config?.UploadCacheImageApi,
    prefixName: config?.PrefixName,
    params: { imgStr, photoKey, ...otherData },
  }).catch((failure) => {
    if (failure === REQUEST_DROPPED) throw failure
  })
  if (!isTaken(photo, answer?.result)) throw new UploadFailure()
  photo.data = ''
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

async function sendFromWx(photo: ULMImageModel, config?: PackageConfig) {
  photo.serverId ||= await sendToWx(photo.localId).catch((error) => {
    throw new UploadFailure(`${UPLOAD_FAILED}-${error?.errmsg ?? ''}`, false)
  })
  const answer = await askServer({
    url: config?.UploadImageApi,
    prefixName: config?.PrefixName,
    params: { photoKey: photo.serverId, ...photo.otherData },
  }).catch((failure) => {
    if (failure === REQUEST_DROPPED) throw failure
    return failure.response
  })
  if (!isTaken(photo, answer?.result)) throw new UploadFailure(answer?.message || '上传失败', false)
}

type Send = (photo: ULMImageModel, config?: PackageConfig) => Promise<void>

const senders: Record<string, Send> = {
  [ULMImageModelType.APP]: sendFile,
  [ULMImageModelType.INPUT]: sendData,
  [ULMImageModelType.WX]: sendFromWx,
}

/**
 * Brings a photo to the package's server, which gives it its `photoUrl`. Rejects with an `UploadFailure`, or with
 * `REQUEST_DROPPED` when the login is over or the user has moved on.
 */
export async function transfer(photo: ULMImageModel, config?: PackageConfig) {
  if (photo.type === ULMImageModelType.DEV || photo.photoUrl) return
  const send = senders[photo.type ?? '']
  if (!send) throw new UploadFailure()
  photo.photoKey ||= ULMBase.getUUID()
  await send(photo, config)
}
