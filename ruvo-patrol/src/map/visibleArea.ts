import { tellFailure } from '#framework'
import type { NetworkDevice, Pipeline } from '../record/network'
import type { Id } from '../record/types'
import { networkWithin, type AreaQuestion } from '../service/network'
import { getBoundsParams } from './controller'

type Thing = NetworkDevice | Pipeline

/** Farther away, too much could be seen. */
const NEAR = 15

/**
 * The gas network around what can be seen. It follows the map: what has come once stays while the user moves, and
 * goes when he is too far away. `changed` tells both.
 */
export class VisibleArea {
  private things = new Map<Id, Thing>()
  /** Answers to questions from before the last clearing come too late. */
  private era = {}
  private timer?: ReturnType<typeof setTimeout>

  constructor(
    private map: any,
    private question: () => AreaQuestion,
    private changed: () => void,
  ) {
    for (const name of ['moveend', 'zoomend']) map.on(name, this.askSoon)
    this.askSoon()
  }

  all = () => this.things.values()
  isNear = () => this.map.getZoom() >= NEAR

  stop() {
    clearTimeout(this.timer)
    this.era = {}
    for (const name of ['moveend', 'zoomend']) this.map.off(name, this.askSoon)
  }

  /** For another question: what came for the last one goes. */
  startOver() {
    this.clear()
    this.askSoon()
  }

  private clear() {
    this.era = {}
    this.things.clear()
  }

  /** One gesture raises several events. */
  private askSoon = () => {
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.ask(), 60)
  }

  private async ask() {
    if (!this.isNear()) {
      this.clear()
      return this.changed()
    }
    const { era } = this
    try {
      const things = await networkWithin(getBoundsParams(this.map), this.question())
      if (era !== this.era) return
      for (const thing of things) if (!this.things.has(thing.id)) this.things.set(thing.id, thing)
      this.changed()
    } catch (failure) {
      if (era === this.era) tellFailure(failure)
    }
  }
}
