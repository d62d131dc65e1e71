import { productCode } from '#shared'

export const SAFECHECK = productCode.securityCheck
export const METER_READING = productCode.meterRead
/** The products that the figures cover; the others are work orders, the older ones last. */
export const products = [productCode.workorder, SAFECHECK, METER_READING, productCode.oldWorkorder]

/** A figure with its caption; the server chooses its colour and the like as an inline style. */
export interface CensusFigure {
  font?: string
  t: { value: string | number; message: string }
}

export interface CensusNote {
  font?: string
  t: string
}

export interface ChartEntry {
  name: string
  value: number
}

/** What the server tells of one product in the overview. */
export interface BaseRow {
  productCode: string
  finishRate?: string | number
  mainAnalyze?: CensusFigure[]
  bottom?: CensusNote[]
}

type Shares = Record<string, number | string>

export interface DetailAnswer {
  top?: Omit<BaseRow, 'bottom'>
  detail?: { bottom?: CensusNote[] } & Record<string, unknown>
}

/** The lists of a product's own view, by their names in the answer. */
const charts = {
  inDoorAnalyze: [] as ChartEntry[],
  safecheckAnalyze: [] as ChartEntry[],
  canalOrigin: [] as ChartEntry[],
  ratioData: [] as ChartEntry[],
  levelData: [] as ChartEntry[],
  meterreadRate: [] as ChartEntry[],
  meterreadAnalyze: [] as ChartEntry[],
}

const noFigures = () => ({ finishRate: 0, mainAnalyze: [] as CensusFigure[] })

export const newStats = () => ({
  name: '',
  baseLoading: false,
  detailLoading: false,
  /** The figures of the overview, or of the product's own view, could not be had. */
  baseFailed: false,
  detailFailed: false,
  main: { ...noFigures(), bottom: [] as CensusNote[] },
  top: noFigures(),
  charts: { ...charts },
  danger: [] as CensusNote[],
})

export type ProductStats = ReturnType<typeof newStats>

const formatArray = (shares?: Shares | null): ChartEntry[] =>
  Object.entries(shares ?? {}).map(([name, value]) => ({ name, value: Number(value) || 0 }))

const readFigures = ({ finishRate, mainAnalyze }: Partial<BaseRow> = {}) => ({
  finishRate: Number(finishRate) || 0,
  mainAnalyze: mainAnalyze ?? [],
})

/** A product that the answer leaves out has no figures. */
export function takeBase(stats: ProductStats, row?: BaseRow) {
  stats.main = { ...readFigures(row), bottom: row?.bottom ?? [] }
}

/** A list that the answer leaves out stays as it was. */
export function takeDetail(stats: ProductStats, { top, detail = {} }: DetailAnswer) {
  stats.top = readFigures(top)
  stats.danger = detail.bottom ?? []
  for (const name of Object.keys(charts) as (keyof typeof charts)[]) {
    if (detail[name]) stats.charts[name] = formatArray(detail[name] as Shares)
  }
}
