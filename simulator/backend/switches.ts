import type { SimWorld } from './world.ts'

/** A tenant's switches of one product, and a button that turns one: its value as JSON, nothing for off. */
export function switchesOf(world: SimWorld, product: string, make: () => Record<string, any>) {
  const switches = world.share(make)
  world.offer(`${product}开关`, ['name', 'value'], ({ name, value }) => {
    if (value) switches[name] = JSON.parse(value)
    else delete switches[name]
  })
  return switches
}
