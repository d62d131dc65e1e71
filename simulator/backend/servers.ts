import { account } from './account.ts'
import { households } from './households.ts'
import { lab } from './lab.ts'
import { products } from './products.ts'
import { tolvar } from './tolvar/index.ts'
import type { SimServer } from './types.ts'
import { uploads } from './uploads.ts'

/** Every simulated server; a product adds its own here. */
export const servers: SimServer[] = [tolvar, account, uploads, products, lab, households]
