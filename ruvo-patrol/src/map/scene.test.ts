/*
 * Checks which marks and lines sceneOf leaves under a filter, and the small helpers for filters,
 * progress and places around it. The builders below make the least data that the scene accepts,
 * and keys turns a scene into one string, so an expectation covers the order of the marks as well
 * as their presence.
 */
import { expect, test } from 'vitest'
import { upToDate, type MapFilter } from '../record/mapFilter'
import type { TaskWorld } from '../record/mapObjects'
import { middleOf, type NetworkDevice, type Pipeline, type Place } from '../record/network'
import { progressText, taskKind } from '../record/taskKind'
import type { PatrolPoint, PatrolRecord } from '../record/types'
import { sceneOf } from './scene'
import { segmentsOf } from './track'

/**
 * The default place matters: sceneOf skips a device whose lon is missing or 0.
 */
const device = (id: string, more: Partial<NetworkDevice> = {}): NetworkDevice => ({
  id,
  deviceType: 1,
  lon: 120,
  lat: 30,
  ...more,
})
const record = (deviceId: string, status: number) =>
  ({ id: `J${deviceId}`, deviceId, status }) as PatrolRecord
const world = (more: Partial<TaskWorld>): TaskWorld => ({
  kind: taskKind({ templateName: '巡查', foundWithDev: 0 }, { templateType: 2 }),
  points: [],
  records: [],
  things: [],
  issues: [],
  ...more,
})
/**
 * Marks come first, as kind and id, then lines by their bare id: "7:A L1" is the area device A and
 * the pipeline L1.
 */
const keys = (given: TaskWorld, filter: MapFilter, area: (NetworkDevice | Pipeline)[] = []) => {
  const { marks, lines } = sceneOf(given, area, filter)
  return [...marks, ...lines].map(({ key }) => key).join(' ')
}

test.each<[MapFilter, string]>([
  [{ state: 2 }, '6:A 6:C 1:D'],
  [{ state: 1 }, '6:B'],
  [{ state: '' }, '6:A 6:B 6:C 1:D'],
  [{ state: '', types: [3] }, '6:C'],
])('a filter %j leaves %s', (filter, shown) => {
  // D has no record, so it appears with kind 1 instead of 6, and state 2 keeps it along with A and
  // C. Only B, with status 3, counts for state 1.
  const things = [device('A'), device('B'), device('C', { deviceType: 3 }), device('D')]
  const records = [record('A', 1), record('B', 3), record('C', 2)]
  expect(keys(world({ things, records }), filter)).toBe(shown)
})

test('a pipeline goes with its fittings; bends, faulty ones and unknown kinds have no mark', () => {
  // Type 19 is one above the highest device code with a drawing, while node kind 15 is the highest
  // known one and must still be shown.
  const nodeDevs = [
    device('A'),
    device('bend', { deviceType: 4, nodeType: -1 }),
    device('faulty', { isFault: 1 }),
    device('unknown', { deviceType: 19 }),
    device('cross', { deviceType: 4, nodeType: 15 }),
  ]
  // L2 has no district, so "other" brings it and "1" hides it. A hidden pipeline takes its
  // fittings along, which is why E goes with L2.
  const pipes: Pipeline[] = [
    { id: 'L1', deviceType: 0, nodeDevs, district: '1' },
    { id: 'L2', deviceType: 0, nodeDevs: [device('E')] },
  ]
  const round = world({
    kind: taskKind({ templateName: '管线日常巡检', foundWithDev: 1 }, { templateType: 1 }),
  })
  expect(keys(round, { state: 2, districts: ['1'] }, pipes)).toBe('7:A 7:cross L1')
  expect(keys(round, { state: 2, districts: ['other'] }, pipes)).toBe('7:E L2')
  // Other tasks offer no districts to bring back what they hide.
  expect(keys(world({}), { state: 2, districts: ['other'] }, pipes)).toBe('7:A 7:cross 7:E L1 L2')
})

test('points are filtered by their own state, and those without a place are only counted', () => {
  // D3 gets lon 0, which stands for a point without a place and leaves no mark under either state.
  const point = (id: string, status: number, lon = 120) =>
    ({ id, status, lon, lat: 30 }) as unknown as PatrolPoint
  const kind = taskKind({ templateName: '管线日常巡检', foundWithDev: 1 }, { templateType: 1 })
  const round = world({ kind, points: [point('D1', 2), point('D2', 1), point('D3', 2, 0)] })
  expect([keys(round, { state: 2 }), keys(round, { state: 1 })]).toEqual(['2:D1', '2:D2'])
})

test('a remembered filter loses what is no longer offered, but not because the offers got lost', () => {
  const saved: MapFilter = { state: 2, types: [1, 7], districts: ['1', 'gone'] }
  // The offered district is the number 1 and the saved one the text "1"; they must still match.
  const offered = { types: [{ value: 1 }, { value: 3 }], districts: [{ value: 1 }] }
  expect(upToDate(saved, offered)).toEqual({ state: 2, types: [1], districts: ['1'] })
  // Empty offers mean that nothing is known, so the filter stays whole. If offers exist but none
  // of the saved types is among them, the types become undefined and not an empty list.
  expect(upToDate(saved, { types: [], districts: [] })).toEqual(saved)
  expect(upToDate({ ...saved, types: [7] }, offered).types).toBeUndefined()
})

test('progress, the middle of a line and the way gone are worked out from what there is', () => {
  // The arguments are two parts and not a part and a total: 1 and 2 give 1 / 3. Nothing at all
  // counts as complete.
  expect([progressText(0, 0), progressText(1, 2), progressText(0, 4)]).toEqual(['100%', '33.33%', '0.00%'])
  const [a, b, c, d]: Place[] = [
    [0, 0],
    [2, 4],
    [4, 8],
    [9, 9],
  ]
  // The middle goes by the number of places and not by length: of four, it is halfway between the
  // second and third, (2 + 4) / 2 and (4 + 8) / 2.
  expect([middleOf([a, b, c, d]), middleOf([a, b, c]), middleOf([])]).toEqual([[3, 6], b, undefined])
  // A repeated place yields no segment of its own, and a single place yields none at all.
  expect([segmentsOf([a, a, b]), segmentsOf([a])]).toEqual([[[a, b]], []])
})
