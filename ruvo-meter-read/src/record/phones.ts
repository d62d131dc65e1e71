import { parseExtras } from './extras'
import type { Reading } from './reading'
import type { Customer } from './types'

/** Where a customer's numbers stand with his first meter. */
export const PHONES = ['mobile', 'contactPhone']

/**
 * Numbers that nobody has sent by themselves go out with the readings; water and supplements have ways of their own.
 */
export const typedPhones = ({ item, origin, isSupplement }: Reading) =>
  isSupplement || item.needUpdateUserMeter
    ? []
    : PHONES.filter((name) => {
        const typed = item.recordList[0][name] ?? ''
        // Only 用户信息 can take a number away.
        return (!!typed || !!item.isUpdateInfo) && typed !== (origin.recordList[0][name] ?? '')
      })

/** Stands where the server's number was, and is none. */
const UNKNOWN = '?'

/** After a lost answer nobody knows which of them the server has: also one that is set back then has to go. */
export function doubtPhones({ origin }: Reading, names: string[]) {
  for (const name of names) origin.recordList[0][name] = UNKNOWN
}

/** What a draft tells of such numbers. One of an earlier version only tells that there are any. */
export const unsentPhones = ({ typedPhones, isPhoneTyped, recordList }: Customer) =>
  typedPhones ?? (isPhoneTyped ? PHONES.filter((name) => recordList[0][name]) : [])

/** All numbers under which a customer can be reached, each once. */
export function phonesOf({ mobile, recordList = [] }: Partial<Customer>): string[] {
  const others = recordList.flatMap((meter) => [meter.mobile, parseExtras(meter).contactPhone])
  return [...new Set([mobile, ...others].filter((phone): phone is string => !!phone))]
}
