import type { MapMarker } from '#ui'
import me from '../../assets/me.svg'
import person from './person.svg'

export interface OnlineColleague {
  id: string
  name: string
  phone: string
  /** Kilometres from the user. */
  distance: number
  /** Longitude and latitude, joined by a comma. */
  lastCoord: string
}

export interface DepartmentEntry {
  ownership: string
  name: string
}

type Position = [number, number]

/** Centres a name below its picture: a Chinese character is 14 px wide, a letter or digit about 8. */
export function titleWidth(name: string) {
  const { length } = name
  if (length < 2 || length > 7) return 0
  const narrow = name.replace(/[^a-z\d]/gi, '').length
  return 3 * narrow + 18 - 7 * length
}

/** Nothing for a colleague whose phone has not told a position. */
export function colleagueMarker(colleague: OnlineColleague): MapMarker<OnlineColleague> | undefined {
  const [lng, lat] = String(colleague.lastCoord ?? '')
    .split(',')
    .map(parseFloat)
  if (!Number.isFinite(lng) || !Number.isFinite(lat)) return undefined
  const { name } = colleague
  return {
    position: [lng, lat],
    image: person,
    size: 45,
    anchor: 'middle',
    label: name,
    labelOffset: [titleWidth(name), 34],
    data: colleague,
  }
}

export const ownMarker = (position: Position): MapMarker<OnlineColleague> => ({
  position,
  image: me,
  size: 22,
  anchor: 'middle',
})
