import { mountKit, settled, until } from '#testing/kit'
import { setMapStandIn, Utils } from '#ui'
import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { plainMap } from '../../../../simulator/maps'
import amap from './index.vue'

const TOWN = { latitude: 30.6586, longitude: 104.0648 }
let isLost = false

beforeAll(() => {
  setMapStandIn(async () => plainMap)
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((ok, fail) =>
    isLost ? fail?.({} as GeolocationPositionError) : ok({ coords: TOWN } as GeolocationPosition),
  )
})

async function show(coordinateType: string) {
  const onSumbit = vi.fn()
  const { element } = await mountKit(amap, { coordinateType, onSumbit })
  element.style.height = '500px'
  return { onSumbit, pin: () => until(() => element.querySelector<HTMLElement>('.sim-marker')) }
}

test('the place is where the device is, or where the pin was dropped', async () => {
  const { onSumbit, pin } = await show('2')
  const marker = await pin()
  await page.getByText('确定').click()
  // Type '2' expects the point as `bdEncrypt` converts it; type '1', in the test below, expects
  // the device's numbers unchanged.
  const there = Utils.bdEncrypt(TOWN.longitude, TOWN.latitude)
  expect(onSumbit).toHaveBeenLastCalledWith(there.lng, there.lat, '')

  const drag = (name: string, clientX: number) =>
    new PointerEvent(name, { clientX, clientY: 100, bubbles: true })
  marker.dispatchEvent(drag('pointerdown', 100))
  window.dispatchEvent(drag('pointermove', 180))
  window.dispatchEvent(drag('pointerup', 180))
  await settled()
  // However quick the user is, the place goes with its own address.
  await until(() => {
    ;(document.querySelector('.tz-amap__main') as HTMLElement).click()
    // One call is already on record from before the drag, so only a second one tells of the new
    // place.
    return onSumbit.mock.calls.length > 1
  })
  const [lng, , address] = onSumbit.mock.lastCall!
  // The pin went 80 pixels to the right, from 100 to 180, which is eastward.
  expect(lng).toBeGreaterThan(there.lng)
  expect(address).toContain('栖川市')
})

test('a device that does not know where it is may try again', async () => {
  isLost = true
  const { onSumbit } = await show('1')
  await expect.element(page.getByText('定位失败，重试')).toBeVisible()
  // Read anew at each request, so the retry finds the device without another mount.
  isLost = false
  await page.getByText('定位失败，重试').click()
  await page.getByText('确定').click()
  expect(onSumbit).toHaveBeenCalledWith(TOWN.longitude, TOWN.latitude, '')
})
