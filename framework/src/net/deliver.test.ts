/*
 * Checks that `deliver` leaves one record at the server however a try ends. Small servers made of
 * closures decide whether a record is taken and whether its answer arrives; each test calls
 * `deliver` several times with the same `attempt`, which carries what is known from one try to the
 * next. Timers are fake because `deliver` limits how long it waits for its question after a failed
 * try.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { REQUEST_DROPPED, RequestFailure } from './ask'
import { deliver, type Attempt } from './deliver'

vi.mock('../pagestack/keep', () => ({ keepScreen: vi.fn(), keepSoon: vi.fn() }))

const lost = new RequestFailure('网络超时，请检查网络')
/**
 * Unlike `lost` this one carries a response, which is what makes `deliver` forget the attempt.
 */
const refused = new RequestFailure('请勿重复提交', { responseCode: '200001' } as any)

/** A server that may take a record without telling so. */
function server(steps: ('done' | 'done, answer lost' | 'lost' | 'refused' | 'dropped')[]) {
  const held: string[] = []
  const send = async () => {
    const step = steps.shift()!
    // Both kinds of 'done' store the record; only the plain one goes on to return 'made'.
    if (step.startsWith('done')) held.push('record')
    if (step === 'refused') throw refused
    if (step === 'dropped') throw REQUEST_DROPPED
    if (step !== 'done') throw lost
    return 'made'
  }
  return { held, send, find: async () => held[0] && 'found' }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['an answer that comes', ['done'], ['made']],
  ['an answer that got lost', ['done, answer lost'], ['found']],
  ['a try that never arrived', ['lost', 'done'], [lost, 'made']],
  ['a refusal', ['refused', 'done'], [refused, 'made']],
  ['a call that was dropped', ['dropped', 'done'], [REQUEST_DROPPED, 'made']],
] as const)('%s: the server has one record', async (_what, steps, results) => {
  const attempt: Attempt = {}
  const { held, send, find } = server([...steps])
  for (const result of results) {
    // Failures are caught and compared like results, by identity, so a wrapped or replaced error
    // would not pass.
    expect(await deliver({ attempt, send, find }).catch((failure) => failure)).toBe(result)
  }
  // An empty attempt shows that the sending is closed, and that the next one would count as new.
  expect([held.length, attempt]).toEqual([1, {}])
})

test('while nobody can tell, nothing is sent again; the app may end meanwhile', async () => {
  const attempt: Attempt = {}
  const { held, send, find } = server(['done, answer lost', 'done'])
  const unanswered = () => new Promise<undefined>(() => {})
  const first = deliver({ attempt, send, find: unanswered }).catch((failure) => failure)
  // Goes past the 5000 ms that `deliver` waits for `find`; this question never ends, so the
  // original failure comes out.
  await vi.advanceTimersByTimeAsync(6000)
  expect(await first).toBe(lost)

  // A round trip through JSON, as when the attempt is restored from a draft after the app has
  // ended.
  const restored: Attempt = JSON.parse(JSON.stringify(attempt))
  const none = async () => Promise.reject(lost)
  // At the start of a try a failing `find` is passed on before anything is sent. The 'done' still
  // left in `steps` would otherwise add a second record.
  expect(await deliver({ attempt: restored, send, find: none }).catch((failure) => failure)).toBe(lost)
  expect(await deliver({ attempt: restored, send, find })).toBe('found')
  expect(held).toHaveLength(1)
})

/** A server whose record takes corrections that name its version; the first answer gets lost, and so does a look. */
test.each([
  ['sent as it was', 'typed', true, 'typed'],
  ['corrected, as the next version', 'corrected', true, 'corrected'],
  ['corrected, where the server takes no second version', 'corrected', false, 'typed'],
])('after a lost answer: %s', async (_what, second, takesCorrections, wanted) => {
  let held: { text: string; version: number } | undefined
  let version = 0
  let isLost = true
  const attempt: Attempt = {}
  const submit = (text: string) =>
    deliver<unknown, string>({
      attempt,
      content: text,
      send: async () => {
        // Refuses whatever does not name the version held. After 'typed' is stored as version 1, a
        // correction passes only once `correct` has set `version` to 1.
        if ((held?.version ?? 0) !== version) throw refused
        held = { text, version: version + 1 }
        if (isLost) throw lost
        return 'made'
      },
      find: async (_attempt, sent) => {
        if (isLost) throw lost
        // Compares with the content that went out, not with what is entered now; so 'typed' is
        // found even while 'corrected' is being submitted.
        return held?.text === sent && held
      },
      correct: takesCorrections ? () => (version = held!.version) : undefined,
    }).catch((failure) => failure.message)
  expect(await submit('typed')).toBe(lost.message)
  isLost = false
  const answer = await submit(second)
  expect(held!.text).toBe(wanted)
  // Without `correct` the attempt is kept, so trying again brings the same message instead of a
  // second record.
  if (wanted !== second)
    expect([answer, await submit(second)]).toEqual(Array(2).fill(expect.stringContaining('未提交')))
  else expect(attempt).toEqual({})
})
