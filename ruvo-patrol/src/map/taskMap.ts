import type { AMapLibrary } from '#ui'
import type { MapFilter } from '../record/mapFilter'
import { Kind, type MapObject, type TaskWorld } from '../record/mapObjects'
import type { Place } from '../record/network'
import type { TaskArea } from '../record/types'
import { devicesOfTypes, pipesOnly } from '../service/network'
import { getBoundsParams, MapController } from './controller'
import { Drawing } from './drawing'
import { pictures } from './pictures'
import { sceneOf } from './scene'
import { drawTaskArea } from './taskArea'
import { Track } from './track'
import { VisibleArea } from './visibleArea'

/** Houses and valves can be told apart. */
const CLOSE = 18
const OVERVIEW = 15

interface TaskMapHost {
  world: TaskWorld
  area?: TaskArea | null
  filter: () => MapFilter
  /** The codes of the device types that are wanted. */
  types: () => number[]
  tap: (object: MapObject) => void
  /** Something else can be seen. */
  drawn: () => void
  /** Seconds until the user's way is asked for again. */
  trackLeft: (seconds: number) => void
}

/**
 * All that lies on a task's map. Screens keep it out of their data: thousands of objects must not become reactive, and
 * none of them outlives the map.
 */
export class TaskMap {
  readonly controller: MapController
  private drawing: Drawing<MapObject>
  private surroundings?: VisibleArea
  private track: Track
  private me?: Place
  private shown = new Map<string, Place>()

  constructor(
    AMap: AMapLibrary,
    map: any,
    private host: TaskMapHost,
  ) {
    this.controller = new MapController(AMap, map)
    this.drawing = new Drawing<MapObject>(AMap, map, (object, place) => {
      if (object.id !== 'me') host.tap({ ...object, place: place ?? object.place })
    })
    this.track = new Track(AMap, map, host.trackLeft)
    drawTaskArea(this.controller, host.area)
  }

  /** Looks at a place; where the user is may come later, through `moveMe`. */
  start(center: Place, me?: Place) {
    this.me = me
    this.controller.goTo(center, CLOSE)
    const { world } = this.host
    if (!world.kind.hasOwnDevices)
      this.surroundings = new VisibleArea(
        this.controller.map,
        () => this.question(),
        () => this.draw(),
      )
    this.draw()
  }

  stop() {
    this.surroundings?.stop()
    this.track.stop()
  }

  private question() {
    return this.host.world.kind.isForPipes ? pipesOnly : devicesOfTypes(this.host.types())
  }

  draw() {
    const { world, filter, drawn } = this.host
    const { marks, lines } = sceneOf(world, this.surroundings?.all() ?? [], filter())
    this.shown = new Map(marks.map(({ key, place }) => [key, place]))
    for (const { key, path } of lines) this.shown.set(`${Kind.pipeline}:${key}`, path[0])
    const me = { kind: Kind.device, id: 'me' } as const
    if (this.me) marks.push({ key: 'me', place: this.me, image: pictures.me, zIndex: 1000, data: me })
    this.drawing.show(marks, lines)
    drawn()
  }

  /** The server leaves out the types that aren't wanted. */
  filterChanged() {
    if (this.host.world.kind.isForPipes) this.draw()
    else if (this.surroundings) this.surroundings.startOver()
    else this.draw()
  }

  /** From far away the surroundings can't be filtered. */
  canFilter = () => this.surroundings?.isNear() ?? true

  /** What the list of devices is to look for: the part of the world that can be seen. */
  areaParams = () => (this.surroundings ? { isFault: '0', ...getBoundsParams(this.controller.map) } : {})

  isShown = ({ kind, id }: MapObject) => this.shown.has(`${kind}:${id}`)

  /** The user is somewhere else now. */
  moveMe(place: Place) {
    this.me = place
    this.draw()
  }

  /** The user's own place, in the middle. */
  goToMe(place: Place) {
    this.controller.goTo(place, CLOSE)
    this.moveMe(place)
  }

  showAll(center: Place) {
    const { kind, points } = this.host.world
    const isLocal = !kind.hasOwnDevices && !(kind.isPointTask && points.length)
    if (isLocal) return this.controller.goTo(center, OVERVIEW)
    const prefix = kind.hasOwnDevices ? '' : `${Kind.point}:`
    this.controller.showPlaces(
      [...this.shown].flatMap(([key, place]) => (key.startsWith(prefix) ? [place] : [])),
    )
  }

  switchTrack(isOn: boolean) {
    if (isOn) this.track.start()
    else this.track.stop()
  }
}
