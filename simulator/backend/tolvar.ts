import type { SimServer } from './types.ts'

export const tolvar: SimServer = () => ({})
