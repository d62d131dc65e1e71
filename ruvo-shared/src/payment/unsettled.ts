import { ulmic, ULMBase, ULMStorage } from '#framework'

const nameOf = (kind: string) => `unsettled/${kind}/${ulmic.store.state.ulmic.sysUserId}`

const read = (kind: string) =>
  new Promise<Record<string, any>>((resolve) =>
    ULMStorage.getSavedValue(nameOf(kind), (saved: any) => resolve(saved || {})),
  )

/**
 * Orders whose end wasn't known when their screen was left, by the account that they belong to. They stay on the
 * device until their end is known, so that nobody is charged again, also after the end of the app.
 */
export const unsettledOrders = <Order extends object>(kind: string) => ({
  async find(account: string): Promise<Order | undefined> {
    return (await read(kind))[account]
  },
  /** Without an order there is none any more. */
  async keep(account: string, order?: Order) {
    const others = ULMBase.omit(await read(kind), account)
    ULMStorage.putSavedValue(nameOf(kind), order ? { ...others, [account]: order } : others)
  },
})
