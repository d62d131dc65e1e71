/*
 * Gives a server that answers no paths and keeps no state.
 */
import type { SimServer } from './types.ts'

export const lab: SimServer = () => ({})
