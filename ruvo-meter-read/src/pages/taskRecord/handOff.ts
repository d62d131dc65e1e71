import {
  offerCollection,
  productCode,
  putSignature,
  SIGNED_IN,
  takeCollection,
  takeSignature,
  type CollectionRecord,
} from '#shared'
import { flagOn } from '#ui'
import { isEditable, type Reading } from '../../record/reading'
import { tenantFlags } from '../../state'

/** The security check's code: its record may have opened this form. */
export const SECURITY_CHECK = productCode.securityCheck

/** Whoever signed here need not sign again for the security check, when that is the product he goes to. */
export async function leaveSignature({ item }: Reading, product?: string) {
  if (product !== SECURITY_CHECK) return
  const { signature, signature__replace: type } = item.recordList[0]
  const handOff = { key: SIGNED_IN.meterRead, value: signature, type }
  await putSignature(item.innerUserNo, handOff).catch(console.error)
}

export async function takeLeftSignature(reading: Reading) {
  const { innerUserNo, recordList } = reading.item
  const left = await takeSignature(innerUserNo, {
    from: [SIGNED_IN.securityCheck],
    refuses: ({ value }) => !isEditable(reading) || value?.photoUrl === '',
  })
  if (left) Object.assign(recordList[0], { signature: left.value, signature__replace: left.type })
}

const isCollecting = (reading: Reading) =>
  isEditable(reading) && flagOn(tenantFlags(), 'enableCommonCollectionFlag')

/** What is known about the household, for the screen that asks for it. */
export async function offerFacts(reading: Reading) {
  const { taskRecordId, recordList } = reading.item
  if (isCollecting(reading))
    await offerCollection(String(taskRecordId), recordList[0].collectionInfo as CollectionRecord[])
}

export async function takeFacts(reading: Reading) {
  const { item } = reading
  const [meter] = item.recordList
  const collected = isCollecting(reading) && (await takeCollection(String(item.taskRecordId)))
  if (!collected) return
  if (collected.value?.length) {
    meter.collectionInfo = collected.value
    item.tenantId = collected.tenantId
  } else {
    delete meter.collectionInfo
    delete item.tenantId
  }
}
