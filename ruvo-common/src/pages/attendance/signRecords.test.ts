/*
 * Checks which starts of work are marked as half, and that records come out sorted by type with
 * short times and a list of photos.
 */
import { expect, test } from 'vitest'
import { toSignInfoList } from './signRecords'

const record = { signTime: '2024-01-05 08:30:00', photoList: '' as const, remark: '', address: '' }

test.each([
  { types: [1], half: [''] },
  { types: [2, 1], half: ['', ''] },
  { types: [1, 3], half: ['half', ''] },
  { types: [3, 2, 1], half: ['', '', ''] },
])('a start without its end is marked: $types', ({ types, half }) => {
  // Types such as [3, 2, 1] go in unsorted, because an object lists its digit keys in rising order
  // anyway.
  const list = toSignInfoList(Object.fromEntries(types.map((type) => [type, record])))
  expect(list.map(({ signClass }) => signClass)).toEqual(half)
  expect(list.map(({ signType }) => Number(signType))).toEqual([...types].sort())
  expect(list[0]).toMatchObject({ signTime: '08:30', photoList: [] })
})
