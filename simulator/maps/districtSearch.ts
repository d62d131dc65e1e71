import { answerLater, type Answer } from './answerLater'
import { TOWN } from '../place'
import { lngLat } from './values'

/** Every district has the same shape, at a place of its own; a name with "未知" has none. */
export class DistrictSearch {
  search(name: string, done: Answer) {
    const sum = [...name].reduce((total, letter) => total + letter.charCodeAt(0), 0)
    const center = [TOWN[0] + ((sum % 7) - 3) / 400, TOWN[1] + ((sum % 5) - 2) / 400]
    const corner = (at: number) =>
      lngLat([
        center[0] + 0.012 * Math.cos((at * Math.PI) / 5),
        center[1] + 0.01 * Math.sin((at * Math.PI) / 5) * (at % 2 ? 0.8 : 1),
      ])
    const boundaries = [Array.from({ length: 10 }, (_, at) => corner(at))]
    const district = { name, center: lngLat([center[0], center[1]]), boundaries }
    answerLater(done, !!name && !name.includes('未知'), { districtList: [district] })
  }
}
