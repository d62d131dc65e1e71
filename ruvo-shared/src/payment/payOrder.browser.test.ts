/*
 * Runs the payment component in a browser against a faked server, and the store of unsettled
 * orders beside it. The fake looks up each order's state by its `prepayCode`, so a test ends a
 * payment by setting that state and then waits for the screen and the host's callbacks to follow.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import payOrder from './payOrder.vue'
import { unsettledOrders } from './unsettled'

const [PAID, CLOSED] = [2, 3]
/**
 * An element that is in the document but not displayed has no client rects, so it counts as not
 * shown.
 */
const isShown = () => !!document.querySelector('.pay-code')?.getClientRects().length
const button = () => document.querySelector<HTMLElement>('.pay-code button')!

async function show(close?: () => Promise<number | undefined>) {
  const states: Record<string, number | undefined> = {}
  // A code without a state answers undefined, which means that the payment is still open.
  const ask = vi.fn(async ({ prepayCode }: { prepayCode: string }) => states[prepayCode])
  const told = { onEnded: vi.fn(), onOpen: vi.fn() }
  const { component } = await mountKit(payOrder, { seconds: 60, service: { ask, every: 1, close }, ...told })
  return { states, ask, ...told, order: component() }
}

test('an order that the server leaves open may be paid: the host hears of it, and its end is told once', async () => {
  // `close` answers undefined here: the order could not be closed and may still be paid.
  const { order, states, onEnded, onOpen } = await show(async () => undefined)
  order.start({ prepayCode: 'a' })
  await until(isShown)
  button().click()
  await until(() => onOpen.mock.calls.length)
  expect(onEnded).not.toHaveBeenCalled()
  states.a = PAID
  await until(() => onEnded.mock.calls.length)
  await until(() => !isShown())
  expect(onEnded.mock.calls).toEqual([[PAID]])
})

test('the end of an older order takes no newer code away', async () => {
  const { order, states, onEnded } = await show()
  order.start({ prepayCode: 'old' })
  order.start({ prepayCode: 'new' })
  states.old = CLOSED
  // Longer than the one-second pause between questions, so an end of the old order had time to be
  // noticed.
  await settled(1500)
  expect([isShown(), onEnded.mock.calls.length]).toEqual([true, 0])
  // A code that can't be taken back is only put away; the next charge asks about it.
  button().click()
  await until(() => !isShown())
  states.new = PAID
  expect(await order.hasEnded()).toBe(true)
  // The old order's CLOSED was never told, only the end of the newer one.
  expect(onEnded.mock.calls).toEqual([[PAID]])
})

test('an order without a known end is found again by its account, until it has one', async () => {
  const orders = unsettledOrders<{ prepayCode: string }>('test')
  await orders.keep('10017', { prepayCode: 'a' })
  await orders.keep('10018', { prepayCode: 'b' })
  expect(await orders.find('10017')).toEqual({ prepayCode: 'a' })
  // Keeping without an order deletes the entry of this account and leaves the other's.
  await orders.keep('10017')
  expect([await orders.find('10017'), await orders.find('10018')]).toEqual([undefined, { prepayCode: 'b' }])
  // 25 hours pass the limit of 24, after which an entry is no longer read.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 25 * 60 * 60 * 1000)
  expect(await orders.find('10018'), 'a day later').toBeUndefined()
  vi.restoreAllMocks()
})
