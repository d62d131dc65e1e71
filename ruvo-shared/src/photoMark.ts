import { isUserLoaded, ulmic, ULMLocation } from '#framework'

/** What the photo service replaces by the moment of the shot. */
const SHOT = '__now__'
const PLACE = '定位地址：'

/** The words of a product for the man behind the camera and the moment of the shot. */
interface MarkWords {
  who: string
  when: string
}

/**
 * The text that is written onto a photo; a place that is not given has no line. Nothing while nobody knows who takes
 * the photo.
 */
export function markText({ who, when }: MarkWords, userAddress = '', place?: string) {
  if (!isUserLoaded()) return undefined
  const { userName, jobNumber } = ulmic.store.state.tolvar.userInfo
  const lines = [`${who}：${userName}（${jobNumber}）`, `${when}：${SHOT}`, `用户地址：${userAddress}`]
  if (place !== undefined) lines.push(`${PLACE}${place}`)
  return lines.join('\n')
}

/** Another screen's mark with the place where the user is now. */
export function withPlace(mark: string, place: string) {
  const at = mark.indexOf(PLACE)
  return at < 0 ? mark : mark.slice(0, at + PLACE.length) + place
}

/** States as the forms keep them; 0 stands before the first. */
export const Locating = { running: 1, found: 2, failed: 3 } as const

export interface PhotoPlace {
  state: (typeof Locating)[keyof typeof Locating]
  /** For the mark; it says so while there is none. */
  address: string
  latitude?: number
  longitude?: number
}

/**
 * Asks once where the user is. `told` hears at once that the search is on, and then how it ended. Call what is
 * answered when the record is left: a late position belongs to none of the next one's photos.
 */
export function takePosition(told: (place: PhotoPlace) => void) {
  let isWanted = true
  const tell = (place: PhotoPlace) => isWanted && told(place)
  tell({ state: Locating.running, address: '正在获取当前地理位置信息' })
  ULMLocation.getLocation(
    (latitude, longitude, address) => tell({ state: Locating.found, address, latitude, longitude }),
    () => tell({ state: Locating.failed, address: '获取当前地理位置信息失败' }),
  )
  return () => {
    isWanted = false
  }
}
