import type { Building, HousingEstate, Unit } from '../../record/types'

type Params = Record<string, any>
type Place = HousingEstate & Building & Unit

interface Level {
  title: string
  url: string
  /** The places above, which the request names. */
  above: string[]
  /** The field that names a row. */
  name: keyof Place
  /** Rows can be looked for by their name. */
  searched?: string
  /** Where a row leads to: further down, or to its households. */
  next: (row: Place) => string
  /** What a row adds to the way. */
  step: (row: Place) => Params
}

const HOUSEHOLDS = 'SCTaskRecordList'

/** From a plan down to the households of one place, by the names of the screens. */
export const levels: Record<string, Level> = {
  SCHousingEstateList: {
    title: '小区',
    url: '/safecheck/mobile/getPlanHousingEstateList',
    above: ['planId'],
    name: 'housingEstateName',
    searched: '小区名称',
    next: ({ buildingFlag }) => (buildingFlag ? 'SCBuildingList' : HOUSEHOLDS),
    step: ({ housingEstateId, areasId }) => ({ housingEstateId, areasId }),
  },
  SCBuildingList: {
    title: '楼栋',
    url: '/safecheck/mobile/getPlanHousingEstateBuildingList',
    above: ['planId', 'housingEstateId'],
    name: 'buildingNo',
    next: ({ unitFlag }) => (unitFlag ? 'SCUnitList' : HOUSEHOLDS),
    step: ({ buildingNo }) => ({ buildingNo }),
  },
  SCUnitList: {
    title: '单元',
    url: '/safecheck/mobile/getPlanHousingEstateUnitList',
    above: ['planId', 'housingEstateId', 'buildingNo'],
    name: 'unitNo',
    next: () => HOUSEHOLDS,
    step: ({ unitNo }) => ({ unitNo }),
  },
}

export type PlaceRow = Place
