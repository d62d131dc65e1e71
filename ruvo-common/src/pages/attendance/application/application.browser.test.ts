/*
 * Mounts the application form on a reactive value, changes that value or types in the form's
 * field, and checks the duration that comes out. The test and the form share one object: what a
 * test assigns reaches the form through reactivity, and what the form works out is read back from
 * the same item.
 */
import { mountKit, settled, until } from '#testing/kit'
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import application from './index.vue'
import { leave, newApplication, travel, type ApplicationKind } from './kinds'

async function fillIn(kind: ApplicationKind) {
  const value = reactive(newApplication(kind))
  const { element } = await mountKit(application, { kind, value })
  return {
    item: value.item,
    element,
    // The wait lets the form react before the item is read.
    choose: async (values: Record<string, string>) => {
      Object.assign(value.item, values)
      await settled()
    },
  }
}

test('the duration follows the period, in hours or in days', async () => {
  // From 08:00 to 20:00 on the next day is 36 hours, and 36 / 24 gives 1.5 days.
  const period = { startTime: '2024-03-04 08:00', endTime: '2024-03-05 20:00' }
  const forLeave = await fillIn(leave)
  await forLeave.choose(period)
  expect(forLeave.item.hours).toBe('36.00')
  const forTravel = await fillIn(travel)
  await forTravel.choose(period)
  expect(forTravel.item.days).toBe('1.50')
})

test('an end before the start is put back, and leaves a typed duration alone', async () => {
  const { item, choose } = await fillIn(leave)
  await choose({ startTime: '2024-03-04 08:00', endTime: '2024-03-04 18:00' })
  await choose({ hours: '7.5' })
  // The end goes back to 18:00, and 7.5 stays instead of turning into the 10.00 of the period.
  await choose({ endTime: '2024-03-04 07:00' })
  expect(item).toMatchObject({ endTime: '2024-03-04 18:00', hours: '7.5' })
  await choose({ endTime: '2024-03-04 12:00' })
  expect(item.hours).toBe('4.00')
  // A start moved past the end takes the end along, which leaves no time between them.
  await choose({ startTime: '2024-03-04 14:00' })
  expect(item).toMatchObject({ endTime: '2024-03-04 14:00', hours: '0.00' })
})

test('a typed duration takes two decimals at most, and its field shows what counts', async () => {
  const { item, element } = await fillIn(leave)
  // A new application holds "0.00" only in its duration, which tells this input from the others.
  const input = await until(() =>
    [...element.querySelectorAll('input')].find(({ value }) => value === '0.00'),
  )
  const type = async (text: string) => {
    input.value = text
    input.dispatchEvent(new InputEvent('input', { bubbles: true }))
    await settled()
    return [item.hours, input.value]
  }
  for (const text of ['12', '3.', '3.2', '3.25']) expect(await type(text)).toEqual([text, text])
  for (const text of ['3.256', '-1']) expect(await type(text)).toEqual(['3.25', '3.25'])
  expect(await type('')).toEqual(['', ''])
})
