/*
 * Shows the pipes and devices around the visible part of the map, the open issues and the user's
 * own place, with no task behind them. showNetwork, showIssues and goToMe each change one piece of
 * the state, and draw then builds the whole scene anew from all of it, leaving it to Drawing to
 * change only what differs. A tap comes back from Drawing and goes on to the host.
 */
import type { AMapLibrary } from '#ui'
import { Kind, type IssueGroup, type MapObject, type TaskWorld } from '../record/mapObjects'
import type { Place } from '../record/network'
import { wholeNetwork } from '../service/network'
import { MapController } from './controller'
import { Drawing, type Mark } from './drawing'
import { pictures } from './pictures'
import { sceneOf } from './scene'
import { VisibleArea } from './visibleArea'

/** A map without any task. */
const world = (issues: IssueGroup[]): TaskWorld => ({
  kind: { isDaily: false, isHeat: false, isPointTask: true, hasOwnDevices: false, isForPipes: false },
  points: [],
  records: [],
  things: [],
  issues,
  isPlain: true,
})

interface Host {
  tap: (object: MapObject) => void
  /** Something else can be seen. */
  drawn?: (marks: Mark<MapObject>[], isNear: boolean) => void
}

/** The gas network around what can be seen, and open hidden dangers. */
export class NetworkMap {
  readonly controller: MapController
  private drawing: Drawing<MapObject>
  private surroundings?: VisibleArea
  private issues: IssueGroup[] = []
  private me?: Place

  constructor(
    AMap: AMapLibrary,
    private map: any,
    private host: Host,
  ) {
    this.controller = new MapController(AMap, map)
    this.drawing = new Drawing<MapObject>(AMap, map, (object, place) => {
      // A tapped line brings the place where it was touched; a mark brings none, so its own place
      // is used.
      if (object.id !== 'me') host.tap({ ...object, place: place ?? object.place })
    })
  }

  stop() {
    this.surroundings?.stop()
    this.surroundings = undefined
  }

  /** Pipes and devices are asked for only while they are wanted. */
  showNetwork(isOn: boolean) {
    // Dropping the earlier area first keeps a second switching on from leaving two running, and
    // lets draw find an empty network after switching off.
    this.stop()
    const draw = () => this.draw()
    if (isOn) this.surroundings = new VisibleArea(this.map, () => wholeNetwork, draw)
    else draw()
  }

  showIssues(issues: IssueGroup[]) {
    this.issues = issues
    this.draw()
  }

  goToMe(place: Place, zoom?: number) {
    this.me = place
    this.controller.goTo(place, zoom)
    this.draw()
  }

  private draw() {
    const { marks, lines } = sceneOf(world(this.issues), this.surroundings?.all() ?? [], { state: '' })
    const me = { kind: Kind.device, id: 'me' } as const
    // The user's mark is added apart from the scene, so the host's drawn callback never gets it
    // among the marks.
    const own = this.me ? [{ key: 'me', place: this.me, image: pictures.me, data: me }] : []
    this.drawing.show([...marks, ...own], lines)
    this.host.drawn?.(marks, this.surroundings?.isNear() ?? false)
  }
}
