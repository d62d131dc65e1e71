import { askServer, formatTime } from '#framework'
import { find, forget, isOfToday, leave, type HandOff } from './saved'

const NAME = 'collectionCommonInfo'

/** Which way the answers go: back from the collection screen, or to it. */
const COLLECTED = 1
const OFFERED = 2

/** One answer about a household or its devices. */
export interface CollectionRecord {
  collectionId: string
  /** The panel in which it was given; the first is "0". */
  sortNo: string
  /** Several values are joined by "|". */
  collectionValue: string
  /** The server's id of an answer that it already has. */
  collectionRecordId?: string
  parentOutId?: string
  editFlag?: boolean
  photoList?: { photoKey: string; photoUrl: string; time?: number }[]
  oldCollectionValue?: string
}

/** What decides which answers are required: a field of the order and, under the name in `key`, its value. */
export interface CollectionRequirement {
  key: string
  keyName: string
  value: string
  [field: string]: string
}

/** What the collection screen hands back; an empty list means that nothing is collected any more. */
interface Collected {
  value: CollectionRecord[]
  tenantId?: string
  collectionRequiredFlag?: CollectionRequirement
}

interface CollectionHandOff extends HandOff, Collected {
  type: typeof COLLECTED | typeof OFFERED
}

/** The value under its one name; another record's stays for that record. */
async function take(recordId: string, type: CollectionHandOff['type']) {
  const left = await find<CollectionHandOff>(NAME)
  if (!left || left.owner !== String(recordId)) return undefined
  await forget(NAME)
  return left.type === type && isOfToday(left) ? left : undefined
}

const put = (recordId: string, value: Omit<CollectionHandOff, 'owner' | 'time'>) =>
  leave(NAME, { ...value, owner: String(recordId), time: Date.now() } as CollectionHandOff)

/** Before the collection screen opens for a record: the answers of an earlier pass. */
export async function offerCollection(recordId: string, records: CollectionRecord[] | undefined) {
  if (records?.length) await put(recordId, { type: OFFERED, value: records })
}

/** For the collection screen: what its caller offers. */
export const takeOffered = async (recordId: string) => (await take(recordId, OFFERED))?.value

/** For the collection screen, when it is left. Answers whether the caller will find it. */
export const returnCollection = (recordId: string, collected: Collected) =>
  put(recordId, { type: COLLECTED, ...collected })

/** Back on the record's own screen: what was collected; nothing when the collection screen left no word. */
export const takeCollection = (recordId: string): Promise<Collected | undefined> => take(recordId, COLLECTED)

interface CollectionVisit {
  recordId: string
  /** Of the product that has the record: "P0201", "P0203". */
  productCode: string
  userNo: string
  userName: string
  address: string
  /** The latest photo of the visit, where the tenant checks it. */
  maxPhotoTime?: string
}

/** Sends collected answers as a step of their record's own submit. */
export const sendCollection = (
  { address, productCode, ...visit }: CollectionVisit,
  { value, tenantId }: Collected,
  texts?: Parameters<typeof askServer>[1],
) =>
  askServer(
    {
      url: '/tolvar/collect/collectProcess',
      prefixName: 'tolvar',
      force: true,
      params: {
        reqJson: JSON.stringify({
          ...visit,
          productCode,
          recordIdType: `${productCode}R001`,
          tenantId,
          execTime: formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss'),
          // Spelt so by the server.
          addrssDesc: address,
          deviceCollectionRecordList: value.map(({ photoList, ...record }) => ({
            ...record,
            photoList: photoList?.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl })),
          })),
        }),
      },
    },
    texts,
  )
