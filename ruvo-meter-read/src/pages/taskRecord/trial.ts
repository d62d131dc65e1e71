/*
 * Asks the server what the usage entered for one meter, or for the offered meters together, will
 * cost. Both exported calls run inside `busy` and share one request per meter, which leaves its
 * fee in the reading's `trials` and also returns it for the total.
 */
import { askServer, decimal } from '#framework'
import { busy } from './busy'
import { PREFIX, type Reading } from './reading'

const UNKNOWN = '--'

/** What a meter's usage will cost. */
async function checkUserPriceAjax({ item, trials }: Reading, index: number) {
  const { meterId, usedQuantity } = item.recordList[index]
  const { result } = await askServer<string | number | null>(
    {
      url: '/meterread/mobile/record/getCalculationCharge',
      prefixName: PREFIX,
      params: { userNo: item.userNo, meterId, usedQuantity },
    },
    { unanswered: '网络异常，请稍后尝试！' },
  )
  // An empty text becomes "--", while null or a missing result becomes "0".
  const fee = result === '' ? UNKNOWN : String(result ?? '0')
  // Typed on meanwhile: this is the price of another usage.
  if (item.recordList[index].usedQuantity === usedQuantity) trials[index].fee = fee
  return fee
}

export const checkUserPrice = (reading: Reading, index: number) =>
  busy(() => checkUserPriceAjax(reading, index))

/** What all usages entered will cost together. */
export const checkAllUserPrice = (reading: Reading) =>
  busy(async () => {
    // Keeps the meters' own positions: with the first and third of three offered this is [0, 2],
    // which index both `recordList` and `trials`.
    const offered = reading.trials.flatMap(({ isOffered }, index) => (isOffered ? [index] : []))
    const fees = await Promise.all(offered.map((index) => checkUserPriceAjax(reading, index)))
    return `${decimal.fixed(decimal.sum(...fees.filter((fee) => fee !== UNKNOWN)))}元`
  })
