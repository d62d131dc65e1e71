import type { ULMImageModel } from '#framework'
import { getHourAndMinute } from '../../utils'

/** One time that the user clocked in or out. */
export interface SignRecord {
  /** "HH:mm" */
  signTime: string
  photoList: Partial<ULMImageModel>[]
  remark: string
  address: string
  /** "1" and "3" start work, "2" and "4" end it. */
  signType: string
  /** "half": the day has more records, but none that ends what this one started. */
  signClass: 'half' | ''
}

/** A day's records by their type, as the server sends them. */
export type SignDetailMap = Record<
  string,
  Omit<SignRecord, 'photoList' | 'signType' | 'signClass'> & { photoList: SignRecord['photoList'] | '' }
>

export const isStart = ({ signType }: SignRecord) => signType === '1' || signType === '3'

/** Keys that are digits come in rising order. */
export function toSignInfoList(signDetailMap: SignDetailMap = {}): SignRecord[] {
  const types = Object.keys(signDetailMap)
  const isHalf = types.length > 1 && !types.includes('2')
  return types.map((signType) => {
    const record = signDetailMap[signType]
    return {
      ...record,
      signType,
      signClass: signType === '1' && isHalf ? 'half' : '',
      signTime: getHourAndMinute(record.signTime),
      photoList: record.photoList || [],
    }
  })
}
