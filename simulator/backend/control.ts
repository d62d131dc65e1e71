import type { Behaviour } from './behaviour.ts'
import type { SimWorld } from './world.ts'

/** What tests and the developer's panel ask of a world, under /__simulator/. */
export function control(world: SimWorld, action: string, params: Record<string, any>): unknown {
  switch (action) {
    case 'behave': {
      const behaviour = params as Behaviour
      if (Object.keys(behaviour).some((key) => key !== 'path')) world.behaviours.push(behaviour)
      else world.behaviours = []
      return
    }
    case 'calls':
      return world.received
  }
}
