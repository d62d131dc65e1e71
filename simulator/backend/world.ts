import type { Behaviour } from './behaviour.ts'

interface WorldEvent {
  fields: string[]
  run: (given: Record<string, any>) => unknown
}

/** The data that one visitor, or one test, works on. */
export class SimWorld {
  pictures = new Map<string, { content: Buffer; type: string }>()
  behaviours: Behaviour[] = []
  /** The calls received, newest last. */
  received: { path: string; params: unknown }[] = []
  events = new Map<string, WorldEvent>()
  private shared = new Map<() => unknown, unknown>()

  /**
   * What several servers work on, made by the first that asks: `world.share(workOrders)` is the same list for the
   * server that creates an order and the one that lists them.
   */
  share<T>(make: () => T): T {
    if (!this.shared.has(make)) this.shared.set(make, make())
    return this.shared.get(make) as T
  }

  /**
   * Something that others do meanwhile, such as a dispatcher who takes an order back: a button in the panel, and a
   * call for tests. `fields` names what `run` is given as text.
   */
  offer(name: string, fields: string[], run: WorldEvent['run']) {
    this.events.set(name, { fields, run })
  }
}
