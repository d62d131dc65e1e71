import { askServer, ULMStorage } from '#framework'
import type { CollectionGroup, CollectionRecord, CollectionRequirement } from '#shared'

/** What the screen is opened with. */
export interface VisitParams {
  /** 1: the answers may be edited. */
  isCanDoTask?: number | string
  productCode: string
  recordId: string
  recordIdType: string
  userNo: string
  userType?: string | number | (string | number | { value: string | number })[]
  origin?: string[]
  collectionRequiredFlag?: CollectionRequirement
  appWatermarkFlag?: boolean
  photoOtherData?: Record<string, any>
  isSavePhotoTime?: boolean
}

const askFor = async <T>(path: string, params: Record<string, unknown>) =>
  (await askServer<T>({ url: `/tolvar/collect/${path}`, prefixName: 'tolvar', params })).result

/** The questions that this order wants answered; none when the server doesn't tell. */
export async function loadRequiredIds({ productCode, collectionRequiredFlag: flag }: VisitParams) {
  const decisive = flag?.[flag.key]
  if (!flag || !decisive) return []
  const reqJson = JSON.stringify({
    productCode,
    dataType: flag.value,
    dataValueList: String(decisive).split('|'),
  })
  const path = 'collectConfig/queryDataValueMap'
  const lists = await askFor<Record<string, string>>(path, { reqJson }).catch(() => ({}))
  return Object.values(lists ?? {}).flatMap((ids) =>
    String(ids ?? '')
      .split(',')
      .filter(Boolean),
  )
}

interface CollectionTemplates {
  tenantId: string
  /** By customer type. */
  collectTempletList?: Record<string, CollectionGroup[]>
}

export const loadTemplates = ({ productCode }: VisitParams) =>
  askFor<CollectionTemplates | null>('getAllTempletListByProduct', { productCode })

const HOUSEHOLD = '1'

/** The questions for this kind of customer, else those for households. */
export function groupsFor(templates: Record<string, CollectionGroup[]>, userType: VisitParams['userType']) {
  const types = [userType ?? []].flat().map((type) => (typeof type === 'object' ? type.value : type))
  return templates[types.join(',')] ?? templates[HOUSEHOLD] ?? []
}

type Answers = { deviceCollectionRecordList?: CollectionRecord[] } | null

const recordsIn = (asked: Promise<Answers>) =>
  asked.then((answers) => answers?.deviceCollectionRecordList ?? []).catch(() => [])

/** The customer's latest answers, whoever has collected them. */
export const loadLatest = ({ userNo, productCode }: VisitParams, tenantId: string) =>
  recordsIn(askFor('getCollectOrderFromOut', { userNo, tenantId, productCode }))

/** What was collected for one record. */
export const loadCollected = ({ recordId, recordIdType, productCode }: VisitParams, tenantId: string) =>
  recordsIn(askFor('getCollectOrderInfoByRecord', { recordId, recordIdType, productCode, tenantId }))

/** Answers of a visit during which the app has ended: the record that they belong to has not got them yet. */
const DRAFT = 'collectionDraft'

interface Draft {
  recordId: string
  records: CollectionRecord[]
}

export const keepDraft = (draft: Draft) => ULMStorage.putSavedValue(DRAFT, draft)

export const dropDraft = () => ULMStorage.removeSavedValue(DRAFT)

export const findDraft = ({ recordId }: VisitParams) =>
  new Promise<CollectionRecord[] | undefined>((resolve) =>
    ULMStorage.getSavedValue(DRAFT, (draft?: Draft) =>
      resolve(draft?.recordId === recordId ? draft.records : undefined),
    ),
  )
