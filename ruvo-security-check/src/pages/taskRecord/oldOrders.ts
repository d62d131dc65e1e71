import { ULMBase, ULMImage, ULMStorage, type ULMImageModel } from '#framework'
import { ULMBaseUI } from '#ui'
import type { Id } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'

const DATA_URL = 'data:image/'

/** A signature as the old work orders read it, with the satisfaction that they ask for. */
interface SignUploadValue {
  signUrl: string
  base64String: string
  satisfiedDegree: string
  satisfiedDegreeVal: string
  offlinePic: boolean
}

const nameFor = (relateId: Id) => `uploadSignObj${relateId}`

const find = (relateId: Id) =>
  new Promise<SignUploadValue | undefined>((resolve) =>
    ULMStorage.getSavedValue(nameFor(relateId), (saved: any) => resolve(saved || undefined)),
  )

/** Leaves the customer's signature for the order; the picture itself while it has no address. */
export async function keepForOldOrders(relateId: Id | undefined, signature: WorkingRecord['signature']) {
  const isSigned = ULMBase.isObject(signature) && !ULMBase.isEmptyObject(signature)
  if (!relateId || !isSigned) return
  const photo = signature as ULMImageModel
  const known = await find(relateId)
  const value: SignUploadValue = {
    satisfiedDegree: '满意',
    satisfiedDegreeVal: '5',
    ...known,
    signUrl: photo.photoUrl,
    base64String: '',
    offlinePic: false,
  }
  if (!photo.photoUrl) {
    const picture = await ULMBaseUI.imgShowSrc(photo)
    if (!picture.startsWith(DATA_URL)) return
    Object.assign(value, { signUrl: picture, base64String: picture.split(';base64,')[1], offlinePic: true })
  }
  await new Promise<void>((done) => ULMStorage.putSavedValue(nameFor(relateId), value, () => done()))
}

/** The signature that the order already has; it stays with the order. */
export async function takeFromOldOrders(relateId?: Id) {
  const signUrl = relateId ? (await find(relateId))?.signUrl : ''
  if (!signUrl) return undefined
  if (!signUrl.startsWith(DATA_URL)) {
    return { photoUrl: signUrl, data: '', file: '', serverId: '', localId: '', photoKey: '' }
  }
  const photos = await new Promise<ULMImageModel[] | undefined>((taken) =>
    ULMImage.base64Image(signUrl, taken, { loading: false }),
  )
  return photos?.[0]
}
