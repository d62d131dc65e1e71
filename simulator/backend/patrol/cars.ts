/*
 * Answers for the utility's vehicles and the log of what was done to them. Cars and log entries
 * are made once per world and shared, so an entry that is added shows up in the next record list.
 * The three adding routes come from one function that differs in the type it stamps on the entry,
 * and the record list filters by that type.
 */
import { page } from '../pages.ts'
import { day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'

const car = (id: string, carName: string, licensePlate: string, more = {}) => ({
  id,
  carName,
  brand: '远山',
  licensePlate,
  staffName: '高野',
  department: '管网工程部',
  purpose: '管线巡检',
  buyTime: '2021-04-12',
  statusDesc: '正常',
  photoUrl: '',
  ...more,
})

const FUELS: Record<string, string> = { 1: '汽油', 2: '柴油' }

const makeCars = () => ({
  cars: [
    car('A1', '巡检车一号', '栖A·10086'),
    car('A2', '抢修车', '栖A·11950', { purpose: '抢修', brand: '临江' }),
    car('A3', '检漏车', '栖A·20317', { statusDesc: '保养中' }),
  ],
  entries: [
    {
      carId: 'A1',
      type: 'maintenance',
      remark: '更换机油',
      staffName: '高野',
      cost: '320',
      useTime: `${day(-12)} 09:00`,
    },
  ] as Record<string, any>[],
})

/** The utility's vehicles with what was done to them. */
export const server: SimServer = (world) => {
  const { cars, entries } = world.share(makeCars)
  const add =
    (type: string) =>
    ({ params }: { params: Record<string, any> }) => {
      const useTime = `${day()} 10:00`
      // The type, time and fuel text stand after the sent fields and so win over them. Without a
      // known fuelType the text is undefined. New entries go to the front, which puts the newest
      // first.
      entries.unshift({ ...params, type, useTime, fuelTypeDesc: FUELS[params.fuelType] })
    }

  return {
    '/app/car/pageList': ({ params }) => {
      const rows = cars.filter(({ licensePlate }) => licensePlate.includes(params.licensePlate ?? ''))
      return page(rows, params, { total: rows.length })
    },
    '/app/car/detail': ({ params }) => cars.find(({ id }) => id === params.id) ?? failure('车辆不存在'),
    '/app/car/fuelType': () => [
      { fuelType: 1, fuelTypeDesc: FUELS[1], fuelModels: ['92#', '95#'] },
      { fuelType: 2, fuelTypeDesc: FUELS[2], fuelModels: ['0#', '-10#'] },
    ],
    '/app/car/recordList': ({ params }) => {
      // Times are compared as text, which works because they run from year to minute. '9' sorts
      // after a date that begins with 2, so it serves as an open end, also when timeTo comes
      // empty.
      const { carId, type, timeFrom = '', timeTo = '9' } = params
      const rows = entries.filter(
        (entry) =>
          entry.carId === carId &&
          entry.type === type &&
          entry.useTime >= timeFrom &&
          entry.useTime <= (timeTo || '9'),
      )
      return page(rows, params, { total: rows.length })
    },
    '/app/car/addMaintenance': add('maintenance'),
    '/app/car/addUse': add('use'),
    '/app/car/addRefuel': add('refuel'),
  }
}
