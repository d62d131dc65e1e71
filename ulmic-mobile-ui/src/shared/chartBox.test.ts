/*
 * Mounts the chart component with an option that arrives late, or with a first `getCharts` call
 * that is rejected, and looks at the canvas and the failure text. Both tests change `props` after
 * mounting and wait with `until`, because the drawing follows asynchronously.
 */
import { mountKit, settled, until } from '#testing/kit'
import { ChartBox, ULMBaseUI, type ChartOption } from '#ui'
import { afterEach, expect, test, vi } from 'vitest'

const line = (...data: number[]): ChartOption => ({
  xAxis: { type: 'category' },
  yAxis: {},
  series: [{ type: 'line', data }],
})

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

test('a failure is told until the next option can be drawn', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Only the first call is rejected. The next one reaches the real `getCharts`, so the second
  // option can be drawn.
  vi.spyOn(ULMBaseUI, 'getCharts').mockRejectedValueOnce(new Error('no network'))
  const { element, props } = await mountKit(ChartBox, { option: line(1) })
  await until(() => element.textContent.includes('图表加载失败'))
  props.option = line(2)
  await until(() => element.querySelector('canvas'))
  await settled()
  expect(element.textContent).not.toContain('图表加载失败')
})
