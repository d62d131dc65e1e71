import { askServer, tellFailure, ULMBase } from '#framework'
import type { Id } from '../types'
import { getBoundsParams } from './controller'
import type { NetworkDevice, Pipeline } from './network'

type Thing = NetworkDevice | Pipeline

interface AreaQuestion {
  url: string
  params: Record<string, any>
  /** The lists of the answer that are wanted. */
  lists: ('devList' | 'pipeList')[]
}

/** Farther away, too much could be seen. */
const NEAR = 15
const PATH = '/patrolIssue/app/issueAndDev'

/** The whole network. */
export const wholeNetwork: AreaQuestion = {
  url: `${PATH}PipeCompList`,
  params: { isSingle: 1, isFault: '0' },
  lists: ['devList', 'pipeList'],
}
export const pipesOnly: AreaQuestion = {
  url: `${PATH}PipeCompList`,
  params: { isFault: '0' },
  lists: ['pipeList'],
}
export const devicesOfTypes = (types: number[]): AreaQuestion => ({
  url: `${PATH}CompList`,
  params: { isFault: '0', devType: types.join(' ') },
  lists: ['devList'],
})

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
    const { url, params, lists } = this.question()
    try {
      const { result } = await askServer<string>({
        url,
        params: { ...params, ...getBoundsParams(this.map) },
        timeout: 30_000,
      })
      const answer = JSON.parse(await ULMBase.unzip(result))
      if (era !== this.era) return
      for (const thing of lists.flatMap((list): Thing[] => answer[list] ?? []))
        if (!this.things.has(thing.id)) this.things.set(thing.id, thing)
      this.changed()
    } catch (failure) {
      if (era === this.era) tellFailure(failure)
    }
  }
}
