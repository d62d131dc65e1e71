/*
 * Looks up and corrects customer and meter data in the middle of an inspection. Edits are written
 * into the customer and meter objects themselves, so later lookups here read the corrected values.
 * Customers are found by address id when edited and by number when read, while tags are set on the
 * visits and not on the customer.
 */
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { visitsOf } from './inspections.ts'

/**
 * The only customer fields that a call may change; other parameters, the address id among them,
 * are ignored.
 */
const CORRECTED = ['userName', 'mobile', 'telephone']

/** What an inspector looks up or corrects while he stands at the door. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const customers = world.share(households)
  // An empty number finds nobody, so it can't match a customer who has none.
  const byNo = (userNo: string) => customers.find((one) => userNo && one.userNo === userNo)

  return {
    '/safecheck/mobile/editUser': ({ params }) => {
      const customer = customers.find(({ addressId }) => addressId === params.addressId)
      if (!customer) return failure('未查询到用户')
      // A field that is missing stays as it was, while an empty text is written and clears it.
      const given = CORRECTED.filter((key) => params[key] !== undefined)
      Object.assign(customer, Object.fromEntries(given.map((key) => [key, params[key]])))
      return null
    },
    '/safecheck/mobile/editMeter': ({ params }) => {
      const meters = customers.flatMap((customer) => customer.meters)
      const meter = meters.find(({ meterId }) => meterId === params.meterId)
      if (!meter) return failure('未查询到表具')
      // Only names that the meter already has are taken over, which keeps other parameters of the
      // call off the object. A field has to exist on the meter before it can be corrected here.
      const given = Object.entries(params).filter(([key]) => key in meter)
      Object.assign(meter, Object.fromEntries(given))
      return null
    },
    '/safecheck/mobile/queryRealTimeMeterBuyGasQuantityFromPre': ({ params }) =>
      (byNo(params.userNo)?.meters ?? []).map(
        ({ meterId, totalBuygasQuantity, totalBuygasAmount, lastMeterNum }) => ({
          meterId,
          totalBuygasQuantity,
          totalBuygasAmount,
          lastMeterReading: lastMeterNum,
        }),
      ),
    '/safecheck/mobile/editUserTags': ({ params }) => {
      // Applies to every visit of the customer, finished or not; a call without tags clears them.
      for (const visit of visits.all) if (visit.userId === params.userId) visit.tagIds = params.tagIds ?? ''
      return null
    },
    '/safecheck/mobile/meterBalanceQuantity/add': () => null,
    '/safecheck/mobile/record/queryUserAddressInfo': ({ params }) => ({
      netHallBindFlag: Number(params.userNo) % 2,
    }),
    '/safecheck/mobile/queryMobilePicture': () => ({ photoList: [] }),
    '/safecheck/mobile/user/getMeterList': ({ params }) => {
      const meters = byNo(params.userNo)?.meters ?? []
      // The total above the list is that of the first meter, not a sum. Without meters it is
      // undefined and both collections are empty.
      const [first] = meters
      return {
        totalBuygasQuantity: first?.totalBuygasQuantity,
        meterList: meters.map(({ totalBuygasQuantity }) => ({ state: 0, totalBuygasQuantity })),
        meterMap: Object.fromEntries(
          meters.map(({ meterId, totalBuygasQuantity, totalBuygasAmount, lastMeterNum }) => [
            meterId,
            { totalBuygasQuantity, totalBuygasAmount, lastMeterreadNum: lastMeterNum },
          ]),
        ),
      }
    },
    // Whoever comes for the security check is reminded of the materials.
    '/tolvar/mobile/checkCompletedInspection': ({ params }) => params.productCode === 'P0202',
  }
}
