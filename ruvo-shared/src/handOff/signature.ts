import { ULMBase, ULMImage, ULMImageModelType, type ULMImageModel } from '#framework'
import { ULMBaseUI } from '#ui'
import { find, forget, isOfToday, leave, type HandOff } from './saved'

/** Who wrote a signature down. */
export const SIGNED_IN = { meterRead: 1, securityCheck: 2, workorder: 3 } as const

/** What a customer puts in place of his signature. */
export const REFUSED = 'false'

interface SignatureHandOff extends HandOff {
  key: (typeof SIGNED_IN)[keyof typeof SIGNED_IN]
  /** A photo record, or `REFUSED`. */
  value: any
  /** Signed by somebody else for the customer. */
  type?: any
}

const nameFor = (userNo: string) => `safecheckAndMeterreadSign${userNo}`

const isSigned = (value: unknown) =>
  ULMBase.isObject(value) ? !ULMBase.isEmptyObject(value) : !ULMBase.isEmpty(value)

/** The phone deletes a photo's file with its upload, so who takes one over before that needs a file of his own. */
const isOnPhone = (value: any) => value?.type === ULMImageModelType.APP && !value.photoUrl

async function withPicture(value: any) {
  if (!isOnPhone(value)) return value
  const data = await ULMBaseUI.imgShowSrc(value).catch(() => '')
  return { ...value, data }
}

async function withOwnFile(value: any) {
  if (!isOnPhone(value) || !value.data) return value
  const { data, otherData } = value
  const photos = await new Promise<ULMImageModel[] | undefined>((taken) =>
    ULMImage.base64Image(data, taken, { loading: false, otherData }),
  )
  return photos?.[0] ?? { ...value, data: '' }
}

/**
 * A customer who is visited for several products signs once: the form that has the signature leaves it for the
 * others. Without a customer number, all customers would share one.
 */
export async function putSignature(userNo: string | undefined, signature: SignatureHandOff) {
  if (!userNo || !isSigned(signature.value)) return
  const value = await withPicture(signature.value)
  await leave(nameFor(userNo), { ...signature, value, owner: userNo, time: Date.now() })
}

interface TakingRules {
  /** The products whose signatures this form takes. */
  from: SignatureHandOff['key'][]
  /** A signature that this form can't use: it is gone afterwards, like a used one. */
  refuses?: (signature: SignatureHandOff) => boolean
  /** A signature that stays for another product. */
  passes?: (signature: SignatureHandOff) => boolean
}

/** Takes the signature that another form has left for this customer today; each is taken once. */
export async function takeSignature(userNo: string | undefined, { from, refuses, passes }: TakingRules) {
  if (!userNo) return undefined
  const left = await find<SignatureHandOff>(nameFor(userNo))
  if (!left) return undefined
  const isUsable = isOfToday(left) && isSigned(left.value)
  if (isUsable && passes?.(left)) return undefined
  await forget(nameFor(userNo))
  if (!isUsable || !from.includes(left.key) || refuses?.(left)) return undefined
  return { ...left, value: await withOwnFile(left.value) }
}
