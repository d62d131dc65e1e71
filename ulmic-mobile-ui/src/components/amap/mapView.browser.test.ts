/*
 * Opens an info window by tapping a marker and checks which clicks its button takes. The tap is
 * made of pointer events, and the click that belongs to it is sent by hand once the button shows.
 * That click must be ignored, while a full click afterwards must count.
 */
import { mountKit, until } from '#testing/kit'
import { MapView, setMapStandIn } from '#ui'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { plainMap } from '../../../../simulator/maps'
import type { Position } from './aMap'

test('the touch that opens the info window presses no button in it', async () => {
  setMapStandIn(async () => plainMap)
  const place: Position = [104.06, 30.65]
  const report = vi.fn()
  const { element, props } = await mountKit(
    MapView,
    {
      center: place,
      markers: [{ position: place }],
      infoPosition: undefined as Position | undefined,
      // The host opens the window right where the marker stands, so the button appears under the
      // finger.
      onMarkerTap: () => (props.infoPosition = place),
    },
    { slots: { info: () => h('button', { onClick: report }, '隐患上报') } },
  )
  element.style.height = '500px'
  const touch = (name: string) => new PointerEvent(name, { bubbles: true })
  const marker = await until(() => element.querySelector('.sim-marker'))
  marker.dispatchEvent(touch('pointerdown'))
  marker.dispatchEvent(touch('pointerup'))
  const button = page.getByRole('button', { name: '隐患上报' })
  await expect.element(button).toBeVisible()
  // No pointer event on the button goes before it, just as when the touch began on the marker.
  button.element().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  expect(report).not.toHaveBeenCalled()
  await button.click()
  expect(report).toHaveBeenCalledOnce()
})
