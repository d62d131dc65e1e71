import type { SimServer } from '../types.ts'

type Figures = [caption: string, value: number][]
type Shares = Record<string, number>

interface Product {
  finishRate: number
  main: Figures
  notes: string[]
  detail: Record<string, Shares>
  /** Notes below the first chart of the product's own view. */
  dangers?: string[]
}

const colors = ['#1c2733', '#1a8f57', '#d6322d']

/** What a whole year brought; shorter times show a part of it. */
const year: Record<string, Product> = {
  P0201: {
    finishRate: 91,
    main: [
      ['工单总数', 1286],
      ['已完成', 1170],
      ['超时', 23],
    ],
    notes: ['今日新增 6 单', '待接单 2 单'],
    detail: {
      canalOrigin: { 电话: 512, 微信公众号: 398, 营业厅: 176, 巡检上报: 121, 上门登记: 79 },
      ratioData: { 维修: 604, 通气: 437, 改管: 245 },
      levelData: { 普通: 981, 紧急: 243, 特急: 62 },
    },
  },
  P0202: {
    finishRate: 72.4,
    main: [
      ['计划户数', 5832],
      ['已检户数', 4222],
      ['隐患项', 204],
    ],
    notes: ['到访不遇 492 户', '拒检 37 户'],
    detail: {
      inDoorAnalyze: { 已入户: 4222, 未入户: 1610 },
      safecheckAnalyze: { 计划安检: 5832, 正常安检: 4018, 存在隐患: 204, 到访不遇: 492, 拒绝安检: 37 },
    },
    dangers: ['严重隐患 12 项', '一般隐患 192 项'],
  },
  P0203: {
    finishRate: 88,
    main: [
      ['应抄表数', 15_120],
      ['已抄表数', 13_248],
      ['估抄', 456],
    ],
    notes: ['用气量 386,420 m³'],
    detail: {
      meterreadRate: { 应抄表数: 15_120, 已抄表数: 13_248, 未抄表数: 1872, 估抄: 456 },
      meterreadAnalyze: { 抄表率: 88, 估抄率: 3 },
    },
  },
  P0209: {
    finishRate: 100,
    main: [
      ['工单总数', 64],
      ['已完成', 64],
      ['超时', 0],
    ],
    notes: [],
    detail: {
      canalOrigin: { 电话: 41, 营业厅: 23 },
      ratioData: { 维修: 50, 改管: 14 },
      levelData: { 普通: 0, 紧急: 0, 特急: 0 },
    },
  },
}

const parts: Record<string, number> = { MO: 12, WO: 52, D0: 250 }

/** Numbers shrink with the time asked for, and in an older round of work. */
function sharer(code: string, { timesType, startDate, cycleId, period }: Record<string, string>) {
  const isOlder = (code === 'P0202' && cycleId === 'C1') || (code === 'P0203' && period === '上期')
  const divisor = (parts[timesType] ?? (startDate ? 30 : 1)) * (isOlder ? 2 : 1)
  return (number: number) => Math.round(number / divisor)
}

const figures = (main: Figures, share: (number: number) => number) =>
  main.map(([message, value], at) => ({
    font: `color: ${colors[at]}`,
    t: { value: share(value), message },
  }))

const notes = (texts: string[]) =>
  texts.map((t, at) => ({ font: at ? 'color: #c96f06' : 'color: #55616f', t }))

const isRate = (name: string) => name === 'meterreadAnalyze'

/** The user's figures for each product. */
export const server: SimServer = () => ({
  '/tolvar/app/census/getProductList': () => ({
    入户安检: 'P0202',
    抄表: 'P0203',
    工单: 'P0201',
    移动工单: 'P0209',
  }),
  '/tolvar/app/census/getSafecheckCycleList': () => [
    { cycleId: 'C1', cycleName: '上一安检周期', current: false },
    { cycleId: 'C2', cycleName: '本安检周期', current: true },
  ],
  '/tolvar/app/census/getMeterReadPeriodList': () => [
    { period: '本期', isDefault: true },
    { period: '上期', isDefault: false },
  ],
  '/tolvar/app/census/baseAnalyze': ({ params }) =>
    Object.entries(year)
      .filter(([code]) => !params.productCode || code === params.productCode)
      .map(([productCode, product]) => ({
        productCode,
        finishRate: String(product.finishRate),
        mainAnalyze: figures(product.main, sharer(productCode, params)),
        bottom: notes(product.notes),
      })),
  '/tolvar/app/census/detailAnalyze': ({ params }) => {
    const product = year[params.productCode]
    const share = sharer(params.productCode, params)
    const shared = Object.entries(product.detail).map(([name, shares]) => [
      name,
      isRate(name)
        ? shares
        : Object.fromEntries(Object.entries(shares).map(([key, number]) => [key, share(number)])),
    ])
    return {
      top: { finishRate: String(product.finishRate), mainAnalyze: figures(product.main, share) },
      detail: { ...Object.fromEntries(shared), bottom: notes(product.dangers ?? []) },
    }
  },
})
