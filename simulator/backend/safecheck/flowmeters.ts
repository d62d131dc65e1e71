/*
 * Lists the flowmeters of a business and takes in the form an inspector fills in about them. What
 * addFlowMeter receives is kept in a map by taskRecordId, and a later form for the same visit
 * replaces the earlier one. flowMeterListQuery lays the kept form over the town's own data.
 */
import { day } from '../time.ts'
import { households } from '../town.ts'
import { answer, type SimServer } from '../types.ts'

/** Businesses' flowmeters, with what was read off them and sealed. */
export const server: SimServer = (world) => {
  const customers = world.share(households)
  const registered = new Map<string, Record<string, any>>()
  return {
    '/safecheck/mobile/flowMeterListQuery': ({ params }) => {
      // Households without a userNo are passed over, so an empty query finds no customer and gets
      // an empty list.
      const customer = customers.find(({ userNo }) => userNo && userNo === params.userNo)
      const sent = registered.get(String(params.taskRecordId))
      const meters = (customer?.meters ?? []).map(({ meterId, meterNo, meterModel, lastMeterNum }) => {
        // Matched by meterId. The sent values are spread after the defaults below and win over
        // them; a meter missing from the form keeps its defaults.
        const now = sent?.flowMeterList.find((one: Record<string, any>) => one.meterId === meterId)
        return {
          meterId,
          meterNo,
          meterModel,
          gasType: '公福',
          price: 3.16,
          equipmentDes: '过滤器、调压箱各一',
          photosList: '[]',
          inspectionInfoLastTime: {
            id: `L${meterId}`,
            inspectionDate: day(-30),
            flowmeterTotal: lastMeterNum,
            pressure: '0.1',
            oilInjection: '正常',
          },
          leadSealInfoOrig: { id: `S${meterId}`, flowmeterFlangeFront: 'F1001', filterGland: 'F1002' },
          ...now,
          inspectionInfoThisTime: now?.inspectionInfo,
        }
      })
      return answer(meters, { flowmeterMobile: sent?.flowmeterMobile ?? customer?.telephone })
    },
    '/safecheck/mobile/addFlowMeter': ({ params }) => {
      const body = JSON.parse(params.reqJson)
      registered.set(String(body.taskRecordId), body)
      return null
    },
  }
}
