import { households } from '../town.ts'
import type { SimServer } from '../types.ts'

/** What the work platform knows of a customer whom several products visit. */
export const server: SimServer = (world) => ({
  '/tolvar/mobile/cust/queryByUserNo': ({ params }) => {
    const household = world.share(households).find(({ userNo }) => userNo === params.userNo)
    return { spareMobile: household?.telephone || null }
  },
})
