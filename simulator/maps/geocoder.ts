/*
 * Makes up an address for a point and a point for an address by arithmetic alone, so the same
 * question gets the same answer. The two don't undo each other.
 */
import { answerLater, type Answer } from './answerLater'
import { TOWN } from '../place'
import { asPlace, lngLat } from './values'

const STREETS = ['滨河路', '明湖路', '学院街', '纺织路', '青石巷', '文庙街']

/** Addresses that hold "未知" can't be found. */
export class Geocoder {
  getAddress(point: any, done: Answer) {
    const [lng, lat] = asPlace(point)
    // A longitude of 120.1234 gives 120123, and 120123 % 6 is 3: 纺织路.
    const street = STREETS[Math.floor(Math.abs(lng * 1000)) % STREETS.length]
    const number = (Math.floor(Math.abs(lat * 10_000)) % 200) + 1
    const formattedAddress = `栖川市${street}${number}号`
    answerLater(done, true, { regeocode: { formattedAddress } })
  }

  getLocation(address: string, done: Answer) {
    const sum = [...address].reduce((total, letter) => total + letter.charCodeAt(0), 0)
    // The remainders are centred on zero, so a place lies at most 0.012 degrees east or west of
    // the town and about 0.01 north or south.
    const location = lngLat([TOWN[0] + ((sum % 97) - 48) / 4000, TOWN[1] + ((sum % 83) - 41) / 4000])
    answerLater(done, !address.includes('未知'), { geocodes: [{ location, formattedAddress: address }] })
  }
}
