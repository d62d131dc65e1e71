/*
 * Checks the parts of a payment that need no screen: the wait for a customer, the amount field and
 * the choice of pay types. The wait runs on fake timers, so minutes pass at once and the questions
 * can be counted exactly. Its tests cover the time running out, slow and failing questions,
 * pausing, going on and leaving.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { acceptAmount } from './acceptAmount'
import { billTypes, payMethods } from './payTypes'
import { startPayWait, type PayWaitOptions } from './payWait'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const wait = (options: Partial<PayWaitOptions<string>>) => {
  const told = { ask: vi.fn(async () => undefined), tick: vi.fn(), ended: vi.fn(), late: vi.fn() }
  // Options come last and replace the default mocks inside the wait, but the returned mocks stay
  // the defaults. A test with its own `ask` has to count on that one.
  return { ...told, wait: startPayWait<string>({ seconds: 70, ...told, ...options }) }
}

test('nobody pays: a question every fifth second, then the time is up', async () => {
  const { ask, tick, late, ended } = wait({})
  await vi.advanceTimersByTimeAsync(4999)
  expect(ask).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(65_001)
  // After 70 seconds, 70 / 5 = 14 questions were asked and 0 seconds are left; `late` comes only
  // with the next tick, the 71st.
  expect([ask.mock.calls.length, tick.mock.lastCall, late.mock.calls.length]).toEqual([14, [0], 0])
  await vi.advanceTimersByTimeAsync(60_000)
  expect([ask.mock.calls.length, late.mock.calls.length, ended.mock.calls.length]).toEqual([14, 1, 0])
})

test('a question may be slow or fail; the payment is told once, and the counting ends', async () => {
  const answers: ((value?: string) => void)[] = []
  const ask = vi.fn(() => new Promise<string | undefined>((resolve) => answers.push(resolve)))
  // The question at second 5 fails and is swallowed; the one at second 10 stays open.
  const {
    wait: waiting,
    ended,
    late,
  } = wait({ ask: vi.fn(ask).mockRejectedValueOnce(new Error('no network')) })
  await vi.advanceTimersByTimeAsync(30_000)
  // The ticks at 15, 20, 25 and 30 seconds join the open question instead of asking again.
  expect(answers).toHaveLength(1)
  // This joins the open question too, so the one answer below serves both.
  const before = waiting.hasEnded()
  answers[0]('paid')
  expect(await before).toBe(true)
  expect(await waiting.hasEnded()).toBe(true)
  waiting.goOn()
  await vi.advanceTimersByTimeAsync(100_000)
  expect([ended.mock.calls, late.mock.calls.length, answers.length]).toEqual([[['paid']], 0, 1])
})

test('a customer who pays after the time is found out before he is charged again', async () => {
  const ask = vi.fn(async (): Promise<string | undefined> => undefined)
  const { wait: waiting, ended, late } = wait({ ask, seconds: 3, every: 1, atOnce: true })
  await vi.advanceTimersByTimeAsync(4000)
  // Questions at 0, 1, 2 and 3 seconds make four; the fourth tick calls `late` and returns before
  // it would ask.
  expect([ask.mock.calls.length, late.mock.calls.length]).toEqual([4, 1])
  expect(await waiting.hasEnded()).toBe(false)
  ask.mockRejectedValueOnce(new Error('no network'))
  // Unlike the questions of the timer, one that the caller asks passes its failure on, so that no
  // new charge starts on an unknown state.
  await expect(waiting.hasEnded()).rejects.toThrow('no network')
  ask.mockResolvedValueOnce('paid')
  expect(await waiting.hasEnded()).toBe(true)
  expect(ended).toHaveBeenCalledExactlyOnceWith('paid')
})

test('the time of a code that could not be taken back early goes on', async () => {
  const { wait: waiting, tick, late } = wait({ seconds: 10 })
  await vi.advanceTimersByTimeAsync(4000)
  waiting.pause()
  await vi.advanceTimersByTimeAsync(5000)
  waiting.goOn()
  await vi.advanceTimersByTimeAsync(6000)
  // 4 seconds before the pause and 6 after it use up the 10; the 5 paused ones don't count.
  expect([tick.mock.lastCall, late.mock.calls.length]).toEqual([[0], 0])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(late).toHaveBeenCalledOnce()
})

test('a code that could not be taken back is asked for until its screen is left', async () => {
  const { wait: waiting, ask, late, ended } = wait({ seconds: 2 })
  await vi.advanceTimersByTimeAsync(3000)
  waiting.goOn()
  await vi.advanceTimersByTimeAsync(20_000)
  // `late` came at the third tick. Going on asks once at once, then at ticks 5, 10, 15 and 20 of
  // the running total, which makes 5, and `late` isn't told again.
  expect([ask.mock.calls.length, late.mock.calls.length]).toEqual([5, 1])
  waiting.stop()
  // After `stop`, going on starts no timer and asks nothing.
  waiting.goOn()
  await vi.advanceTimersByTimeAsync(20_000)
  expect([ask.mock.calls.length, ended.mock.calls.length]).toEqual([5, 0])
})

// The second column is the typed text where it is accepted, otherwise the 7 that stood there
// before. "1234567" fails only for its seven digits, one more than the default allows.
test.each([
  ['12.', '12.'],
  ['0.05', '0.05'],
  ['１２。５', '12.5'],
  ['', ''],
  [1000, '1000'],
  ['01', '7'],
  ['0.123', '7'],
  ['1234567', '7'],
  ['-1', '7'],
  ['1e3', '7'],
])('%o typed over 7 gives "%s"', (typed, held) => expect(acceptAmount(typed, '7')).toBe(held))

test('an amount before that was none leaves the field empty; larger sums where a screen takes them', () => {
  // "1.234" has three decimals, so the former text can't be kept either.
  expect([acceptAmount('x', '1.234'), acceptAmount('1234567', '', 9)]).toEqual(['', '1234567'])
})

test('only known pay types are offered, in the order of the server', () => {
  expect(payMethods(['0203', '9999', '0000'], billTypes).map(({ name }) => name)).toEqual([
    '支付宝扫码支付',
    '现金支付',
  ])
  expect(payMethods(null, billTypes)).toEqual([])
})
