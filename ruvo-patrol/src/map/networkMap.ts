import type { AMapLibrary } from '#ui'
import { MapController } from './controller'
import { Drawing, type Mark } from './drawing'
import type { Place } from './network'
import type { MapObject } from './objects'
import { pictures } from './pictures'
import { sceneOf, type TaskWorld } from './scene'
import { VisibleArea, wholeNetwork } from './visibleArea'

/** The network around the user, without any task. */
const plain: TaskWorld = {
  kind: { isDaily: false, isHeat: false, isPointTask: true, hasOwnDevices: false, isForPipes: false },
  points: [],
  records: [],
  things: [],
  issues: [],
  isPlain: true,
}

/** The gas network on a map of its own, which follows the user's moves. */
export class NetworkMap {
  readonly controller: MapController
  private drawing: Drawing<MapObject>
  private surroundings: VisibleArea
  private me?: Place

  constructor(
    AMap: AMapLibrary,
    map: any,
    private host: {
      tap: (object: MapObject) => void
      /** An answer has been drawn, or all was cleared. */
      drawn: (marks: Mark<MapObject>[], isNear: boolean) => void
    },
  ) {
    this.controller = new MapController(AMap, map)
    this.drawing = new Drawing<MapObject>(AMap, map, (object, place) => {
      if (object.id !== 'me') host.tap({ ...object, place: place ?? object.place })
    })
    this.surroundings = new VisibleArea(
      map,
      () => wholeNetwork,
      () => this.draw(),
    )
  }

  stop() {
    this.surroundings.stop()
  }

  goToMe(place: Place, zoom: number) {
    this.me = place
    this.controller.goTo(place, zoom)
  }

  private draw() {
    const { marks, lines } = sceneOf(plain, this.surroundings.all(), { state: '' })
    const me = { kind: 1, id: 'me' } as const
    const own = this.me ? [{ key: 'me', place: this.me, image: pictures.me, data: me }] : []
    this.drawing.show([...marks, ...own], lines)
    this.host.drawn(marks, this.surroundings.isNear())
  }
}
