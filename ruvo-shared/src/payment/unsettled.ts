import { ulmic, ULMBase, ULMStorage } from '#framework'

interface Entry {
  order: any
  since: number
}

/** By then no code can be paid any more, and a server that never tells an order's end holds nobody for ever. */
const DAY = 24 * 60 * 60 * 1000

const nameOf = (kind: string) => `unsettled/${kind}/${ulmic.store.state.ulmic.sysUserId}`

/** Those that are still of use. */
async function read(kind: string) {
  const saved = await new Promise<Record<string, Entry>>((resolve) =>
    ULMStorage.getSavedValue(nameOf(kind), (value: any) => resolve(value || {})),
  )
  return Object.fromEntries(Object.entries(saved).filter(([, { since }]) => Date.now() - since < DAY))
}

/**
 * Orders whose end wasn't known when their screen was left, by the account that they belong to. They stay on the
 * device until their end is known, a day at most, so that nobody is charged again, also after the end of the app.
 */
export const unsettledOrders = <Order extends object>(kind: string) => ({
  async find(account: string): Promise<Order | undefined> {
    return (await read(kind))[account]?.order
  },
  /** Without an order there is none any more. */
  async keep(account: string, order?: Order) {
    const others = ULMBase.omit(await read(kind), account)
    const entry: Entry = { order, since: Date.now() }
    ULMStorage.putSavedValue(nameOf(kind), order ? { ...others, [account]: entry } : others)
  },
})
