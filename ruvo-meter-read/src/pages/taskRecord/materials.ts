import { askServer, DEVICE_WIDE, ULMStorage } from '#framework'
import { productCode } from '#shared'
import { flagExtra, flagOn } from '#ui'
import type { Reading } from '../../record/reading'
import { askAside } from '../../service/customerData'
import { tenantFlags } from '../../state'

const SWITCH = 'materialBindAndScanInspectFlag'

/** This product's readings, to the server that keeps the materials. */
export const ofReading = ({ item }: Reading) => ({
  productCode: productCode.meterRead,
  businessType: '0',
  businessId: item.taskRecordId,
})

interface Material {
  /** Only those bound before have one. */
  id?: string
  materialName: string
}

const namesOf = (materials: Material[]) =>
  [...new Set(materials.map(({ materialName }) => materialName))].join('、') || '无'

export const materialText = (materials: Material[]) =>
  `原先已绑定${namesOf(materials.filter(({ id }) => id))}；新绑定${namesOf(materials.filter(({ id }) => !id))}；`

/** What of the utility's own is installed here. */
export async function loadMaterials(reading: Reading) {
  const { userNo, recordList } = reading.item
  if (!userNo || !flagOn(tenantFlags(), SWITCH)) return
  const params = { userNo, ...ofReading(reading) }
  const materials = await askAside<Material[]>(
    reading,
    '/tolvar/mobile/queryUserMaterialList',
    params,
    'tolvar',
  )
  if (materials) recordList[0].commonMaterialBindInfo = materialText(materials)
}

const markOf = ({ item }: Reading) => `checkCompletedInspection${item.taskRecordId}`

const isAsked = (reading: Reading) =>
  new Promise<unknown>((resolve) => ULMStorage.getSavedValue(markOf(reading), resolve, DEVICE_WIDE))

/** On this device nobody is asked again about the record. */
export const noteAsked = (reading: Reading) =>
  ULMStorage.putSavedValue(markOf(reading), true, undefined, DEVICE_WIDE)

/** Whether the reader is to be asked to check the materials: once for each record on this device. */
export async function wantsCheck(reading: Reading) {
  if (!reading.item.userNo || !flagExtra(tenantFlags(), SWITCH).inspectMode) return false
  if (await isAsked(reading)) return false
  const url = '/tolvar/mobile/checkCompletedInspection'
  const answer = await askServer({ url, prefixName: 'tolvar', params: ofReading(reading) }).catch(
    () => undefined,
  )
  return answer?.result === true
}
