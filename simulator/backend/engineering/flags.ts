import { switchesOf } from '../switches.ts'
import type { SimServer } from '../types.ts'

const engineeringFlags = (): Record<string, any> => ({
  giveBackByTemplet: { onOff: true },
  chargeInCCS: false,
})

/** Their answer also tells the home screen that the product is open. */
export const server: SimServer = (world) => {
  const switches = switchesOf(world, '工程', engineeringFlags)
  return {
    '/eng/mobile/getTenantFlag': () => ({ ...switches }),
  }
}
