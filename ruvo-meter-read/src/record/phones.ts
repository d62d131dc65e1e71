import { parseExtras } from './extras'
import type { Customer } from './types'

/** All numbers under which a customer can be reached, each once. */
export function phonesOf({ mobile, recordList = [] }: Partial<Customer>): string[] {
  const others = recordList.flatMap((meter) => [meter.mobile, parseExtras(meter).contactPhone])
  return [...new Set([mobile, ...others].filter((phone): phone is string => !!phone))]
}
