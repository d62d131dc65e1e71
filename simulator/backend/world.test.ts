/*
 * Checks the simulated backend from outside: cutting lists into pages, planned failures, payments,
 * and how worlds are kept apart and dropped. Most tests work on a `SimWorld` or a pay desk of
 * their own, so none depends on another. The last one goes through `serve` with a made-up request
 * and response, because worlds are told apart there by the visitor's cookie.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { takeBehaviour } from './behaviour'
import { page, pageInResult } from './pages'
import { payDesk } from './payments'
import { serve } from './server'
import { callsOf } from './servers'
import { SimWorld } from './world'

/**
 * Each row equals its index, so a wrong cut shows at once in the values.
 */
const rows = Array.from({ length: 25 }, (_, at) => at)

test('a page is cut whichever way it is asked for', () => {
  // Numbers come as text or as numbers. Page 3 of size 10 starts at row 20 and holds the 5 that
  // are left, and page 0 counts as the first. In the last case page and start both mean row 10;
  // added up they would give 20.
  const cases: [Record<string, unknown>, first: number, length: number][] = [
    [{}, 0, 25],
    [{ startNum: '20', pageSize: '10' }, 20, 5],
    [{ startNum: 7, pageSize: 3 }, 7, 3],
    [{ pageNum: 2, pageSize: 10 }, 10, 10],
    [{ pageNo: '0', pageSize: '10' }, 0, 10],
    [{ current: 3, size: 10 }, 20, 5],
    [{ pageIndex: 2, startNum: '10', pageSize: 10 }, 10, 10],
  ]
  for (const [params, first, length] of cases) {
    const wanted = rows.slice(first, first + length)
    const { result, args } = page(rows, params).envelope
    expect(result, JSON.stringify(params)).toEqual(wanted)
    expect(args).toMatchObject({ totalCount: 25, startNum: first })
    expect(pageInResult(rows, params)).toMatchObject({ list: wanted, total: '25' })
  }
})

test('the third upload fails once, others are left alone', () => {
  const world = new SimWorld()
  world.behaviours.push({ path: 'upload', outcome: 'fail', skip: 2, times: 1 })
  // Only calls of the same path count: the uploads at 0 and 2 are skipped, the one at 3 fails, and
  // `times: 1` is used up before the one at 4.
  const asked = ['upload', 'list', 'upload', 'upload', 'upload']
  expect(asked.map((path) => takeBehaviour(world, path).outcome)).toEqual([, , , 'fail', undefined])
})

test('a customer who pays while the order is being closed has paid', async () => {
  const desk = payDesk()
  desk.meet({ does: 'nothing' })
  let income = 0
  // Each payment adds its amount when it is paid, so an income of 20 at the end also proves that
  // the closed 36.5 never came in.
  const [first, second] = [36.5, 20].map((amount) => desk.open('燃气费', amount, () => (income += amount)))
  expect(desk.close(first.transactionId)).toBe(true)
  desk.meet({ does: 'payAtClose' })
  // Asked before the close but awaited after it, so that the payment arrives while somebody is
  // waiting.
  const ended = desk.ended(second.transactionId, 5)
  expect(desk.close(second.transactionId)).toBe(false)
  expect((await ended)?.state).toBe('paid')
  expect(income).toBe(20)
})

test('servers of one world share what they work on; two for one path are refused', () => {
  const orders = () => [] as string[]
  const [world, other] = [new SimWorld(), new SimWorld()]
  // The function itself is the key, so both calls have to pass the same `orders`; an equal arrow
  // written anew would get a list of its own.
  world.share(orders).push('W1')
  expect([world.share(orders), other.share(orders)]).toEqual([['W1'], []])

  const server = () => ({ '/order/list': () => [] })
  expect(() => callsOf(world, { 'a.ts': { server }, 'b.ts': { server } })).toThrow('/order/list')
})

test('a world that nobody has visited for an hour makes room for the next new one', async () => {
  // Only the date is faked; timers stay real, so that nothing `serve` waits for gets stuck.
  vi.useFakeTimers({ toFake: ['Date'] })
  /** Answers how many calls the visitor's world has received. */
  const visit = async (name: string) => {
    const ask = async (url: string) => {
      const response = { setHeader() {}, end: vi.fn() }
      const request = Object.assign(Readable.from([]), { url, headers: { cookie: `simulator=${name}` } })
      await serve(request as Readable as IncomingMessage, response as unknown as ServerResponse, () => {})
      return JSON.parse(response.end.mock.lastCall![0])
    }
    await ask('/tolvar/common/tenantFlag')
    // Asking for the list isn't counted itself, which is why a first visit gives 1.
    return (await ask('/__simulator/calls')).length
  }
  const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
  expect([await visit('early'), await visit('steady')]).toEqual([1, 1])
  later(50)
  expect(await visit('steady')).toBe(2)
  later(50)
  expect(await visit('new')).toBe(1)
  // After 100 minutes "early" starts again at 1, while "steady" was last here 50 minutes ago and
  // goes on to 3.
  expect([await visit('early'), await visit('steady')]).toEqual([1, 3])
  vi.useRealTimers()
})
