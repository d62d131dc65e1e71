import { archive } from './archive.ts'
import { account } from './account.ts'
import { attendance } from './attendance.ts'
import { census } from './census.ts'
import { cooperation } from './cooperation.ts'
import { households } from './households.ts'
import { iot } from './iot.ts'
import { lab } from './lab.ts'
import { phoneServices } from './phoneServices.ts'
import { products } from './products.ts'
import { tolvar } from './tolvar/index.ts'
import type { SimServer } from './types.ts'
import { uploads } from './uploads.ts'

/** Every simulated server; a product adds its own here. */
export const servers: SimServer[] = [
  archive,
  tolvar,
  account,
  attendance,
  uploads,
  phoneServices,
  products,
  lab,
  households,
  iot,
  census,
  cooperation,
]
