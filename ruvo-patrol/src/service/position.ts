import { ULMLocation } from '#framework'
import { findAddress } from '#ui'
import type { Position } from '../record/types'

/** What a form says that has to know it. */
export const LOCATING = '正在定位，请稍后重试'

/** Where the phone is, as the maps have it. It always answers; what nobody knows is empty. */
export const getPositionMsg = () =>
  new Promise<Position>((resolve) =>
    ULMLocation.getLocation(
      async (lat, lng, known) => {
        const address = known || (await findAddress([Number(lng), Number(lat)]).catch(() => '')) || ''
        resolve({ lng, lat, address })
      },
      () => resolve({ lng: '', lat: '', address: '' }),
      { type: 'gcj02' },
    ),
  )

/** What the server is told in place of what nobody knows. */
export const withFallback = ({ lng, lat, address }: Position): Position => ({
  lng: lng || 120.000505,
  lat: lat || 30.27927,
  address: address || '暂无',
})

/** The same as most forms hold it. */
export const placeFound = (found: Position) => {
  const { lng: lon, lat, address } = withFallback(found)
  return { lon, lat, address }
}

/** Where a map begins. */
export async function placeOfMe(): Promise<[lng: number, lat: number]> {
  const { lng, lat } = withFallback(await getPositionMsg())
  return [Number(lng), Number(lat)]
}
