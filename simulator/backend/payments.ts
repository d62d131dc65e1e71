import { randomUUID } from 'node:crypto'

export interface Payment {
  transactionId: string
  /** What the customer reads beside the amount. */
  subject: string
  amount: number | string
  state: 'open' | 'paid' | 'refused' | 'closed'
}

/**
 * What a customer does with a code: pays or refuses after some seconds, does nothing, or pays in the moment in
 * which the order is being closed.
 */
export interface Customer {
  does: 'pay' | 'refuse' | 'nothing' | 'payAtClose'
  seconds: number
}

interface Order extends Payment {
  settle?: () => void
}

/** The payment company, with the customer before its codes: `world.share(payDesk)`. */
export const payDesk = () => new PayDesk()

class PayDesk {
  orders: Order[] = []
  customer: Customer = { does: 'pay', seconds: 6 }
  private waiting = new Set<() => void>()

  /** A code to scan; `settle` books the money once it has come. */
  open(subject: string, amount: number | string, settle?: () => void): Payment {
    const order: Order = { transactionId: randomUUID(), subject, amount, state: 'open', settle }
    this.orders.push(order)
    this.decide(order)
    return order
  }

  find(transactionId: string): Payment | undefined {
    return this.orders.find((order) => order.transactionId === transactionId)
  }

  /** Answers whether the order is closed unpaid. A paid one stays paid. */
  close(transactionId: string) {
    const order = this.orders.find((one) => one.transactionId === transactionId)
    if (order && this.customer.does === 'payAtClose') this.end(order, 'paid')
    if (order) this.end(order, 'closed')
    return order?.state === 'closed' || order?.state === 'refused'
  }

  /** For questions that the server holds until the payment has ended, or the time is up. */
  async ended(transactionId: string, seconds: number) {
    const order = this.find(transactionId)
    const late = Date.now() + seconds * 1000
    while (order?.state === 'open' && Date.now() < late) {
      await new Promise<void>((resolve) => {
        this.waiting.add(resolve)
        setTimeout(resolve, late - Date.now())
      })
    }
    return order
  }

  /** Another customer, also for the codes that are shown now. */
  meet(customer: Partial<Customer>) {
    this.customer = { does: 'pay', seconds: 0, ...customer }
    for (const order of this.orders) this.decide(order)
  }

  /** Pays or refuses at once. */
  end(order: Order, state: Payment['state']) {
    if (order.state !== 'open') return
    order.state = state
    if (state === 'paid') order.settle?.()
    for (const go of this.waiting) go()
    this.waiting.clear()
  }

  private decide(order: Order) {
    const { customer } = this
    const { does, seconds } = customer
    if (does !== 'pay' && does !== 'refuse') return
    const act = () => {
      // Another customer may stand there by now.
      if (customer === this.customer) this.end(order, does === 'pay' ? 'paid' : 'refused')
    }
    if (seconds) setTimeout(act, seconds * 1000)
    else act()
  }
}
