import { keepScreen } from '../pagestack/keep'
import { REQUEST_DROPPED, type RequestFailure } from './ask'

/** What is remembered of a sending until its answer has come. It stands in the record's data, and so in its draft. */
export interface Attempt {
  /** Since when nobody knows whether the server has it. */
  since?: number
}

interface Delivery<T> {
  attempt: Attempt
  send: () => Promise<T>
  /**
   * What the server holds of this very sending: the same content, made since the attempt. Nothing where that is in
   * doubt: then it is sent.
   */
  find: (attempt: Attempt) => Promise<T | undefined>
}

/** How long a user waits for a second question after the first has brought no answer. */
const PATIENCE = 5000

const soon = <T>(question: Promise<T>) =>
  Promise.race([question, new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))]).catch(
    () => undefined,
  )

/**
 * Sends something once. After a try that got no answer, and at the start of the next one, the server is asked whether
 * it has arrived all the same; so it is after a refusal, whose reason may be just that. Answers what the server made
 * of it.
 */
export async function deliver<T>({ attempt, send, find }: Delivery<T>): Promise<T> {
  const end = (result: T) => {
    delete attempt.since
    return result
  }
  if (attempt.since) {
    const found = await find(attempt)
    if (found) return end(found)
  }
  attempt.since ??= Date.now()
  // The app may end before the answer comes: the next try has to know of this one.
  await keepScreen()
  try {
    return end(await send())
  } catch (failure) {
    if (failure === REQUEST_DROPPED) throw failure
    const found = await soon(find(attempt))
    if (found) return end(found)
    if ((failure as RequestFailure).response) delete attempt.since
    throw failure
  }
}
