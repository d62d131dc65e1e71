import { askServer, DEVICE_WIDE, ULMStorage } from '#framework'

export interface Material {
  /** Only those bound before have one. */
  id?: string
  materialName: string
}

const namesOf = (materials: Material[]) =>
  [...new Set(materials.map(({ materialName }) => materialName))].join('、') || '无'

/** What of the utility's own is installed at a customer's, before this visit and by it. */
export const materialText = (materials: Material[]) =>
  `原先已绑定${namesOf(materials.filter(({ id }) => id))}；新绑定${namesOf(materials.filter(({ id }) => !id))}；`

type RecordId = string | number | undefined

const markOf = (recordId: RecordId) => `checkCompletedInspection${recordId}`

const isAsked = (recordId: RecordId) =>
  new Promise<unknown>((resolve) => ULMStorage.getSavedValue(markOf(recordId), resolve, DEVICE_WIDE))

/** On this device nobody is asked again to check the materials of the record. */
export const noteMaterialCheck = (recordId: RecordId) =>
  ULMStorage.putSavedValue(markOf(recordId), true, undefined, DEVICE_WIDE)

/** Whether the materials are still to be checked at this visit, and nobody was asked yet. */
export async function wantsMaterialCheck(visit: {
  productCode: string
  businessType: string
  businessId: RecordId
}) {
  if (await isAsked(visit.businessId)) return false
  const url = '/tolvar/mobile/checkCompletedInspection'
  const answer = await askServer({ url, prefixName: 'tolvar', params: visit }).catch(() => undefined)
  return answer?.result === true
}
