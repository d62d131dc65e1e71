import { failure, type SimServer } from '../types.ts'
import { household, business } from './collectionTemplates.ts'

interface Collected {
  collectionId: string
  sortNo: string
  collectionValue: string
  collectionRecordId?: string
  photoList?: unknown[]
}

/** What a customer has told on an earlier visit. */
const samples: Record<string, Collected[]> = {
  10015: [
    { collectionId: 'C11', sortNo: '0', collectionValue: '2' },
    { collectionId: 'C12', sortNo: '0', collectionValue: '1|3' },
    { collectionId: 'C21', sortNo: '0', collectionValue: '1' },
    { collectionId: 'C22', sortNo: '0', collectionValue: '远山厨具' },
    { collectionId: 'C21', sortNo: '2', collectionValue: '2' },
  ],
}

/** Answers about households and their devices; each product sends them with its own records. */
export const server: SimServer = () => {
  const latest = new Map<string, Collected[]>()
  const byRecord = new Map<string, Collected[]>()
  let number = 0
  const numbered = (answer: Collected) => ({
    ...answer,
    collectionRecordId: answer.collectionRecordId || `CR${++number}`,
  })
  for (const [userNo, answers] of Object.entries(samples)) latest.set(userNo, answers.map(numbered))

  return {
    '/tolvar/collect/collectConfig/queryDataValueMap': ({ params }) => {
      const { dataValueList } = JSON.parse(params.reqJson)
      return Object.fromEntries(dataValueList.map((value: string) => [value, 'C11,C21']))
    },
    '/tolvar/collect/getAllTempletListByProduct': () => ({
      tenantId: 'normal',
      collectTempletList: { 1: household, 2: business },
    }),
    '/tolvar/collect/getCollectOrderFromOut': ({ params }) => ({
      deviceCollectionRecordList: latest.get(params.userNo) ?? [],
    }),
    '/tolvar/collect/getCollectOrderInfoByRecord': ({ params }) => ({
      deviceCollectionRecordList: byRecord.get(params.recordId) ?? [],
    }),
    '/tolvar/collect/collectProcess': ({ params }) => {
      const { recordId, userNo, deviceCollectionRecordList } = JSON.parse(params.reqJson)
      if (!deviceCollectionRecordList?.length) return failure('采集信息为空')
      const told = new Map(
        (latest.get(userNo) ?? []).map((one) => [`${one.collectionId}-${one.sortNo}`, one]),
      )
      for (const one of deviceCollectionRecordList as Collected[]) {
        const key = `${one.collectionId}-${one.sortNo}`
        if (one.collectionValue) told.set(key, numbered(one))
        else told.delete(key)
      }
      latest.set(userNo, [...told.values()])
      byRecord.set(
        recordId,
        deviceCollectionRecordList.filter((one: Collected) => one.collectionValue),
      )
      return null
    },
  }
}
