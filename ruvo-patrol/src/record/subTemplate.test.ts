/*
 * Pins down which form of a template a record opens with, and which group titles a form finds in
 * its own JSON content. Both tests read the same two rows.
 */
import { expect, test } from 'vitest'
import { chooseRow, pickColumns, withGroupObj } from './subTemplate'

const rows = pickColumns(
  ['valve', 'cover'].map((tempNameEn, id) => ({
    id,
    tempName: tempNameEn,
    tempNameEn,
    content: JSON.stringify([{ group: 'base', groupName: '设备信息' }, { nameEn: 'turnEvent' }]),
  })),
)

// Status 1 with `cover` still gives `valve`, since a fresh record ignores its own form name; audit
// status 2 or status 3 makes that name count.
test.each([
  ['a device without record starts with the first form', undefined, undefined, 'valve'],
  ['an open record as well', { status: 1, tempNameEn: 'cover' }, undefined, 'valve'],
  ['unless another one was picked', { status: 2 }, rows[1], 'cover'],
  ['a rejected record keeps its own', { status: 1, auditStatus: 2, tempNameEn: 'cover' }, undefined, 'cover'],
  ['so does a finished one', { status: 3, tempNameEn: 'cover' }, undefined, 'cover'],
  ['whose form may be gone', { status: 3, tempNameEn: 'lid' }, undefined, undefined],
])('%s', (_, record, picked, expected) => {
  expect(chooseRow(record, rows, picked)?.value).toBe(expected)
})

test('a form knows the titles of its groups', () => {
  expect(withGroupObj(rows[0]).groupObj).toEqual({ base: '设备信息' })
})
