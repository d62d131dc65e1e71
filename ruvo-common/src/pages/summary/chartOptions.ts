import type { ChartOption } from '#ui'
import type { ChartEntry } from './stats'

const TEXT = '#55616f'
/** So many characters stand side by side below the bars on the narrowest phone. */
const CHARACTERS = 16

/** Every entry's part of the whole in percent; equal parts while there is nothing to share. */
export function sharesOf(entries: ChartEntry[]) {
  const sum = entries.reduce((total, { value }) => total + value, 0)
  return entries.map(({ value }) => Math.round(sum ? (value / sum) * 100 : 100 / entries.length))
}

export const ringOption = (entries: ChartEntry[], color: string[]): ChartOption => ({
  color,
  tooltip: { trigger: 'item', formatter: '{b}: {c}', confine: true },
  series: [
    {
      type: 'pie',
      radius: ['50%', '80%'],
      center: ['25%', '50%'],
      label: { show: false },
      labelLine: { show: false },
      emphasis: { scale: false },
      data: entries,
    },
  ],
})

/** Long names go on in the next line, in lines of one length, rather than vanish. */
function breakName(name: string, count: number) {
  const letters = [...name]
  const lines = Math.ceil(letters.length / Math.max(2, Math.floor(CHARACTERS / count)))
  const length = Math.ceil(letters.length / lines)
  return letters.map((letter, at) => (at && at % length === 0 ? `\n${letter}` : letter)).join('')
}

export const barOption = (entries: ChartEntry[]): ChartOption => ({
  color: ['#62A8FB'],
  tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true },
  grid: {
    left: '5%',
    right: '5%',
    bottom: '7%',
    top: '9%',
    outerBoundsMode: 'same',
    outerBoundsContain: 'axisLabel',
  },
  xAxis: {
    type: 'category',
    data: entries.map(({ name }) => name),
    axisTick: { alignWithLabel: true },
    axisLabel: {
      interval: 0,
      color: TEXT,
      lineHeight: 16,
      formatter: (name: string) => breakName(name, entries.length),
    },
  },
  yAxis: {
    type: 'value',
    axisLabel: { color: TEXT },
    splitLine: { show: false },
    splitArea: { show: true, areaStyle: { color: ['#fff', '#f8f8f8'] } },
  },
  series: [{ type: 'bar', barWidth: '45%', data: entries.map(({ value }) => value) }],
})
