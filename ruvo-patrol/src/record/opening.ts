import type { Id } from './types'

/** Records with rules of their own: times that can't be chosen, a loss of gas, heat figures. */
const OLDER = ['热力巡检', '设备巡查', '中、低压碰口', '听漏巡检']

export const goToNewPage = (templateName: string) => !OLDER.includes(templateName)

/** What the form of a record is opened with; there is a `recordId`, or a device that has no record yet. */
export interface RecordParams {
  taskId: Id
  recordId?: Id
  deviceId?: Id
  auditStatus?: number
  recordStatus?: number
  tempId?: Id
  /** 1: whole forms can be added. */
  dynamicAdd?: number
}
