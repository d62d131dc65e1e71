import { ULMBase } from '#framework'
import type { BalanceRow, Id, MeterRecord } from './types'

const isFilled = (value: unknown) => value !== ''

/**
 * The difference of two figures with two decimals. It is taken from the binary values, ties away from zero, as the
 * utility's books do.
 */
function difference(from: Id, figure: Id) {
  if (!isFilled(from) || !isFilled(figure)) return ''
  const text = (Number(from) - Number(figure)).toFixed(2)
  return text === '-0.00' ? '0.00' : text
}

/** What should be left on a card meter, and by how much the meter says otherwise. */
export function balanceOf(
  row: Pick<BalanceRow, 'totalBuygasQuantity' | 'useQuantity' | 'meterBalanceQuantity'>,
) {
  const realityBalanceQuantity = difference(row.totalBuygasQuantity, row.useQuantity)
  return { realityBalanceQuantity, imbalance: difference(row.meterBalanceQuantity, realityBalanceQuantity) }
}

/** 1 while a row is half filled in, 2 when one is complete; nothing when nothing was entered. */
export function balanceStatus(rows: BalanceRow[]): 1 | 2 | undefined {
  const filled = rows.map(
    ({ useQuantity, meterBalanceQuantity }) => [useQuantity, meterBalanceQuantity].filter(isFilled).length,
  )
  if (filled.includes(1)) return 1
  return filled.includes(2) ? 2 : undefined
}

export const acceptBalance = (text: string) => text === '' || /^\d+(\.\d{0,2})?$/.test(text)

const FIGURES = [
  'totalBuygasQuantity',
  'useQuantity',
  'meterBalanceQuantity',
  'realityBalanceQuantity',
  'imbalance',
] as const

/** What tells a row of the server from the next: it may send one for each meter that it is asked about. */
const sameRow = (row: Record<string, any>) =>
  JSON.stringify([row.totalBuygasQuantity, row.meterNo, row.useQuantity, row.meterBalanceQuantity])

/** The server's rows of a customer's own meters, each once. */
export function balanceRows(answers: Record<string, any>[], meters: MeterRecord[]): BalanceRow[] {
  const rows = new Map(answers.map((row) => [sameRow(row), row]))
  const ids = new Map(meters.map(({ meterNo, taskRecordId }) => [meterNo, taskRecordId]))
  return [...rows.values()]
    .filter(({ meterNo }) => ids.has(meterNo))
    .map((row) => ({
      type: Number(row.meterBigType) || 1,
      taskRecordId: ids.get(row.meterNo)!,
      meterNo: row.meterNo,
      ...(Object.fromEntries(
        FIGURES.map((key) => [key, ULMBase.isEmpty(row[key]) || row[key] === 0 ? '' : row[key]]),
      ) as Pick<BalanceRow, (typeof FIGURES)[number]>),
    }))
}
