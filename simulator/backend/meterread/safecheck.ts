/*
 * Answers what a meter reader's app asks of the security check: when a customer was last
 * inspected, whether dangers are open, and what his meters hold. Much of it is fixed text with
 * dates relative to today, while the dog, the danger's record and the meters come from the book
 * and the shared repairs. `billedMeters` is exported, and for meters of kind 2 it puts the amount
 * bought into the quantity field as well.
 */
import { repairs } from '../safecheck/repairs.ts'
import { day } from '../time.ts'
import type { TownMeter } from '../town.ts'
import type { SimServer } from '../types.ts'
import { bookOf } from './book.ts'

/** What the billing side knows of meters. */
export const billedMeters = (meters: TownMeter[]) =>
  meters.map(({ meterNo, kind, totalBuygasQuantity, totalBuygasAmount, lastMeterNum }) => ({
    meterNo,
    meterBigType: kind,
    totalBuygasQuantity: kind === 2 ? totalBuygasAmount : totalBuygasQuantity,
    totalBuygasAmt: totalBuygasAmount,
    startMeterReading: 0,
    lastChargingMeterReading: lastMeterNum,
    lastSettleDate: day(-20),
    communicationTime: kind === 3 ? day(-1) : '',
  }))

/** What the security check tells a meter reader about his customer. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  // Taken from the world, not built here, so that this is the same list other users of `repairs`
  // work with.
  const dangers = world.share(repairs)
  return {
    '/safecheck/mobile/user/getUserInsuranceAndSafecheckCount': () => ({
      lastSafecheckInfo: `${day(-365)} 正常`,
      lastSafeCheckState: '正常',
      lastSafeCheckTime: `${day(-365)} 09:30`,
    }),
    '/safecheck/mobile/user/getUserInspectSafecheckInfo': ({ params }) => ({
      showInspect: !!book.byNo(params.userNo)?.hasDog,
      taskRecordId: dangers.find(({ userNo }) => userNo === params.userNo)?.taskRecordId,
      lastSafeCheckState: '正常',
      lastSafeCheckStateInspect: '有隐患',
      lastSafeCheckTimeInspect: day(-365),
      lastInspectResult: '待整改',
      lastInspectTime: day(-40),
    }),
    '/safecheck/mobile/record/otherSystemUserSafe/verify': ({ params }) => ({
      state: Number(params.userNo) % 2 === 1,
    }),
    /** A reader is told of card meters alone, an inspector of all. */
    '/safecheck/mobile/meterBalanceQuantity/show': ({ params }) => {
      // The parameter is called `userNo` but is compared with the inner number, unlike in the
      // handlers above.
      const customer = book.customers.find(({ innerUserNo }) => innerUserNo === params.userNo)
      // Record type 1 is told of kinds below 5, others of kinds below 3. A meter of kind 3
      // therefore shows up for the first alone.
      const known = Number(params.recordType) === 1 ? 5 : 3
      // An unknown customer gives an empty list, not a failure.
      return billedMeters((customer?.meters ?? []).filter(({ kind }) => kind < known))
    },
    '/safecheck/service/sync/outUserMeterInfo': () => null,
  }
}
