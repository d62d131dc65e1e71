import { day } from '#framework'
import type { ChartOption } from '#ui'

export interface Count {
  readCondition: string
  num: number
}

export interface Point {
  meterreadDate: string
  num: number
}

/** The first and the last day of a date's month. */
export const monthOf = (date: Date) => ({
  startTime: day(date).startOf('month').format('YYYY-MM-DD'),
  endTime: day(date).endOf('month').format('YYYY-MM-DD'),
})

export function pieOf(counts: Count[]): ChartOption | undefined {
  const data = counts
    .filter(({ num }) => Number(num))
    .map(({ readCondition, num }) => ({ value: num, name: `${readCondition}:${num}` }))
  // On a narrow phone the names would lose their counts: short lines, and a second row of text.
  const names = { label: { overflow: 'break' }, labelLine: { length: 8, length2: 4 } }
  return data.length
    ? { series: [{ type: 'pie', radius: '65%', selectedMode: 'single', ...names, data }] }
    : undefined
}

export const trendOf = (points: Point[]): ChartOption | undefined =>
  points.length
    ? {
        grid: { top: '8%', left: '3%', right: '2%', bottom: '10%', containLabel: true },
        tooltip: { trigger: 'axis', renderMode: 'richText' },
        xAxis: { type: 'category', data: points.map(({ meterreadDate }) => meterreadDate) },
        yAxis: { type: 'value' },
        series: [{ type: 'line', areaStyle: {}, data: points.map(({ num }) => num) }],
      }
    : undefined
