import type { SimServer } from '../types.ts'

/** The tenant's switches; their answer also tells the home screen that the product is open. */
export const server: SimServer = () => ({
  '/eng/mobile/getTenantFlag': () => ({}),
})
