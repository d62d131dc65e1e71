import { ULMBase } from '../base'
import { getPackageConfig, supportsOffline } from '../net'
import { REQUEST_DROPPED, RequestFailure } from '../net/ask'
import { allArrived } from '../net/inFlight'
import { inShell } from '../runtime'
import { askPlugin } from '../shell/plugins'
import { toast } from '../toast'
import type { PackageConfig } from '../types'
import { ULMImageModelType, type ULMImageModel } from './photo'
import { transfer, UploadFailure } from './transfer'

export interface UploadOptions {
  /** A toast blocks the screen meanwhile. */
  loading?: boolean
  /** Hand back nothing when the upload fails, so that the photo does not wait for a later one. */
  enforce?: boolean
}

/** Without a photo there is nothing left to keep. */
export type Uploaded = (photo?: ULMImageModel, failed?: boolean) => void

/** Asks the shell to delete the photo's file. */
export function del({ localId }: ULMImageModel) {
  if (inShell()) askPlugin('imageutils', 'delteImage', { picUrl: localId }).catch(() => {})
}

/** The photo waits for a later upload wherever there can be one. */
export const canWait = (failure: UploadFailure, enforce: boolean, config?: PackageConfig) =>
  failure.canWait ?? (supportsOffline(config) && !enforce)

/** Brings a photo to the server of the current screen's package. Calls back once, except when the login is over. */
export async function upload(photo: ULMImageModel, cb?: Uploaded, options: UploadOptions = {}) {
  const known: unknown[] = Object.values(ULMImageModelType)
  if (!known.includes(photo.type)) return cb?.()
  const config = getPackageConfig()
  const endLoading = options.loading ? toast.loading() : undefined
  const hadAddress = !!photo.photoUrl
  try {
    await transfer(photo, config)
    endLoading?.()
    cb?.(photo)
    if (photo.photoUrl && !hadAddress) del(photo)
  } catch (failure) {
    endLoading?.()
    if (!(failure instanceof UploadFailure)) return
    cb?.(canWait(failure, !!options.enforce, config) ? photo : undefined, true)
    toast.fail(failure.message)
  }
}

export interface UploadPhotosOptions {
  /**
   * Keeps the record, with the address that this photo has just got. Only when that has ended, the photo's own file
   * is deleted: a draft never stands there with neither.
   */
  afterEach?: (photo: ULMImageModel) => unknown
  /** The package whose server takes them; by default that of the screen shown. */
  prefixName?: string
}

const isPending = (photo: any) =>
  ULMBase.isObject(photo) && !ULMBase.isEmptyObject(photo) && !photo.photoUrl && !photo.url

/**
 * Uploads, one after another, the photos of a record that have no address yet, and answers those that still have
 * none: telling the user is up to the caller. Photos that are just being added are waited for; where they join other
 * lists than the one given, `photos` is a function that gathers them. Rejects with `REQUEST_DROPPED` when the login
 * is over.
 */
export async function uploadPhotos(photos: any[] | (() => any[]), options: UploadPhotosOptions = {}) {
  const config = getPackageConfig(options.prefixName)
  await allArrived()
  const pending = (): ULMImageModel[] => (Array.isArray(photos) ? photos : photos()).filter(isPending)
  for (const photo of pending()) {
    const failure = await transfer(photo, config).catch((reason) => reason)
    if (failure === REQUEST_DROPPED) throw failure
    if (failure || !photo.photoUrl) continue
    try {
      await options.afterEach?.(photo)
      del(photo)
    } catch (error) {
      // A full device must not hold back what would free it; the draft still needs the photo's file.
      console.error(error)
    }
  }
  return pending()
}

/** For a sending that needs all its photos: rejects while one of them has no address. */
export async function needUploaded(photos: any[] | (() => any[]), options?: UploadPhotosOptions) {
  if ((await uploadPhotos(photos, options)).length) throw new RequestFailure('图片上传未完成，请稍后重试')
}
