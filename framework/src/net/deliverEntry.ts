import type { RequestFailure } from './ask'
import { deliver, type Attempt } from './deliver'

type Row = Record<string, any>

interface EntryAttempt extends Attempt {
  /** What the entry's row will say, and which rows said the same before. */
  facts?: Row
  known?: string[]
}

interface EntryDelivery {
  attempt: EntryAttempt
  /** All that the user has entered, where the row tells only a part of it. */
  content?: unknown
  send: () => Promise<Row>
  /** What the entry's row will say. */
  facts: Row
  /** The rows among which an entry with such facts will stand. */
  list: (facts: Row) => Promise<Row[]>
  /** See `deliver`: for a user who has corrected an entry that had arrived. */
  correct?: (arrived: Row) => unknown
  missed?: string
}

const textOf = (value: unknown) => String(value ?? '').trim()

/** Servers write amounts in their own way. */
export function isSame(one: unknown, other: unknown) {
  const [a, b] = [textOf(one), textOf(other)]
  return a === b || (!!a && !!b && Number(a) === Number(b))
}

/** Rows without an id are told apart by their number. */
const keyOf = ({ id }: Row, at: number) => textOf(id ?? at)

/**
 * `deliver` for a server that tells of an entry only by a list: a row that says the same, and was not there before the
 * first try, is this entry. Answers what `send` does, or that row.
 */
export async function deliverEntry(delivery: EntryDelivery) {
  const { attempt, send, facts, content = facts, list, correct, missed } = delivery
  const alike = async (wanted: Row) =>
    (await list(wanted)).filter((row) =>
      Object.entries(wanted).every(([key, fact]) => isSame(row[key], fact)),
    )
  return deliver<Row, unknown>({
    attempt,
    content,
    send,
    correct,
    missed,
    prepare: async () => {
      const rows = await alike(facts).catch((failure: RequestFailure) => {
        // Who may not see the list may still add to it.
        if (!failure.response) throw failure
      })
      Object.assign(attempt, { facts: { ...facts }, known: rows?.map(keyOf) })
    },
    find: async () => {
      const { known } = attempt
      return known && (await alike(attempt.facts ?? facts)).find((row, at) => !known.includes(keyOf(row, at)))
    },
  })
}
