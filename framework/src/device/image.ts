import type { ULMImageModel } from './photo'

export interface ChooseOptions {
  /** A toast blocks the screen while the photos are processed. Default true. */
  loading?: boolean
  /** At most nine. */
  count?: number
  origin?: string[]
  /** Keep a photo of the camera in the phone's album too. */
  save?: boolean
  otherData?: Record<string, any>
  /** Upload even while working offline, and drop what could not be uploaded. */
  enforce?: boolean
}

export type TakeOptions = Pick<ChooseOptions, 'loading' | 'otherData' | 'enforce'>
export type UploadOptions = Pick<ChooseOptions, 'loading' | 'enforce'>

type Photos = (photos?: ULMImageModel[]) => void
type Uploaded = (photo?: ULMImageModel, failed?: boolean) => void

export const ULMImage = {
  MessageUploadPhotoError: '上传图片失败',
  choose(_options?: ChooseOptions, _cb?: (photos: ULMImageModel[]) => void) {},
  inputImage(_input: { content: string; file?: File }, _cb?: Photos, _options?: TakeOptions) {},
  base64Image(_data: string, _cb?: Photos, _options?: TakeOptions) {},
  compress(_photo: ULMImageModel, _cb?: (photo: ULMImageModel) => void, _options?: { loading?: boolean }) {},
  upload(_photo: ULMImageModel, _cb?: Uploaded, _options?: UploadOptions) {},
  del(_photo: ULMImageModel) {},
}

/** Uploads, one after another, the photos that have no address yet; `done` gets those that still have none. */
export function uploadPhotos(_photos: ULMImageModel[], _done: (pending: ULMImageModel[]) => void) {}
