/*
 * Runs one table of index queries in both directions over the same thirteen rows, then tries a
 * query without an index, neighbours and deletion. Each case names its query, page and left-out
 * ids, and the index fields are derived from the query. The rows are written once and shared
 * through `dao`, so the deleting test has to come last.
 */
import { beforeAll, expect, test } from 'vitest'
import { startApp } from '#testing'
import { ULMBase } from '../base'
import type { ULMDataDao } from './index'
import { answer, makeModel, open } from './samples'

const search = ['name', 'phone'].map((key) => ({ key, fuzzy: true }))
/**
 * Takes its bounds as one text, such as '30,60', and is checked on the rows, not by the physical
 * index.
 */
const used = { key: 'used', fuzzy: true, rangNumber: true }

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

const ask = { plan: 1, finished: '', name: '', phone: '', used: '' }
const exact = ULMBase.pick(ask, 'plan', 'finished')

test('queries find the rows that the server would give, and count them', async () => {
  // Both bounds of `used` count: '30,60' gives places 3, 4 and 6, since place 5 holds null, and
  // ',20' gives 0, 1 and 2. Finished customers named 张 are at places 3 and 9, whose 30 and 90 do
  // not fit '100'. Keys sort numbers before texts and equal ones by id, so unit 2 gives places 10
  // down to 0 before the first 'B', place 11.
  const cases: [what: string, query: object, page: number[], excluded: number[], places: number[]][] = [
    ['an empty value stands for numbers too', exact, [], [], [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]],
    ['the first page', exact, [0, 4], [], [0, 1, 2, 3]],
    ['the last page', exact, [8, 16], [], [8, 9, 10, 11]],
    ['a number by its value', { ...exact, finished: 1 }, [], [], [0, 3, 6, 9]],
    ['a text is no number', { ...exact, finished: '1' }, [], [], []],
    ['drafts left out of their page', exact, [0, 4], [100, 98], [1, 3]],
    ['an index without numbering is cut by position', { plan: 1, unit: 2 }, [1, 3], [], [8, 6]],
    ['texts and numbers side by side', { plan: 1, unit: '' }, [0, 7], [], [10, 8, 6, 4, 2, 0, 11]],
    ['part of a name', { ...ask, name: '张' }, [2, 4], [], [5, 7]],
    ['without drafts', { ...ask, name: '张' }, [0, 2], [99], [3, 5]],
    ['a range', { ...ask, used: '30,60' }, [], [], [3, 4, 6]],
    ['an open range', { ...ask, used: ',20' }, [], [], [0, 1, 2]],
    ['nothing in common', { ...ask, name: '张', finished: 1, used: '100' }, [], [], []],
    ['everybody of a plan', { plan: 2 }, [], [], [12]],
  ]
  for (const direction of ['next', 'prev'] as const) {
    // The store name stays the same, so both models read the rows written through `Customer`.
    const Model = makeModel('Customer', { ...layout, direction })
    for (const [what, query, page, excluded, places] of cases) {
      // The indexes of plan alone and of plan with unit have no `place`; the others need it named.
      // The order of the names is free, as they are sorted before they are compared.
      const keys = 'unit' in query || Object.keys(query).length === 1 ? [] : ['place']
      const fields = [...keys, ...Object.keys(query)]
      const found = await answer((cb) =>
        dao.getFromIndex(fields, new Model(query), cb, page, 'place', excluded),
      )
      // A page cut by position holds other rows when the walk starts at the other end: [0, 7] over
      // the units would begin with 'B'. Only the remaining cases can be expected in plain reverse.
      const isCut = page.length > 0 && (!keys.length || 'name' in query)
      if (direction === 'next') expect(found.result, what).toEqual(places)
      else if (!isCut) expect(found.result, `${what}, backwards`).toEqual([...places].reverse())
      // Measured against the rows just found, so it also covers the backward pages that have no
      // expected places.
      const count = await answer((cb) => dao.getCountFromIndex(fields, new Model(query), cb, page, excluded))
      expect(count.result, what).toBe(found.result.length)
    }
  }
})

test('a query without its index fails and makes nothing', async () => {
  // No declared index has exactly these two fields. The lookup throws before a transaction is
  // begun, and the queue answers that as a failure with an empty list.
  const found = await answer((cb) => dao.getFromIndex(['plan', 'place'], new Customer({ plan: 1 }), cb))
  expect(found).toEqual({ success: false, result: [], msg: '无法获得相应索引配置' })
})

test('the neighbours of a row', async () => {
  const cases: [place: number, prev?: number, next?: number][] = [
    [0, undefined, 1],
    [5, 4, 6],
    [11, 10, undefined],
    [12, undefined, undefined],
  ]
  for (const [place, prev, next] of cases) {
    // A plain customer will do as the current row: its key is read by the key path of the query's
    // model.
    const { result } = await answer((cb) =>
      dao.getNextAndPrevFromIndex(['plan', 'finished', 'place'], new Customer(exact), cb, customers[place]),
    )
    expect([result.prev?.place, result.next?.place]).toEqual([prev, next])
  }
})

test('what a query finds can be deleted', async () => {
  const remove = (keys: string[], query: object) =>
    answer((cb) => dao.deleteFromIndex(keys, new Customer(query), cb))
  const names = ['plan', 'finished', 'place', 'name', 'phone', 'used']
  expect((await remove(names, { ...ask, name: '李四' })).result).toHaveLength(6)
  expect((await remove(['plan'], { plan: 1 })).result).toHaveLength(6)
  expect((await answer((cb) => dao.getCountFromAll(Customer, cb))).result).toBe(1)
})
