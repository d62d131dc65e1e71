/*
 * Keeps the places where a household uses gas, each with its meter and, once built, its own
 * inspection. Places are held per address and created when that address is first asked for; later
 * calls change those same objects through find and change. buildPlanTaskRecord adds an inspection
 * to the visits and notes its id on the place, and record/list follows that id back to show the
 * inspection's state.
 */
import { page } from '../pages.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { newInspection, visitsOf } from './inspections.ts'

interface Venue {
  id?: number
  ugclmId: string
  ugclrCode: string
  ugclrName: string
  ugclrDescribe: string
  ugclrPhotos: string
  ugclrMeterId: string
  ugclrMeterNo: string
  ugclrMeterModel: string
  status: number
  taskRecordId?: string
}

/**
 * Serves both as the default for a new place and as the change that unbinds a meter.
 */
const NO_METER = { ugclrMeterId: '', ugclrMeterNo: '', ugclrMeterModel: '' }
const BASE = '/safecheck/mobile/userGasConsumptionLocation'

/** Households that use gas in several places. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const byAddress = new Map<string, Venue[]>()
  // One counter for all addresses keeps ids unique, which find needs because it searches without
  // an address.
  let lastId = 400

  // Fills an address on its first use, when the household must have a meter to bind to the
  // kitchen. At the first address the kitchen gets id 401 and the boiler room 402; the blank third
  // place uses up 403 although its id is then set to undefined, so the next id is 404.
  function at(addressId: string) {
    const [meter] = world.share(households).find((customer) => customer.addressId === addressId)?.meters ?? []
    // The id is raised before ugclrCode reads the counter, so 401 goes with CS401; more comes last
    // and can override both.
    const make = (ugclrName: string, ugclrDescribe: string, more: Partial<Venue>): Venue => ({
      id: ++lastId,
      ugclmId: `L${addressId}`,
      ugclrCode: `CS${lastId}`,
      ugclrName,
      ugclrDescribe,
      ugclrPhotos: '',
      ...NO_METER,
      status: 1,
      ...more,
    })
    if (!byAddress.has(addressId)) {
      const bound = {
        ugclrMeterId: meter.meterId,
        ugclrMeterNo: meter.meterNo,
        ugclrMeterModel: meter.meterModel,
      }
      byAddress.set(addressId, [
        make('中餐厨房', '一楼后厨，四眼灶两台', bound),
        make('锅炉房', '地下一层，热水锅炉', {}),
        make('', '', { id: undefined, ugclrCode: '', status: 0 }),
      ])
    }
    return byAddress.get(addressId)!
  }
  // Ids are numbers here but may arrive as text, so both sides are compared as strings.
  const find = (id: unknown) =>
    [...byAddress.values()].flat().find((venue) => String(venue.id) === String(id))
  const change = (id: unknown, changes: Partial<Venue>) => {
    const venue = find(id)
    if (!venue) return failure('场所不存在')
    Object.assign(venue, changes)
    return null
  }

  return {
    [`${BASE}/record/list`]: ({ params }) =>
      page(
        at(params.addressId).map((venue) => {
          // A place without an inspection, or with one whose scStatus is still 0, shows an empty
          // state.
          const visit = venue.taskRecordId ? visits.find(venue.taskRecordId) : undefined
          return {
            ...venue,
            meterStateDesc: venue.ugclrMeterId ? '正常' : '',
            safecheckStateDesc: visit?.scStatus ? visits.row(visit).safecheckStateName : '',
          }
        }),
        params,
      ),
    [`${BASE}/record/checkAddNoMeterRecord`]: () => null,
    [`${BASE}/record/add`]: ({ params }) => {
      const { ugclmId, ugclrName, ugclrDescribe, ugclrPhotos = '', addressId } = params
      const { ugclrMeterId = '', ugclrMeterNo = '', ugclrMeterModel = '' } = params
      const meter = { ugclrMeterId, ugclrMeterNo, ugclrMeterModel }
      const named = { id: ++lastId, ugclmId, ugclrCode: `CS${lastId}`, ugclrName, ugclrDescribe, ugclrPhotos }
      at(addressId).push({ ...named, ...meter, status: 1 })
      return null
    },
    [`${BASE}/record/update`]: ({ params: { ugclrId, ugclrName, ugclrDescribe, ugclrPhotos = '' } }) =>
      change(ugclrId, { ugclrName, ugclrDescribe, ugclrPhotos }),
    [`${BASE}/record/queryUnBindMeter`]: ({ params }) => {
      // Meters already bound to a place at this address are left out, so unbinding one offers it
      // again.
      const bound = at(params.addressId).map(({ ugclrMeterId }) => ugclrMeterId)
      const customer = world.share(households).find(({ addressId }) => addressId === params.addressId)
      return (customer?.meters ?? [])
        .filter(({ meterId }) => !bound.includes(meterId))
        .map((meter) => ({ ...meter, meterType: '流量计', state: '正常' }))
    },
    [`${BASE}/record/bindMeter`]: ({ params: { ugclrId, ugclrMeterId, ugclrMeterNo, ugclrMeterModel } }) =>
      change(ugclrId, { ugclrMeterId, ugclrMeterNo, ugclrMeterModel }),
    [`${BASE}/record/unbindMeter`]: ({ params }) => change(params.ugclrId, NO_METER),
    [`${BASE}/record/cancel`]: ({ params }) => {
      // The request is matched by place id alone, so the places of every address opened so far are
      // searched.
      for (const venues of byAddress.values()) {
        const place = venues.findIndex(({ id }) => String(id) === params.ugclrId)
        if (place >= 0) venues.splice(place, 1)
      }
      return null
    },
    [`${BASE}/task/buildPlanTaskRecord`]: ({ params }) => {
      // Place 401 gets inspection V401, which points to the visit it belongs to through
      // parentTaskRecordId.
      const taskRecordId = `V${params.ugclrId}`
      const visit = newInspection(taskRecordId, '', params.userId)
      visits.all.push({ ...visit, parentTaskRecordId: params.taskRecordId })
      change(params.ugclrId, { taskRecordId })
      return taskRecordId
    },
    [`${BASE}/task/modifyCompleteStatus`]: ({ params }) => {
      const visit = visits.find(params.taskRecordId)
      if (!visit) return failure('记录不存在')
      visit.scStatus = Number(params.recordCompleteStatus)
      return null
    },
  }
}
