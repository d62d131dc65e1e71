/*
 * Checks when the chart box draws, how it follows its element and how it recovers from a failed
 * load. The first test gives the option late and then changes the width; the second makes the
 * library's loader fail and presses the button that the box then shows.
 */
import { mountKit, settled, until } from '#testing/kit'
import { ChartBox, ULMBaseUI, type ChartOption } from '#ui'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'

const line = (...data: number[]): ChartOption => ({
  xAxis: { type: 'category' },
  yAxis: {},
  series: [{ type: 'line', data }],
})

// The library is large: on a busy machine its code comes later than a test waits for a chart.
beforeAll(() => ULMBaseUI.getCharts())

// The loader is spied on in the shared `ULMBaseUI` object, so a spy left behind would reach other
// tests.
afterEach(() => vi.restoreAllMocks())

test('a chart is drawn once its option is there, and follows the size of its place', async () => {
  const { element, props } = await mountKit(ChartBox, { option: undefined as ChartOption | undefined })
  element.style.cssText = 'flex: none; height: 200px; width: 300px'
  expect(element.querySelector('canvas')).toBeNull()
  props.option = line(1, 2)
  const canvas = await until(() => element.querySelector('canvas'))
  expect(canvas.clientWidth).toBe(300)
  element.style.width = '200px'
  await until(() => canvas.clientWidth === 200)
})

test('a chart that failed can be asked for again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Fails once only: the request made by the button reaches the real loader.
  vi.spyOn(ULMBaseUI, 'getCharts').mockRejectedValueOnce(new Error('no network'))
  const { element } = await mountKit(ChartBox, { option: line(1) })
  ;(await until(() => element.querySelector('button'))).click()
  await until(() => element.querySelector('canvas'))
  await settled()
  expect(element.textContent).not.toContain('加载失败')
})
