/*
 * Mounts the card of a device in a browser and checks what it shows and what it hands to the map
 * when its first button is pressed. Both tests build the card with one helper, which puts empty
 * screens where the router may lead, and then read the params of the route.
 */
import { mountKit, until } from '#testing/kit'
import { expect, test } from 'vitest'
import deviceItem from './index.vue'

const card = (data: object) =>
  mountKit(
    deviceItem,
    {
      data: { deviceId: 'D1', iotDeviceId: 'I1', deviceName: '调压箱', ...data },
      searchParams: { orgCode: '1' },
    },
    { screens: { COIOTMap: { render: () => null }, COIOTDeviceDetail: { render: () => null } } },
  )

test('a long address is cut on the card, not on the way to the map', async () => {
  const address = '街'.repeat(51)
  // With no latitude the place is incomplete, so the address has to go along instead, with its 51
  // characters.
  const { element, router } = await card({ address, longitude: 104, latitude: null })
  expect(element.textContent).toContain(`${'街'.repeat(50)}...`)
  element.querySelector('button')!.click()
  await until(() => router.currentRoute.value.name === 'COIOTMap')
  expect(router.currentRoute.value.params).toMatchObject({ address, type: 'address' })
})

test('a placed device goes to the map with its place', async () => {
  const alarmTags = Array.from({ length: 7 }, (_, alarmId) => ({ alarmId, alarmName: `告警${alarmId}` }))
  // The longitude comes as text and the latitude as a number; the map must get numbers for both.
  const { element, router } = await card({ longitude: '104.1', latitude: 30.6, alarmTags })
  expect(element.textContent).toContain('告警4')
  expect(element.textContent).not.toContain('告警5')
  element.querySelector('button')!.click()
  await until(() => router.currentRoute.value.name === 'COIOTMap')
  expect(router.currentRoute.value.params).toMatchObject({ center: [104.1, 30.6], type: 'location' })
})
