import { deliver, tellFailure } from '#framework'
import { flagExtra } from '#ui'
import { isOn, tenantFlags } from '../../state'
import { formFields } from '../../record/formRules'
import { valuesSoFar } from '../../record/orderForm'
import type { Order } from '../../record/types'
import { askOrder, confirmReceived, depart, now, Update, updateOrder } from '../../service/order'
import { fieldsOf, groupsOf } from './form'
import { isExecuting, type Visit } from './visit'

/** What is recorded of an order before it ends. */

export const awaitsStart = (visit: Visit) =>
  isExecuting(visit) && isOn('woStartTimingFlag') && !visit.order.startTime

/**
 * An order that is carried out straight after its creation counts as received and set out for. Answers whether the
 * server has been told something.
 */
export async function receive({ order, params }: Visit) {
  if (String(params.confirmReceivedFlag) !== 'true') return false
  const isNew = isOn('confirmReceivedFlag') && order.receiving !== 1
  const isStillHere = isOn('woRecordDepartureTimeFlag') && !order.departureTime
  try {
    await Promise.all([isNew && confirmReceived(order.id), isStillHere && depart(order)])
    return isNew || isStillHere
  } catch (failure) {
    tellFailure(failure)
    return false
  }
}

/** Answers whether all photos have gone out: those of an earlier try may stand for the start. */
export async function start(visit: Visit, scenePhotos?: unknown[]) {
  const { form, order, latitude, longitude } = visit
  form.startTime = now()
  const hasPlace = flagExtra(tenantFlags(), 'confirmSceneDetails').sceneXYCoordinates
  const values = {
    ...valuesSoFar(fieldsOf(visit), form),
    id: order.id,
    ...(scenePhotos && { scenePhotos }),
    ...(hasPlace && { sceneLatitude: latitude, sceneLongitude: longitude }),
  }
  let hasStarted = false
  await deliver<unknown, unknown>({
    attempt: visit.startAttempt,
    content: scenePhotos,
    find: async () => (await askOrder<Order>('selectDetail', order.id)).result.startTime,
    // A second start would make the worker late.
    correct: () => (hasStarted = true),
    send: async () => hasStarted || updateOrder(values, Update.start),
  })
  return !hasStarted
}

/** Sends what is known of the customer before the order is done. */
export function sendCustomer(visit: Visit) {
  const { form, order } = visit
  const fields = formFields(groupsOf(visit).slice(0, 2))
  return updateOrder({ ...valuesSoFar(fields, form), id: order.id }, Update.part)
}
