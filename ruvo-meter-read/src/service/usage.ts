/*
 * Checks entered usages with the server, for conspicuous amounts and for their price. Requests run
 * inside `busy`, and the reader may type on while one is under way. Each usage is therefore
 * remembered when asked about and compared again before a result touches the reading.
 */
import { decimal, tellFailure, toast, type RequestFailure } from '#framework'
import { ask, tell } from '#ui'
import type { Reading } from '../record/reading'
import { busy } from './busy'
import { call } from './server'

const NOTED = '我知道了'

const ABNORMAL = '9901'
const ABNORMAL_TEXTS = ['用量异常', '用水量异常', '用气量异常']

/** Asks the server whether a usage is conspicuous. */
export async function checkGasNum({ item }: Reading, index: number) {
  const meter = item.recordList[index]
  const { meterId, usedQuantity } = meter
  // The failure is returned, not thrown, so that the reader is asked after `busy` has finished.
  const failure = await busy(async () => {
    try {
      await call('record/checkGasQuantityAbnormal', { taskId: item.taskId, meterId, usedQuantity })
      toast.success('用量正常')
      return undefined
    } catch (reason) {
      return reason as RequestFailure
    }
  })
  if (!failure) return
  const { response } = failure
  if (!response) return tellFailure(failure)
  // Both code and text must match before a change is offered; any other refusal is merely shown.
  if (response.responseCode !== ABNORMAL || !ABNORMAL_TEXTS.includes(response.message)) {
    return void tell({ title: '用量提醒', message: failure.message, confirmButtonText: NOTED })
  }
  const stillHolds = () => meter.usedQuantity === usedQuantity
  const isChanged = await ask({ message: '用量异常，是否更改？', stillHolds })
  // Checked once more, as the usage may have changed while the question stood open.
  if (isChanged && stillHolds()) meter.thisMeterNum = ''
}

const UNKNOWN = '--'

/** What a meter's usage will cost. */
async function checkUserPriceAjax({ item, trials }: Reading, index: number) {
  const { meterId, usedQuantity } = item.recordList[index]
  const { result } = await call<string | number | null>(
    'record/getCalculationCharge',
    { userNo: item.userNo, meterId, usedQuantity },
    { texts: { unanswered: '网络异常，请稍后尝试！' } },
  )
  // An empty string means no price and shows as '--', whereas null counts as '0'.
  const fee = result === '' ? UNKNOWN : String(result ?? '0')
  // Typed on meanwhile: this is the price of another usage.
  if (item.recordList[index].usedQuantity === usedQuantity) trials[index].fee = fee
  // Returned even when the usage has changed and `trials` was left alone.
  return fee
}

export const checkUserPrice = (reading: Reading, index: number) =>
  busy(() => checkUserPriceAjax(reading, index))

/** What all usages entered will cost together. */
export const checkAllUserPrice = (reading: Reading) =>
  busy(async () => {
    // Keeps the original positions: offered, not offered, offered gives [0, 2], which still fit
    // `recordList`.
    const offered = reading.trials.flatMap(({ isOffered }, index) => (isOffered ? [index] : []))
    const fees = await Promise.all(offered.map((index) => checkUserPriceAjax(reading, index)))
    // Unknown prices are left out of the sum: '12', '--' and '3' add up to 15.
    return `${decimal.fixed(decimal.sum(...fees.filter((fee) => fee !== UNKNOWN)))}元`
  })
