import type { SimHandler, SimServer } from './types.ts'
import type { SimWorld } from './world.ts'

/** Every file in a folder here that hands out a `server` takes part. */
const found = import.meta.glob<{ server?: SimServer }>('./*/*.ts', { eager: true })

/** The calls of all servers in a world, by path. */
export function callsOf(world: SimWorld, servers = found) {
  const calls = new Map<string, SimHandler>()
  const owners = new Map<string, string>()
  for (const [file, { server }] of Object.entries(servers)) {
    for (const [path, handler] of Object.entries(server?.(world) ?? {})) {
      if (owners.has(path)) throw new Error(`${path} is answered by ${owners.get(path)} and by ${file}`)
      owners.set(path, file)
      calls.set(path, handler)
    }
  }
  return calls
}
