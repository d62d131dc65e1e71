/*
 * Checks that `deliverEntry` adds an entry once to a list whose rows carry no mark of the sending.
 * The server here is an array: `list` shows it or fails, and `send` adds a row and may lose the
 * answer. All calls in a test share `attempt`, which tells a repeated try from a new entry.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { RequestFailure } from './ask'
import type { Attempt } from './deliver'
import { deliverEntry } from './deliverEntry'

vi.mock('../pagestack/keep', () => ({ keepScreen: vi.fn(), keepSoon: vi.fn() }))

const lost = new RequestFailure('网络超时，请检查网络')
const refused = new RequestFailure('无权查看', { responseCode: '200001' } as any)

let attempt: Attempt
beforeEach(() => {
  attempt = {}
})

/** Refuelling is written down; the answers named get lost, and the lists named are not shown. */
function server(rows: Record<string, any>[], { answers = 0, lists = [] as (Error | undefined)[] }) {
  // Reads `attempt` when it is called, so a test can put a restored one in its place. `remark` is
  // part of the content but not of the facts that the list can show.
  const add = (cost: string, remark = '') =>
    deliverEntry({
      attempt,
      content: [cost, remark],
      facts: { cost, place: undefined },
      list: async () => {
        const failure = lists.shift()
        if (failure) throw failure
        return rows
      },
      send: async () => {
        // The row differs in form from what was entered: '320.50' becomes 320.5, and a missing
        // place becomes an empty text.
        rows.push({ cost: Number(cost), place: '' })
        if (answers-- > 0) throw lost
        return {}
      },
    }).catch((failure) => failure)
  return add
}

test('an entry is there once after a lost answer, also beside one that says the same', async () => {
  const rows = [{ cost: 320.5, place: null }]
  // The first look at the list works; the one after the lost answer fails too, so the first try
  // ends without knowing.
  const add = server(rows, { answers: 1, lists: [undefined, lost] })
  expect(await add('320.50')).toBe(lost)
  // The app may have ended meanwhile.
  attempt = JSON.parse(JSON.stringify(attempt))
  // The second row is the answer, not the older one with the same cost, and nothing is sent again.
  expect(await add('320.50')).toBe(rows[1])
  expect(rows).toHaveLength(2)
  // Later the same is bought again.
  await add('320.50')
  expect(rows).toHaveLength(3)
})

test.each([
  ['15', ''],
  ['51', 'with what the list does not tell'],
])(
  'who corrects an entry that has arrived is told so, and makes no second one: %s %s',
  async (cost, remark) => {
    const rows = [{ id: 'A', cost: 15 }]
    const add = server(rows, { answers: 1, lists: [undefined, lost] })
    expect(await add('51')).toBe(lost)
    // 15 also stands in the list, but from before the sending, so it must not pass for the
    // corrected entry.
    expect(await add(cost, remark)).toMatchObject({ message: expect.stringContaining('修改未提交') })
    expect(await add('51')).toBe(rows[1])
    expect(rows.map((row) => row.cost)).toEqual([15, 51])
  },
)

test('a correction goes out where the first try has not arrived', async () => {
  const rows: Record<string, any>[] = []
  const add = server(rows, { answers: 1, lists: [undefined, lost] })
  expect(await add('51')).toBe(lost)
  // Takes the row away again, as if the first try had never arrived.
  rows.pop()
  await add('15')
  expect(rows).toEqual([{ cost: 15, place: '' }])
})

test('without a network nothing is sent; who may not see the list can add to it', async () => {
  const rows: Record<string, any>[] = []
  // A list that brings no answer stops the sending; one that is refused does not, since the server
  // was reached.
  const add = server(rows, { lists: [lost, refused] })
  expect(await add('15')).toBe(lost)
  expect(rows).toHaveLength(0)
  expect(await add('15')).toEqual({})
  expect(rows).toHaveLength(1)
})
