/*
 * Turns the tenant's settings and the server's answers into data for an analysis screen. Ranking
 * reports go from offeredReports, which picks them from a fixed list, to tablesOf, which brings
 * the differing answers into one table shape. Chart blocks go through barsOf, progressOf or ringOf
 * instead, which read the same x and y points in different senses. Nothing is kept between calls.
 */
import { decimal } from '#framework'
import { flagOn, type Bar, type TenantFlagMap } from '#ui'

export interface Column {
  /** "range": the place; "group": headed by the region's name. */
  type?: 'range' | 'group'
  /**
   * A column without a key, such as the place, has no field of the row to read.
   */
  key?: keyof RankRow
  title: string
  width: string
}

export interface Report {
  key: string
  name: string
  /** Of ranking reports: the last part of their path. */
  call?: string
  columns?: Column[]
}

export interface RankRow {
  rankName: string
  rankCount: number | string
  /** The unit of a material. */
  extend?: string
  /**
   * Filled for regions, whose own name and count become a table's title and total.
   */
  childList?: RankRow[]
}

const place = (width: string): Column => ({ type: 'range', title: '排名', width })
const name = (title: string, width: string): Column => ({ key: 'rankName', title, width })
const count = (title: string, width: string): Column => ({ key: 'rankCount', title, width })

const reports: Report[] = [
  {
    key: '1',
    name: '区域施工统计',
    call: 'queryWorkRegionRanking',
    columns: [
      place('20%'),
      { type: 'group', key: 'rankName', title: '', width: '40%' },
      count('工单数', '40%'),
    ],
  },
  {
    key: '2',
    name: '管径统计',
    call: 'queryPipeDiameterRanking',
    columns: [name('管径', '50%'), count('工单数', '50%')],
  },
  {
    key: '3',
    name: '材料使用统计',
    call: 'queryStuffRanking',
    columns: [
      place('15%'),
      name('材料', '30%'),
      { key: 'extend', title: '单位', width: '25%' },
      count('使用数量', '30%'),
    ],
  },
  { key: '4', name: '工单类型统计' },
  {
    key: '5',
    name: '报修排行榜',
    call: 'queryWorkloadRanking',
    columns: [place('20%'), name('姓名', '40%'), count('工单数', '40%')],
  },
]

/** Those that the tenant offers, in the app's own order. */
export function offeredReports(flags: TenantFlagMap) {
  // Keys are compared whole and untrimmed, so '15' offers neither 1 nor 5. A flag without extra
  // gives [''], which matches no report.
  const keys = flagOn(flags, 'woStatisticFlag') ? String(flags.woStatisticFlag.extra ?? '').split(',') : []
  return reports.filter(({ key }) => keys.includes(key))
}

export interface RankTable {
  title?: string
  rows: RankRow[]
  total?: number | string
}

/** One table, or one for each region. */
export function tablesOf({ key }: Report, result: any): RankTable[] {
  // Report 5 wraps its rows in rankingList, the others answer the list itself; null becomes an
  // empty list.
  const rows: RankRow[] = (key === '5' ? result?.rankingList : result) ?? []
  // No rows give no table at all, rather than a table without rows.
  if (key !== '1') return rows.length ? [{ rows }] : []
  return rows.map(({ rankName: title, rankCount: total, childList = [] }) => ({
    title,
    total,
    rows: childList,
  }))
}

interface Point {
  x: number | string
  y: number | string
}

export interface ChartBlock {
  /** "101" a ring, "102" bars, "104" a part of a whole. */
  type: string
  title: string
  chartList?: Point[]
}

export const barsOf = ({ chartList = [] }: ChartBlock): Bar[] =>
  chartList.map(({ x, y }) => ({ label: String(x), value: y }))

/** How much of something is done; nothing to do counts as nothing done. */
export function progressOf({ chartList }: ChartBlock) {
  // Only the first point counts: x is what is done, y the whole.
  const { x: done = 0, y: all = 0 } = chartList?.[0] ?? {}
  // A zero or non-numeric whole gives 0 here, where the division would yield NaN or Infinity.
  const share = Number(all) ? (100 * Number(done)) / Number(all) : 0
  return { percent: decimal.fixed(share), all: Number(all), open: decimal.minus(all, done) }
}

const LONGEST = 5
/**
 * Five characters stay whole; 'abcdef' becomes 'abcde..'.
 */
const shortened = (text: string) => (text.length > LONGEST ? `${text.slice(0, LONGEST)}..` : text)

export function ringOf({ title, chartList = [] }: ChartBlock) {
  const data = chartList.map(({ x, y }) => ({ name: String(x), value: Number(y) }))
  // Only this title gets a sum, placed at 24% near the ring's centre of 25% so that it stands in
  // the hole. A sum of 0 leaves the title out.
  const total = title === '工单类型' ? decimal.sum(...data.map(({ value }) => value)) : 0
  return {
    title: total
      ? { text: String(total), subtext: '总数', left: '24%', top: '38%', textAlign: 'center' as const }
      : undefined,
    legend: {
      type: 'scroll' as const,
      orient: 'vertical' as const,
      right: 0,
      top: 'middle',
      selectedMode: false,
      // Only the name is handed in, so the count is looked up by the full name; just the shown
      // text is shortened.
      formatter: (name: string) => `${shortened(name)} ${data.find((one) => one.name === name)?.value}个`,
    },
    series: [
      {
        type: 'pie' as const,
        radius: ['50%', '75%'],
        center: ['25%', '50%'],
        silent: true,
        label: { show: false },
        data,
      },
    ],
  }
}
