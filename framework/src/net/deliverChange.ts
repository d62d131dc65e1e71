import { ULMBase } from '../base'
import { deliver, type Attempt } from './deliver'
import { isSame } from './deliverEntry'

type Row = Record<string, any>

interface ChangeDelivery {
  attempt: Attempt
  send: () => Promise<unknown>
  /** What is sent, and what the server had in its place. */
  record: Row
  before: Row
  load: () => Promise<Row>
}

/** Lists can take other shapes at the server; only those of photos can be told, by the keys that the app makes. */
const isTold = (value: unknown) =>
  typeof value !== 'object' || (Array.isArray(value) && value.every((entry) => entry?.photoKey))

function markOf(value: unknown) {
  const list = typeof value === 'string' ? ULMBase.tryGetJson(value) : value
  if (!Array.isArray(list)) return value
  const keys = list.map((entry) => entry?.photoKey)
  return keys.sort().join()
}

const isAlike = (one: unknown, other: unknown) => isSame(markOf(one), markOf(other))

/**
 * `deliver` for a record that takes no second change, such as one that is closed by it: the change has arrived when
 * the server says all that was new in it. The attempt needn't outlive the app: a second one is refused, and then the
 * server is asked as well.
 */
export function deliverChange({ attempt, send, record, before, load }: ChangeDelivery) {
  return deliver<unknown, Row>({
    attempt,
    content: record,
    send,
    find: async (_attempt, sent) => {
      const news = Object.entries(sent).filter(
        ([key, value]) => isTold(value) && !isAlike(value, before[key]),
      )
      if (!news.length) return undefined
      const found = await load()
      return news.every(([key, value]) => isAlike(found[key], value)) || undefined
    },
  })
}
