import type { SimServer } from '../types.ts'
import { account } from './account.ts'
import { home } from './home.ts'
import { news } from './news.ts'

/** The common server: one module a topic. */
export const tolvar: SimServer = () => Object.assign({}, account(), home(), news())
