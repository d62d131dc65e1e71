/*
 * Passes a customer's signature between this inspection and the other products he may be visited
 * for, and finds out whether the inspector still has to clock in. Which store is used depends on
 * the product code the visit came with: old work orders have their own, the others share one by
 * user number. Signatures that arrive go through `bring()`, so they don't pass for an entry of the
 * inspector.
 */
import { askServer, formatTime, tellFailure, ULMStorage, type ULMImageModel } from '#framework'
import { productCode, putSignature, REFUSED, SIGNED_IN, takeSignature } from '#shared'
import { flagOn } from '#ui'
import { Access } from '../../record/access'
import { visitorOf } from '../../record/entry'
import { tenantFlags } from '../../state'
import { bring } from './entries'
import { keepForOldOrders, takeFromOldOrders } from './oldOrders'
import { accessTo, type Inspection } from './visit'

/** The old work orders keep a signature of their own. */
const OLD_ORDERS = productCode.oldWorkorder
const VISITORS = [productCode.meterRead, productCode.workorder]

/** A customer who is visited for several products signs once. */
export async function leaveSignature({ item }: Inspection, isForced = false) {
  const { userNo, signature, signature__replace, otherSystemData } = item
  const visitor = otherSystemData?.productCode ?? ''
  // Being forced comes first, so such a signature goes to the shared store even for an old work
  // order. Without it, a visit from no known product leaves nothing.
  if (isForced || VISITORS.includes(visitor)) {
    const key = SIGNED_IN.securityCheck
    // A failure is only logged, so it doesn't reject for the caller.
    await putSignature(userNo, { key, value: signature, type: signature__replace }).catch(console.error)
  } else if (visitor === OLD_ORDERS) {
    await keepForOldOrders(otherSystemData?.otherData?.relateId, signature).catch(console.error)
  }
}

export async function takeLeftSignature(visit: Inspection) {
  const { item } = visit
  const { userNo, otherSystemData } = item
  const canTake = accessTo(visit) === Access.edit
  if (otherSystemData?.productCode === OLD_ORDERS) {
    const photo = canTake && (await takeFromOldOrders(otherSystemData.otherData?.relateId))
    // The same photo may be found again on a later opening; comparing the address keeps it from
    // being brought twice.
    const isNew = photo && photo.photoUrl !== (item.signature as ULMImageModel | undefined)?.photoUrl
    if (isNew) bring(visit, { signature: photo, signature__replace: false })
    return
  }
  const noRefusal = flagOn(tenantFlags(), 'closeRefuseSignatureFlag')
  const left = await takeSignature(userNo, {
    from: [SIGNED_IN.meterRead, SIGNED_IN.workorder],
    // A record that can't be edited refuses whatever is offered. An editable one turns down just
    // the refusal mark, and that only with the flag on.
    refuses: ({ value }) => !canTake || (noRefusal && value === REFUSED),
  })
  if (left) bring(visit, { signature: left.value, signature__replace: left.type })
}

const savedValue = (name: string) =>
  new Promise<any>((resolve) => ULMStorage.getSavedValue(name, (saved: unknown) => resolve(saved)))

const dayOf = (time?: string) => (time ? formatTime(time) : '')

/** Whether the inspector has yet to clock in today. */
export async function mustClockIn({ params }: Inspection) {
  if (!flagOn(tenantFlags(), 'mustSignFlag') || visitorOf(params, location.href)) return false
  // With nothing saved the day is '', so the server is asked.
  if (dayOf(await savedValue('lastSignIn')) === formatTime()) return false
  try {
    const url = '/tolvar/user/sign/currentSignInfo'
    const { result } = await askServer<{ signDate?: string } | null>({ url, prefixName: 'tolvar' })
    // The date is remembered only if there is one; later calls on that day then need no request.
    // No date means that he has yet to clock in.
    if (result?.signDate) ULMStorage.putSavedValue('lastSignIn', result.signDate)
    return !result?.signDate
  } catch (failure) {
    tellFailure(failure)
    // A failed request is shown, but doesn't demand clocking in.
    return false
  }
}
