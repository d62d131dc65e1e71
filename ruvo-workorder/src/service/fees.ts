/*
 * Loads the fee orders of an order, one or all, and tells whether one is paid.
 */
import { askServer } from '#framework'
import type { FeeOrder, Id } from '../record/types'

const PAID = 1

/**
 * The status may be 1 or "1"; a missing fee gives NaN and so counts as unpaid.
 */
export const isPaid = (fee: Partial<Pick<FeeOrder, 'status'>> | undefined) => Number(fee?.status) === PAID

export async function loadFee({ workorderId, feeId }: { workorderId: Id; feeId: Id }) {
  const url = '/workorder/mobile/fee/queryWorkorderFee'
  return (await askServer<FeeOrder>({ url, params: { workorderId, feeId } })).result
}

export async function loadFees(workorderId: Id) {
  const url = '/workorder/mobile/fee/queryWorkorderFeeList'
  return (await askServer<FeeOrder[] | null>({ url, params: { workorderId } })).result ?? []
}
