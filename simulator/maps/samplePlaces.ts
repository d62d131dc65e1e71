import { TOWN } from '../place'
import { lngLat } from './values'

/** Name, address, and where it lies from the middle of the town, in degrees. */
const places: [string, string, number, number][] = [
  ['栖川广场', '滨河路86号', 0.001, -0.0015],
  ['文庙', '文庙街66号', 0.0085, 0.0168],
  ['望溪公园', '青石巷12号', -0.0085, -0.0005],
  ['枫林里', '枫林路30号', 0.0262, -0.0279],
  ['城东燃气服务厅', '学院街208号', 0.0186, -0.0062],
  ['学院街调压站', '学院街17号', 0.0097, 0.0031],
  ['北关门站', '纺织路44号', 0.0021, 0.0122],
  ['明湖苑', '明湖路26号', 0.003, 0.002],
]

/** The places whose name or address holds the text. */
export const findPlaces = (text: string) =>
  places
    .filter(([name, address]) => text && `${name}${address}`.includes(text))
    .map(([name, address, lng, lat], at) => ({
      id: `P${at}`,
      name,
      address,
      district: '栖川市',
      location: lngLat([TOWN[0] + lng, TOWN[1] + lat]),
    }))
