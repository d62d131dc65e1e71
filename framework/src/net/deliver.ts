import { keepScreen } from '../pagestack/keep'
import { REQUEST_DROPPED, type RequestFailure } from './ask'

/** What is remembered of a sending until its answer has come. It stands in the record's data, and so in its draft. */
export interface Attempt {
  /** Since when nobody knows whether the server has it. */
  since?: number
  /** The content that went out then, as text. */
  sent?: string
}

/** What was sent first has arrived; what was corrected since has not gone out. */
export class CorrectionMissed extends Error {
  constructor(message = '上次提交已成功，之后的修改未提交，请核对') {
    super(message)
  }
}

interface Delivery<T, C> {
  attempt: Attempt
  /**
   * What the user has entered, without what changes by itself. It tells whether he has corrected something since an
   * answer got lost.
   */
  content?: C
  send: () => Promise<T>
  /**
   * What the server holds of the sending that the attempt tells of, made since then: what stood there before is no
   * arrival. `sent` is the content that went out, whatever the screen says by now. Nothing where that is in doubt:
   * then it is sent.
   */
  find: (attempt: Attempt, sent: C) => Promise<T | undefined>
  /**
   * For a server that takes a correction of what has arrived: makes what goes out next a version of that. Without it
   * the user is told that his correction has not gone out, and nothing does.
   */
  correct?: (arrived: T) => unknown
  /** What he is told then. */
  missed?: string
  /** Comes before each content that goes out for the first time. */
  prepare?: () => Promise<unknown>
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
 * of it. Nobody who corrects something between two tries is told a success that leaves his correction out.
 */
export async function deliver<T, C = undefined>(delivery: Delivery<T, C>): Promise<T> {
  const { attempt, content, send, find, correct, prepare, missed } = delivery
  const entered = JSON.stringify(content) as string | undefined
  const arrived = () => {
    const sent = attempt.sent ?? entered
    return find(attempt, sent && JSON.parse(sent))
  }
  const forget = () => {
    delete attempt.since
    delete attempt.sent
  }
  const end = (result: T) => {
    forget()
    return result
  }

  const isSame = !!attempt.since && (attempt.sent ?? entered) === entered
  if (attempt.since) {
    const found = await arrived()
    if (found && isSame) return end(found)
    if (found) {
      if (!correct) throw new CorrectionMissed(missed)
      await correct(found)
      forget()
    }
  }
  if (!isSame) await prepare?.()
  attempt.since ??= Date.now()
  if (entered) attempt.sent = entered
  // The app may end before the answer comes: the next try has to know of this one.
  await keepScreen()
  try {
    return end(await send())
  } catch (failure) {
    if (failure === REQUEST_DROPPED) throw failure
    const found = await soon(arrived())
    if (found) return end(found)
    if ((failure as RequestFailure).response) forget()
    throw failure
  }
}
