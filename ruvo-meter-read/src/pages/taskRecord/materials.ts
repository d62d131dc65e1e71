import { askServer } from '#framework'
import { materialText, productCode, wantsMaterialCheck, type Material } from '#shared'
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

/** What of the utility's own is installed here. */
export async function loadMaterials(reading: Reading) {
  const { userNo, recordList } = reading.item
  if (!userNo || !flagOn(tenantFlags(), SWITCH)) return
  const params = { userNo, ...ofReading(reading) }
  const url = '/tolvar/mobile/queryUserMaterialList'
  const materials = await askAside<Material[]>(reading, (more) =>
    askServer({ url, prefixName: 'tolvar', params, ...more }),
  )
  if (materials) recordList[0].commonMaterialBindInfo = materialText(materials)
}

/** Whether the reader is to be asked to check the materials: once for each record on this device. */
export async function wantsCheck(reading: Reading) {
  const isWanted = !!reading.item.userNo && !!flagExtra(tenantFlags(), SWITCH).inspectMode
  return isWanted && wantsMaterialCheck(ofReading(reading))
}
