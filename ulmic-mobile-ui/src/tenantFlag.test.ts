/*
 * Checks how tenant flags are read, both as objects with `onOff` and as plain values, and how
 * `mobileApp` names turn the switch round.
 */
import { featureShown, flagExtra, flagOn, flagValue } from '#ui'
import { expect, test } from 'vitest'

const flags = {
  on: { onOff: true, value: 'v', extra: '{"a":1}' },
  off: { onOff: false, value: 'v', extra: '{"a":1}' },
  broken: { onOff: true, extra: '{a' },
  plain: 1,
  zero: 0,
  mobileAppChat: { onOff: false, value: 'http://chat' },
  mobileAppMap: { onOff: true, value: 'v' },
}

test('a switch that is missing or off takes its settings with it', () => {
  // A plain 1 counts as on; 0 and a missing flag count as off.
  const on = ['on', 'off', 'plain', 'zero', 'missing'].map((name) => flagOn(flags, name))
  expect(on).toEqual([true, false, true, false, false])
  expect([flagValue(flags, 'on'), flagValue(flags, 'off'), flagValue(undefined, 'on')]).toEqual(['v', '', ''])
  expect([flagExtra(flags, 'on'), flagExtra(flags, 'off'), flagExtra(flags, 'broken')]).toEqual([
    { a: 1 },
    {},
    {},
  ])
})

test('flags named mobileApp… hide their feature while they are on', () => {
  const names = ['mobileAppChat', 'mobileAppMap', 'mobileAppOther']
  expect(names.map((name) => featureShown(flags, name))).toEqual([true, false, true])
  // The value follows the feature here, not the switch: the chat flag is off and gives its
  // address, the map flag is on and gives the empty text.
  expect(names.map((name) => flagValue(flags, name))).toEqual(['http://chat', '', ''])
})
