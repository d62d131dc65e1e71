/*
 * Checks how a device's reading is put into words and when the device can be placed on a map.
 */
import { expect, test } from 'vitest'
import { compValue, placeOf, type IotRunningValue } from './service'

// Zero is a reading and keeps its unit, while an empty, null or absent value shows nothing, not
// even the unit. The same holds for a code that has no text in the table.
test('a reading is shown with its unit, a code as its text', () => {
  const interactiveTranslationDes = { 0: '关闭', 1: '开启' }
  const cases: [Partial<IotRunningValue>, string][] = [
    [{ value: '2.6', unit: 'kPa' }, '2.6kPa'],
    [{ value: '2.6' }, '2.6'],
    [{ value: 0, unit: '次' }, '0次'],
    [{ value: '', unit: 'kPa' }, ''],
    [{ value: null, unit: 'kPa' }, ''],
    [{ unit: 'kPa' }, ''],
    [{ value: '1', valueType: '2', interactiveTranslationDes }, '开启'],
    [{ value: 0, valueType: '2', interactiveTranslationDes, unit: '！' }, '关闭！'],
    [{ value: '7', valueType: '2', interactiveTranslationDes, unit: '！' }, ''],
    [{ value: '1', valueType: '2', interactiveTranslationDes: null }, ''],
  ]
  for (const [reading, shown] of cases) {
    expect(compValue({ attributeKey: 'a', name: 'a', ...reading }), JSON.stringify(reading)).toBe(shown)
  }
})

test('a device has a place only with both coordinates', () => {
  expect(placeOf({ longitude: '120.1', latitude: 30.2 })).toEqual([120.1, 30.2])
  expect(placeOf({ longitude: '120.1', latitude: null })).toBeUndefined()
  // Empty texts must not turn into 0, which would be a real coordinate.
  expect(placeOf({ longitude: '', latitude: '' })).toBeUndefined()
})
