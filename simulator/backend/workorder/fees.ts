import { workOrders } from './orders.ts'
import type { SimServer } from '../types.ts'

const PREPAID = 50

/** What an order costs, and what was paid for it in advance. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  return {
    '/workorder/mobile/fee/queryFeeAmountPanel': ({ params }) => {
      const isPrepaid = !!list.find(({ id }) => id === params.workorderId)?.prePayId
      return isPrepaid
        ? { payableAmount: PREPAID, totalUsePrePayAmount: 0, remainPrePayableAmount: PREPAID }
        : { payableAmount: 0, totalUsePrePayAmount: 0, remainPrePayableAmount: 0 }
    },
    '/workorder/mobile/fee/queryWorkorderFeeList': () => [],
  }
}
