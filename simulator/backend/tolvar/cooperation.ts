import { page } from '../pages.ts'
import type { SimServer } from '../types.ts'

const COMPANY = 'D00'

const departments = [
  { ownership: COMPANY, name: '栖川燃气' },
  { ownership: 'D01', name: '城东运维站' },
  { ownership: 'D02', name: '管网工程部' },
]

/** Name, department, and the way from the user in km: eastwards and northwards. */
const online: [name: string, department: string, east: number, north: number][] = [
  ['何守田', 'D01', 0.4, 0.5],
  ['高野', 'D02', -0.9, 0.3],
  ['沈知微', 'D01', 0.7, -1.1],
  ['欧阳云舟', 'D01', -1.3, -0.9],
  ['苏晚晴', 'D01', 1.5, 0.6],
  ['陆鸣', 'D02', -0.6, 2.1],
  ['程一诺', 'D01', 2.3, -1.4],
  ['秦牧野', 'D02', -2.6, -1.8],
  ['闻溪', 'D01', -3.1, 2.9],
  ['Amy白', 'D02', 3.4, 3.2],
  ['顾长安', 'D01', 4.6, -3.3],
  ['方晓棠', 'D02', -6.2, 3.7],
]

const KM_NORTH = 1 / 111
const kmEast = (lat: number) => KM_NORTH / Math.cos((lat * Math.PI) / 180)

/** Colleagues who are out and about. They are near the user wherever he is: developers sit anywhere. */
export const server: SimServer = () => ({
  '/tolvar/common/user/getDepartmentList': () => departments,
  '/tolvar/cooperation/queryOnlineOutsideUser': ({ params }) => {
    const [lon, lat] = [Number(params.lon), Number(params.lat)]
    const found = online
      .map(([name, department, east, north], at) => ({
        id: `C${at + 1}`,
        name,
        department,
        phone: `138000001${String(at + 11)}`,
        distance: Math.round(Math.hypot(east, north) * 10) / 10,
        lastCoord: `${(lon + east * kmEast(lat)).toFixed(6)},${(lat + north * KM_NORTH).toFixed(6)}`,
      }))
      .filter(({ name, department }) => {
        const { companyCode, name: part = '' } = params
        return (companyCode === COMPANY || companyCode === department) && name.includes(part)
      })
    return page(found, params)
  },
})
