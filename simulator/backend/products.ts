import type { SimServer } from './types.ts'

export const products: SimServer = () => ({})
