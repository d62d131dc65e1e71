import { askServer } from '#framework'
import type { OrderService } from '#shared'
import type { Id } from '../record/types'

const SUCCESS = 'SUCCESS'
const PAID = 1

interface FeeKey {
  workorderId: Id
  feeId: Id
}

interface CodeFee extends FeeKey {
  prepayCode: string
}

/** Fees that a customer pays with a code. After the end of the app the fee itself tells whether it is paid. */
export const codeFees: OrderService<CodeFee> = {
  async ask({ workorderId, feeId }) {
    const url = '/mobile/workorder/queryPayResult'
    const { result } = await askServer({ url, params: { workorderId, feeId } })
    return result?.resultCode === SUCCESS && result.tradePayState === SUCCESS ? PAID : undefined
  },
}

export async function askForCode(fee: FeeKey & Record<string, unknown>): Promise<CodeFee> {
  const { result } = await askServer({ url: '/mobile/workorder/pay', params: fee })
  if (result?.resultCode !== SUCCESS) throw new Error(result?.errDesc || '支付失败')
  return { ...fee, prepayCode: result.prepayCode }
}
