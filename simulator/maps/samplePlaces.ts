import { lngLat, type Place } from './values'

export const TOWN: Place = [104.0648, 30.6586]

/** Name, address, and where it lies from the middle of the town, in degrees. */
const places: [string, string, number, number][] = [
  ['天府广场', '人民南路一段86号', 0.001, -0.0015],
  ['文殊院', '文殊院街66号', 0.0085, 0.0168],
  ['人民公园', '少城路12号', -0.0085, -0.0005],
  ['望江楼公园', '望江路30号', 0.0262, -0.0279],
  ['锦江区燃气服务厅', '锦江大道208号', 0.0186, -0.0062],
  ['青年路调压站', '青年路17号', 0.0097, 0.0031],
  ['人民中路门站', '人民中路二段44号', 0.0021, 0.0122],
  ['明湖苑', '天府三街69号', 0.0049, -0.0118],
]

/** The places whose name or address holds the text. */
export const findPlaces = (text: string) =>
  places
    .filter(([name, address]) => text && `${name}${address}`.includes(text))
    .map(([name, address, lng, lat], at) => ({
      id: `P${at}`,
      name,
      address,
      district: '四川省成都市',
      location: lngLat([TOWN[0] + lng, TOWN[1] + lat]),
    }))
