import type { RequestFailure } from './ask'
import { deliver, type Attempt } from './deliver'

type Row = Record<string, any>

interface EntryAttempt extends Attempt {
  /** What was sent, and which rows said the same before. */
  sent?: string
  known?: string[]
}

interface EntryDelivery {
  attempt: EntryAttempt
  /** All that the user has entered, where the row tells only a part of it: what he corrects then goes out. */
  content?: unknown
  send: () => Promise<Row>
  /** What the entry's row will say. */
  facts: Row
  /** The rows among which the entry will stand. */
  list: () => Promise<Row[]>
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
export async function deliverEntry({ attempt, send, facts, content = facts, list }: EntryDelivery) {
  const alike = async () =>
    (await list()).filter((row) => Object.entries(facts).every(([key, fact]) => isSame(row[key], fact)))
  const sent = JSON.stringify(content)
  if (!attempt.since || attempt.sent !== sent) {
    // Corrected since, it is another entry than the one whose answer got lost.
    delete attempt.since
    const rows = await alike().catch((failure: RequestFailure) => {
      // Who may not see the list may still add to it.
      if (!failure.response) throw failure
    })
    Object.assign(attempt, { sent, known: rows?.map(keyOf) })
  }
  const { known } = attempt
  const find = async () => known && (await alike()).find((row, at) => !known.includes(keyOf(row, at)))
  return deliver({ attempt, send, find })
}
