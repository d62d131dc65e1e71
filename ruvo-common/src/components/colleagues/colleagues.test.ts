/*
 * Checks how a colleague's name is centred and when a marker is made.
 */
import { expect, test } from 'vitest'
import { colleagueMarker, titleWidth } from './colleagues'

// For `Emily林`, five narrow characters of six give 3 * 5 + 18 - 7 * 6 = -9; one character or eight
// give 0.
test.each([
  ['闻', 0],
  ['高野', 4],
  ['何守田', -3],
  ['欧阳云舟', -10],
  ['Amy白', -1],
  ['Emily林', -9],
  ['阿卜杜拉江买买提', 0],
])('the name %s starts at %i', (name, left) => {
  expect(titleWidth(name)).toBe(left)
})

test('a colleague without a position is not on the map', () => {
  const colleague = { id: '1', name: '高野', phone: '', distance: 1, lastCoord: '104.1,30.6' }
  expect(colleagueMarker(colleague)?.position).toEqual([104.1, 30.6])
  for (const lastCoord of ['', ',', '104.1', null as any]) {
    expect(colleagueMarker({ ...colleague, lastCoord })).toBeUndefined()
  }
})
