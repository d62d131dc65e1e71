/*
 * Checks how materials are chosen: the limit, the exception for earlier records, and a field that
 * is being typed in. Each selection is changed in place, so an expectation builds on the calls
 * before it.
 */
import { quantityIn } from '#shared'
import { expect, test } from 'vitest'
import { choiceOf, choose, endTyping, feeItems, takeUsed, type Line } from './selection'

const pipe = choiceOf({ id: 'S1', name: 'PE管', price: 19.9, unit: '米', quantity: 3 })
/**
 * Without a quantity the limit is 0, so not even one can be chosen.
 */
const alarm = choiceOf({ id: 'S5', name: '报警器', price: 268.5, unit: '个' })

test('no more can be chosen than there is, except of what was recorded before', () => {
  const selection: Line[] = []
  expect(choose(selection, alarm, 1)).toBe(false)
  expect([1, 2, 3, 4].map((wished) => choose(selection, pipe, wished))).toEqual([true, true, true, false])
  expect(quantityIn(selection, 'S1')).toBe(3)

  const recorded: Line[] = []
  takeUsed(
    recorded,
    [pipe],
    [
      { stuffId: 'S1', name: 'PE管', price: 19.9, unit: '米', quantity: '5' },
      { stuffId: 'S9', name: '停用', price: 1, unit: '个', quantity: 1 },
    ],
  )
  // The recorded line has no limit, so 6 passes; pipe is limited to 3, but 5 is no more than the 6
  // already chosen.
  expect(choose(recorded, recorded[0], 6)).toBe(true)
  expect(choose(recorded, pipe, 5), 'one less, though still above the limit').toBe(true)
  expect(feeItems(recorded)).toBe('[{"stuffId":"S1","unit":"米","quantity":5}]')
})

test('a typed quantity falls back to the limit, and its line goes when the field is left empty', () => {
  const selection: Line[] = []
  choose(selection, pipe, 2)
  expect(choose(selection, pipe, 30, true)).toBe(false)
  expect(quantityIn(selection, 'S1')).toBe(3)
  // While typing, a line with 0 stays.
  choose(selection, pipe, 0, true)
  expect(selection).toHaveLength(1)
  endTyping(selection, pipe)
  expect(selection).toHaveLength(0)
})
