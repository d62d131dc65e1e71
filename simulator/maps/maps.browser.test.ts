/*
 * Drives the plain map in a real browser page: overlays are put on a map of 375 by 500 pixels,
 * tapped through the page, and found again by the data-id attribute that comes from their extData.
 * show() makes the map for a test and records it, so that afterEach can destroy it and take its
 * container off the page. The tests cover taps and hiding, the events that moves by the program
 * raise, and how few marker elements are on the page at once.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { plainMap as AMap } from '.'

const CENTER: [number, number] = [104.06, 30.65]
const shown: InstanceType<typeof AMap.Map>[] = []

function show(zoom = 15) {
  const container = document.body.appendChild(document.createElement('div'))
  container.style.cssText = 'position: relative; width: 375px; height: 500px'
  const map = new AMap.Map(container, { center: CENTER, zoom })
  shown.push(map)
  return { map, container, find: (id: string) => container.querySelector(`[data-id="${id}"]`) }
}

afterEach(() => {
  // splice(0) empties the list as it hands the maps over, so that a later test doesn't destroy the
  // same map again.
  for (const map of shown.splice(0)) {
    map.destroy()
    map.getContainer().remove()
  }
})

test('marks, texts, lines and labels stand where they belong and can be tapped', async () => {
  const { map, container, find } = show()
  const tap = vi.fn()
  const [lng, lat] = CENTER
  const path = [
    [lng - 0.005, lat - 0.004],
    [lng + 0.005, lat - 0.006],
  ]
  // The id sits under lineObj here, not directly in extData, so the lookup below also covers that
  // way of finding it.
  const line = new AMap.Polyline({ map, path, strokeWeight: 6, extData: { lineObj: { id: 'pipe' } } })
  const label = new AMap.LabelMarker({
    position: [lng, lat + 0.004],
    icon: { image: 'data:,', size: [20, 20] },
    text: { content: '阀井 <1>' },
    extData: { id: 'well' },
  })
  const layer = new AMap.LabelsLayer({})
  map.add(layer)
  layer.add(label)
  const text = new AMap.Text({ map, position: CENTER, text: '巡检点', extData: { id: 'point' } })
  for (const overlay of [line, label, text]) overlay.on('touchstart', ({ target }) => tap(target))
  for (const id of ['pipe', 'well', 'point']) await userEvent.click(page.elementLocator(find(id)!))
  expect(tap.mock.calls.flat()).toEqual([line, label, text])
  expect(container.textContent).toContain('阀井 <1>')

  new AMap.OverlayGroup([line, text]).hide()
  layer.clear()
  expect(container.querySelectorAll('[data-id]')).toHaveLength(0)
})

test('moves of the program are told once, like those of the user', async () => {
  const { map } = show()
  const told: string[] = []
  for (const name of ['complete', 'moveend', 'zoomend']) map.on(name, () => told.push(name))
  await vi.waitFor(() => expect(told).toEqual(['complete']))
  map.setCenter([104.07, 30.66])
  map.setZoomAndCenter(17, CENTER)
  // The list must hold each name once, so the two moves above have to share one moveend. Sorting
  // makes the order of moveend and zoomend irrelevant.
  await vi.waitFor(() => expect(told.sort()).toEqual(['complete', 'moveend', 'zoomend']))
  expect(map.getBounds().contains(CENTER)).toBe(true)
})

test('of thousands of marks only those near the eye are on the page', () => {
  const { map, container, find } = show(18)
  const markers = Array.from({ length: 5000 }, (_, at) => {
    // A grid of 100 columns and 50 rows, 0.001 degrees apart. At zoom 18 a column is about 186
    // pixels wide, so mark 4999, at 0.099 degrees east, starts some 18,000 pixels off the middle.
    const position = [CENTER[0] + (at % 100) / 1000, CENTER[1] + Math.floor(at / 100) / 1000]
    return new AMap.Marker({ map, position, content: String(at), extData: { id: at } })
  })
  expect(container.querySelectorAll('.sim-marker').length).toBeLessThan(100)
  expect(find('4999')).toBeNull()
  map.setCenter(markers[4999].getPosition())
  expect(find('4999')).not.toBeNull()
  expect(find('0')).toBeNull()
})
