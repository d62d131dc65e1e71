import { tellFailure } from '#framework'
import type { AMapLibrary } from '#ui'
import { placeOf, type Place } from '../record/network'
import { wayGone } from '../service/network'

/** Seconds until the way is asked for again. */
const TRACK_PAUSE = 30

/** The parts of a way that lead anywhere. */
export const segmentsOf = (way: Place[]) =>
  way
    .slice(1)
    .flatMap((place, at): [Place, Place][] => (String(place) === String(way[at]) ? [] : [[way[at], place]]))

/** The way that the user has gone today, drawn anew every half minute; `tick` tells the seconds left. */
export class Track {
  private lines: any[] = []
  private timer?: ReturnType<typeof setInterval>
  private left = TRACK_PAUSE

  constructor(
    private AMap: AMapLibrary,
    private map: any,
    private tick: (left: number) => void,
  ) {}

  start() {
    this.left = TRACK_PAUSE
    this.tick(this.left)
    this.load()
    this.timer = setInterval(() => {
      if (--this.left < 1) {
        this.left = TRACK_PAUSE
        this.load()
      }
      this.tick(this.left)
    }, 1000)
  }

  stop() {
    clearInterval(this.timer)
    this.timer = undefined
    this.clear()
  }

  private clear() {
    this.map.remove(this.lines)
    this.lines = []
  }

  private async load() {
    const { timer } = this
    const way = await wayGone().catch(tellFailure)
    // It may have been switched off, and on again, meanwhile.
    if (!way || !this.timer || (timer && timer !== this.timer)) return
    this.clear()
    const look = {
      strokeColor: '#7444f4',
      strokeWeight: 4,
      strokeOpacity: 1,
      lineJoin: 'round',
      showDir: true,
    }
    this.lines = segmentsOf(way.map(placeOf)).map((path) => new this.AMap.Polyline({ path, ...look }))
    this.map.add(this.lines)
  }
}
