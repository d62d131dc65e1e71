/*
 * A server without calls: its table of paths is empty.
 */
import type { SimServer } from './types.ts'

export const uploads: SimServer = () => ({})
