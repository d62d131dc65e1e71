import type { ChartOption } from '#ui'

/** Two figures of each month, by the month's name. */
export type Months = Record<string, { message: string; count?: number }[]>

const TEXT = '#55616f'

/** Months as bars that lie, the first at the bottom, with both figures behind one another. */
export function monthChart(months: Months): ChartOption | undefined {
  const names = Object.keys(months)
  if (!names.length) return undefined
  const series = [0, 1].map((place) => ({
    name: months[names[0]][place]?.message ?? '',
    type: 'bar',
    stack: 'all',
    barMaxWidth: 16,
    label: { show: true, position: place ? 'right' : 'inside', color: place ? TEXT : '#fff' },
    data: names.map((name) => months[name][place]?.count ?? 0),
  }))
  return {
    color: ['#62A8FB', '#9ad0b5'],
    legend: { top: 0, textStyle: { color: TEXT } },
    grid: { top: 32, left: 8, right: 40, bottom: 0, containLabel: true },
    xAxis: { type: 'value', show: false },
    yAxis: { type: 'category', data: names, axisLine: { show: false }, axisTick: { show: false } },
    series,
  }
}
