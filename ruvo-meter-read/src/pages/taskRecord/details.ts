/*
 * Requests a meter's details and leaves out the purchase figures that don't fit its kind, so that
 * a caller gets only entries that apply.
 */
import { isCardMeter } from '../../record/meterStatus'
import type { MeterRecord } from '../../record/types'
import { call } from '../../service/server'

export interface Detail {
  key: string
  label: string
  value?: string | number
}

const AMOUNTS = ['totalBuyAmt', 'lastBuyAmt']
const VOLUMES = ['lastBuyDate', 'totalBuyQty', 'totalBuyNum']

/** A card holds volume or money, and any other meter neither. */
function foreignKeys(meter: MeterRecord) {
  if (!isCardMeter(meter)) return [...AMOUNTS, ...VOLUMES]
  // Mode '2' drops the amounts; any other value, a missing one too, drops the volumes and
  // lastBuyDate with them.
  return meter.valveControlMode === '2' ? AMOUNTS : VOLUMES
}

export async function loadDetails(meter: MeterRecord) {
  const { result } = await call<Detail[] | null>(
    'record/queryMeterDetails',
    { meterId: meter.meterId },
    { texts: { unanswered: '网络异常，请稍后尝试！' } },
  )
  const left = foreignKeys(meter)
  return (result ?? []).filter(({ key }) => !left.includes(key))
}
