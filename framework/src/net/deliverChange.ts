import { deliver } from './deliver'
import { isSame } from './deliverEntry'

type Row = Record<string, any>

interface ChangeDelivery {
  send: () => Promise<unknown>
  /** What is sent, and what the server had in its place. */
  record: Row
  before: Row
  load: () => Promise<Row>
}

/**
 * `deliver` for a record that takes no second change, such as one that is closed by it: the change has arrived when
 * the server says all that is new in it. Lists and photos can take other shapes there, and don't count. No attempt
 * needs to outlive the app: a second one is refused, and then the server is asked as well.
 */
export function deliverChange({ send, record, before, load }: ChangeDelivery) {
  const news = Object.entries(record).filter(
    ([key, value]) => typeof value !== 'object' && !isSame(value, before[key]),
  )
  const find = async () => {
    if (!news.length) return undefined
    const found = await load()
    return news.every(([key, value]) => isSame(found[key], value)) || undefined
  }
  return deliver({ attempt: {}, send, find })
}
