/*
 * Turns the readings of a device into the options of a line chart over time. The distinct units
 * are gathered first, because their order decides which axis a series is drawn against, on which
 * side that axis stands and how much room the grid leaves there. Nothing is kept between calls.
 */
import type { ChartOption } from '#ui'

/** The readings of a device by their name. */
export type CollectMap = Record<string, { unit?: string; list: [time: string, value: number][] }>

const COLORS = ['#1a90ff', '#12c2c1', '#30c25b', '#facb15', '#f04864', '#8543e0']
const GREY = '#999'

/** Readings of one unit share an axis; the axes stand left and right in turn. */
export function chartOption(collectMap: CollectMap): ChartOption {
  const readings = Object.entries(collectMap)
  // A reading without a unit counts under the empty text, here and again in the series, so that
  // indexOf finds its axis. A Set keeps the order of first appearance.
  const units = [...new Set(readings.map(([, { unit = '' }]) => unit))]
  const sides = [Math.ceil(units.length / 2), Math.floor(units.length / 2)]
  // Three units give sides [2, 1], hence 60 on the left and 40 on the right.
  const [left, right] = sides.map((axes) => 20 * axes + 20)
  return {
    color: COLORS,
    grid: { top: 50, bottom: 50, left, right },
    legend: {
      left: 'center',
      top: 0,
      orient: 'horizontal',
      icon: 'rect',
      itemWidth: 12,
      itemHeight: 2,
      itemGap: 25,
      textStyle: { color: GREY },
    },
    tooltip: {
      trigger: 'axis',
      confine: true,
      axisPointer: { type: 'cross', crossStyle: { color: GREY, type: 'dashed' } },
    },
    xAxis: {
      type: 'time',
      axisTick: { alignWithLabel: true },
      axisLabel: { color: GREY, fontSize: 12, hideOverlap: true, formatter: xLabels },
      splitLine: { show: false },
      axisLine: { lineStyle: { color: '#889fcc' } },
    },
    yAxis: units.map((unit, at) => {
      // Of three units the third, at 2, stands left with an offset of 1 * 60 / 2 = 30, outside the
      // first one at 0. An odd place needs two units or more, so the right side is never divided
      // by zero.
      const side = at % 2
      return {
        type: 'value',
        name: unit,
        scale: true,
        position: side ? 'right' : 'left',
        offset: (Math.floor(at / 2) * [left, right][side]) / sides[side],
        nameTextStyle: { color: GREY, fontSize: 10 },
        axisLabel: { color: GREY, fontSize: 10 },
        splitLine: { show: at === 0 },
        // The tooltip tells the values; the labels of several axes would lie upon each other.
        axisPointer: { label: { show: false } },
      }
    }),
    series: readings.map(([name, { unit = '', list }]) => ({
      type: 'line',
      name,
      yAxisIndex: units.indexOf(unit),
      showSymbol: false,
      data: list,
      tooltip: { valueFormatter: (value: unknown) => (value == null ? '-' : `${value}${unit}`) },
    })),
  }
}

/**
 * Read when chartOption is called, not when it is defined, so it may stand below.
 */
const xLabels = {
  year: '{yyyy}年',
  month: '{M}月',
  day: '{M}-{d}',
  hour: '{HH}:{mm}',
  minute: '{HH}:{mm}',
}
