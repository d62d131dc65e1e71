/*
 * Checks index queries on one small store: which rows they find and count, what stands beside a
 * row, and what a deletion leaves. The rows are written once, before the tests, and the tests
 * reach them through the shared `dao`, with `answer` making its callbacks awaitable. Rows are told
 * apart by `place`, which is also their numbering field. The order of the tests matters, since the
 * last one deletes all rows but one.
 */
import { beforeAll, expect, test } from 'vitest'
import { startApp } from '#testing'
import type { ULMDataDao } from './index'
import { answer, makeModel, open } from './samples'

const search = ['name', 'phone'].map((key) => ({ key, fuzzy: true }))
const used = { key: 'used', fuzzy: true, rangNumber: true }

/**
 * Fuzzy fields stay out of the physical index, so the second and the fourth entry come down to the
 * same three fields. The names given with a query still tell which of the two is meant.
 */
const layout = {
  order: ['place'],
  indexs: [
    { index: ['plan'] },
    { index: ['plan', 'finished', 'place'] },
    { index: ['plan', 'unit'] },
    { index: ['plan', 'finished', 'place', ...search, used] },
  ],
}
const Customer = makeModel('Customer', layout)

/** Twelve customers of plan 1 in the server's order, every third finished, and one of plan 2. */
const customers = Array.from({ length: 13 }, (_, place) => ({
  id: 100 - place,
  plan: place === 12 ? 2 : 1,
  unit: place % 2 ? 'B' : 2,
  finished: place % 3 === 0 ? 1 : 0,
  place,
  name: place % 2 ? `张三${place}` : `李四${place}`,
  phone: `1380000${place}`,
  used: place === 5 ? null : place * 10,
}))

let dao: ULMDataDao

beforeAll(async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  dao = await open('query')
  await answer((cb) => dao.updateAll(Customer, customers, cb))
})

const plan = ['plan']
const unit = ['plan', 'unit']
const place = ['plan', 'finished', 'place']
const searched = [...place, 'name', 'phone', 'used']

/**
 * With `finished` empty the index runs plan, place, finished, and the rows come by place. With a
 * value, `finished` and `plan` both go ahead of `place`.
 */
const exact = { plan: 1, finished: '' }
const any = { ...exact, name: '', phone: '', used: '' }

test('queries find the rows that the server would give, and count them', async () => {
  type Case = [what: string, keys: string[], query: object, places: number[], page?: number[], out?: number[]]
  // Ids run down from 100, so leaving out 100 and 98 takes places 0 and 2 from the page of 0 to 3,
  // and nothing fills the gap. In a name search the page counts matches instead: 张 fits places 1,
  // 3, 5, 7, 9 and 11, so [2, 4] gives 5 and 7. There 99 is left out before the cut, and [0, 2]
  // still gives two rows.
  const cases: Case[] = [
    ['an empty value stands for numbers too', place, exact, [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]],
    ['the first page', place, exact, [0, 1, 2, 3], [0, 4]],
    ['the last page', place, exact, [8, 9, 10, 11], [8, 16]],
    ['a number by its value', place, { ...exact, finished: 1 }, [0, 3, 6, 9]],
    ['a text is no number', place, { ...exact, finished: '1' }, []],
    ['drafts left out of their page', place, exact, [1, 3], [0, 4], [100, 98]],
    ['an index without numbering is cut by position', unit, { plan: 1, unit: 2 }, [8, 6], [1, 3]],
    ['numbers and texts side by side', unit, { plan: 1, unit: '' }, [10, 8, 6, 4, 2, 0, 11], [0, 7]],
    ['part of a name', searched, { ...any, name: '张' }, [5, 7], [2, 4]],
    ['part of a name, without drafts', searched, { ...any, name: '张' }, [3, 5], [0, 2], [99]],
    ['a range', searched, { ...any, used: '30,60' }, [3, 4, 6]],
    ['an open range', searched, { ...any, used: ',20' }, [0, 1, 2]],
    ['nothing in common', searched, { ...any, name: '张', finished: 1, used: '100' }, []],
    ['everybody of a plan', plan, { plan: 2 }, [12]],
  ]
  for (const [what, keys, query, places, page, out] of cases) {
    const record = new Customer(query)
    const rows = await answer((cb) => dao.getFromIndex(keys, record, cb, page, 'place', out))
    const count = await answer((cb) => dao.getCountFromIndex(keys, record, cb, page, out))
    expect([rows.result, count.result], what).toEqual([places, places.length])
  }
})

test('a model may want its rows backwards', async () => {
  const Backwards = makeModel('Customer', { ...layout, direction: 'prev' })
  const find = (keys: string[], query: object, page: number[]) =>
    answer((cb) => dao.getFromIndex(keys, new Backwards(query), cb, page, 'place'))
  // The page is chosen by the numbering field, so these are the first four places, only turned
  // round.
  expect((await find(place, exact, [0, 4])).result).toEqual([3, 2, 1, 0])
  // With searched fields the page is cut by position along the walk, which starts at the far end,
  // place 11.
  expect((await find(searched, any, [0, 4])).result).toEqual([11, 10, 9, 8])
})

test('a query without its index fails and makes nothing', async () => {
  const found = await answer((cb) => dao.getFromIndex(['plan', 'place'], new Customer({ plan: 1 }), cb))
  expect(found).toEqual({ success: false, result: [], msg: '无法获得相应索引配置' })
})

test('the neighbours of a row', async () => {
  // Place 12 belongs to plan 2: it does not follow 11, and has no neighbours in a query for plan
  // 1.
  const cases: [at: number, prev?: number, next?: number][] = [
    [0, undefined, 1],
    [5, 4, 6],
    [11, 10, undefined],
    [12, undefined, undefined],
  ]
  for (const [at, prev, next] of cases) {
    const { result } = await answer((cb) =>
      dao.getNextAndPrevFromIndex(place, new Customer(exact), cb, customers[at]),
    )
    expect([result.prev?.place, result.next?.place]).toEqual([prev, next])
  }
})

test('what a query finds can be deleted', async () => {
  const remove = (keys: string[], query: object) =>
    answer((cb) => dao.deleteFromIndex(keys, new Customer(query), cb))
  // The six even places of plan 1 go first, then its six odd ones. Place 12 is a 李四 too, but of
  // plan 2, and stays.
  expect((await remove(searched, { ...any, name: '李四' })).result).toHaveLength(6)
  expect((await remove(plan, { plan: 1 })).result).toHaveLength(6)
  expect((await answer((cb) => dao.getCountFromAll(Customer, cb))).result).toBe(1)
})
