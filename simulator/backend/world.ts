import type { Behaviour } from './behaviour.ts'

/** The data that one visitor, or one test, works on. */
export class SimWorld {
  pictures = new Map<string, { content: Buffer; type: string }>()
  behaviours: Behaviour[] = []
  /** The calls received, newest last. */
  received: { path: string; params: unknown }[] = []
  private shared = new Map<() => unknown, unknown>()

  /**
   * What several servers work on, made by the first that asks: `world.share(workOrders)` is the same list for the
   * server that creates an order and the one that lists them.
   */
  share<T>(make: () => T): T {
    if (!this.shared.has(make)) this.shared.set(make, make())
    return this.shared.get(make) as T
  }
}
