import type { Id } from './types'

export interface HistoryRow {
  taskRecordId: Id
  userNo: string
  userName: string
  /** Day and time of day. */
  execTime: string
  safeCheckState: string
  auditState?: Id
  isAbandoned?: boolean
  addressDesc: string
}

export interface InspectionDay {
  date: string
  list: HistoryRow[]
}

/** Rows by their days, both in the order in which they came. */
export function byDay(rows: HistoryRow[]): InspectionDay[] {
  const days = new Map<string, HistoryRow[]>()
  for (const row of rows) {
    const date = row.execTime.slice(0, 10)
    if (!days.has(date)) days.set(date, [])
    days.get(date)!.push(row)
  }
  return [...days].map(([date, list]) => ({ date, list }))
}
