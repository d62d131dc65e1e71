/*
 * Checks how choose updates the chosen values and which filters shownFilters leaves visible. Three
 * filters cover exclusion by a whole filter, by one option, and between options of the same
 * filter.
 */
import { expect, test } from 'vitest'
import { choose, shownFilters, type Filter, type FilterValue } from './filterChoice'

const option = (value: string, typeMutex?: string) => ({ value, des: value, typeMutex })
const kind: Filter = {
  value: 'kind',
  des: '客户',
  type: 1,
  mutex: 'floor',
  fieldList: [option('1'), option('2', 'state')],
}
/**
 * Here typeMutex names sibling options, while in the filter above it names another filter.
 */
const state: Filter = {
  value: 'state',
  des: '状态',
  type: 2,
  fieldList: [option('a'), option('b'), option('all', 'a,b')],
}
const floor: Filter = { value: 'floor', des: '楼层', type: 1, fieldList: [option('9')] }
const filters = [kind, state, floor]

const names = (value: FilterValue) => shownFilters(filters, value).map((filter) => filter.value)

test('a choice takes away what it excludes, and gives it back when it ends', () => {
  let value: FilterValue = { state: 'a', floor: '9' }
  value = choose(value, kind, kind.fieldList[0])
  // What is excluded is emptied but keeps its key; state survives, as only option 2 excludes it.
  expect(value).toEqual({ kind: '1', state: 'a', floor: '' })
  expect(names(value)).toEqual(['kind', 'state'])
  value = choose(value, kind, kind.fieldList[1])
  expect(value).toEqual({ kind: '2', state: '', floor: '' })
  expect(names(value)).toEqual(['kind'])
  // Choosing the same option again ends the choice, so every filter is back.
  expect(names(choose(value, kind, kind.fieldList[1]))).toEqual(['kind', 'state', 'floor'])
})

test('several options stand side by side, except those that one of them replaces', () => {
  const [a, b, all] = state.fieldList
  const both = choose(choose({}, state, a), state, b)
  expect(both.state).toBe('a,b')
  expect(choose(both, state, a).state).toBe('b')
  expect(choose(both, state, all).state).toBe('all')
})
