import { ULMBase } from '../base'

/** Where a photo comes from. */
export const ULMImageModelType = {
  DEV: '__ImageModelType__DEV',
  APP: '__ImageModelType__APP',
  INPUT: '__ImageModelType__INPUT',
  WX: '__ImageModelType__WX',
} as const

export type ImageType = (typeof ULMImageModelType)[keyof typeof ULMImageModelType]

const DEFAULTS = {
  data: () => '',
  localId: () => '',
  time: () => Date.now(),
  serverId: () => '',
  photoKey: () => ULMBase.getUUID(),
  photoUrl: () => '',
  otherData: () => ({}),
}

/**
 * A photo. It counts as uploaded once it has a `photoUrl`. Drafts give photos back as plain records with the same
 * fields, so whoever reads one looks at the fields alone.
 */
export class ULMImageModel {
  type?: ImageType
  /** The picture as a data URL; only photos of a browser hold it, and only until their upload. */
  data!: string
  /** A file of the phone shell, or WeChat's name for the picture. */
  localId!: string
  time!: number
  /** WeChat's name for the picture on its own server. */
  serverId!: string
  photoKey!: string
  photoUrl!: string
  /** Sent along with the upload. */
  otherData!: Record<string, any>
  /** What was chosen in a browser, until it has been shrunk. */
  file?: File | ''

  constructor(given: Partial<ULMImageModel> = {}) {
    this.type = given?.type
    for (const [field, initial] of Object.entries(DEFAULTS)) {
      const name = field as keyof typeof DEFAULTS
      Object.assign(this, { [name]: given?.[name] || initial() })
    }
    this.file = given?.file
  }
}
