/*
 * Checks which reports are offered, how answers become tables and how progress is counted.
 */
import { expect, test } from 'vitest'
import { offeredReports, progressOf, tablesOf } from './reports'

test('the tenant chooses the reports, the app their order', () => {
  // '5,1' still puts report 1 before 5, '9' matches nothing, and a missing flag offers nothing.
  const offered = (extra: string) =>
    offeredReports({ woStatisticFlag: { onOff: true, extra } }).map(({ name }) => name)
  expect([offered('5,1'), offered('9'), offeredReports({})]).toEqual([['区域施工统计', '报修排行榜'], [], []])
})

test('regions have a table each, staff one with their places', () => {
  // The skipped places are reports 2 to 4, as the result keeps the app's order.
  const [regions, , , , staff] = offeredReports({ woStatisticFlag: { onOff: true, extra: '1,2,3,4,5' } })
  const row = { rankName: '管', rankCount: 2 }
  expect(tablesOf(regions, [{ rankName: '东', rankCount: 9, childList: [row] }])).toEqual([
    { title: '东', total: 9, rows: [row] },
  ])
  expect([tablesOf(staff, { rankingList: [] }), tablesOf(staff, { rankingList: [row] })]).toEqual([
    [],
    [{ rows: [row] }],
  ])
})

// 3 of 4 gives 100 * 3 / 4 = 75.00 with 1 open; a zero whole or an empty list gives 0.
test.each([
  [[{ x: 3, y: 4 }], '75.00', 1],
  [[{ x: 0, y: 0 }], '0.00', 0],
  [[], '0.00', 0],
])('%o: %s%, %d open', (chartList, percent, open) =>
  expect(progressOf({ type: '104', title: '', chartList })).toMatchObject({ percent, open }),
)
