/*
 * Keeps the water side of meter reading in memory. An update from a reader is stored by customer
 * number in a map that the world shares, and waterAccount lays such a correction over the default
 * fields of a customer. The list of meters is built after that from the customer himself, so a
 * correction cannot replace it.
 */
import { day, formatNow } from '../time.ts'
import type { SimServer } from '../types.ts'

type Row = Record<string, any>

const year = day().slice(0, 4)
/**
 * Prices and ranges pair by position: 3.5 goes with 0 to 180, 4.2 with 180 to 300, 5.0 with 300 to
 * 600.
 */
const LADDER = {
  ladderPrice: '3.5,4.2,5.0',
  ladderRange: '0,180;180,300;300,600',
  lastMeterreadTime: day(-30),
}
const extend = JSON.stringify({ cycEndDate: `${year}-12-31`, cycSurplus: '20|120|300' })

/** What readers have corrected about customers and their meters, by the customer's number. */
export const waterCorrections = () => new Map<string, Row>()

/** A customer as a utility for water knows him: his second meter has a card. */
export const waterAccount = (customer: Row, corrected: Row = {}) => ({
  ...{ ...customer, serverTime: formatNow(), sewagePrice: '0.8', accountBalance: 200, feesTotal: 12.5 },
  ...{ billDateStr: '1个月', currYearUseTotal: '20,120', lastMeterreadDate: day(-30), remark: '' },
  ...corrected,
  recordList: customer.recordList.map((meter: Row, at: number) => ({
    ...{ ...meter, ...LADDER, extend },
    ...(at === 1
      ? {
          meterModelId: '12',
          meterModel: 'IC卡水表',
          totalIcBuyQuantity: 80,
          lastBuyQuantity: 20,
          lastBuyDate: day(-12),
        }
      : { meterModelId: '11', meterModel: '旋翼式水表', installPosition: '厨房' }),
  })),
})

export const server: SimServer = (world) => ({
  '/meterread/mobile/updateUserMeterInfo': ({ params }) => {
    const { innerUserNo, ...corrected } = JSON.parse(params.reqJson)
    // Replaces an earlier correction as a whole: a field that was sent before and is left out now
    // is gone.
    world.share(waterCorrections).set(innerUserNo, corrected)
    return null
  },
  '/meterread/mobile/record/getUserHistoryRecordFromPartner': () =>
    [1, 2, 3].map((months) => ({
      ...{
        meterreadDate: day(-30 * months),
        lastMeterNum: 300 - months * 12,
        thisMeterNum: 312 - months * 12,
      },
      ...{ usedQuantity: 12, totalUsedPrice: 42, casherName: '营业厅', paymentTime: day(5 - 30 * months) },
      ...{ paymoney: 42, balanceDeduct: 0, cashSurplus: 200 },
    })),
})
