/*
 * Checks both encoders against `qs` with nested, null, absent and non-ASCII values.
 */
import qs from 'qs'
import { expect, test } from 'vitest'
import { formText, queryText } from './form'

test('parameters travel as servers read them', () => {
  const params = {
    name: '张三 & 李四=😀',
    flag: false,
    none: null,
    absent: undefined,
    list: [{ id: 1, tags: ['a', 'b'] }],
    record: { 'a b': '1+1' },
  }
  expect(formText(params)).toBe(qs.stringify(params))
  expect(queryText(params)).toBe(qs.stringify(params, { skipNulls: true }))
  // Empty containers give no pairs, so their names vanish from the text.
  expect(formText({ list: [], record: {} })).toBe('')
})
