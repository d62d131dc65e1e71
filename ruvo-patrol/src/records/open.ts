import type { ComponentPublicInstance } from 'vue'
import { formPage } from '../formPages'
import type { Device, Id, PatrolRecord, Template } from '../types'

/** Records with rules of their own: times that can't be chosen, a loss of gas, heat figures. */
const OLDER = ['热力巡检', '设备巡查', '中、低压碰口', '听漏巡检']

export const goToNewPage = (templateName: string) => !OLDER.includes(templateName)

interface Opening {
  taskId: Id
  template: Template
}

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

const newerPage = ({ overall }: Template) => (Number(overall) ? 'PAComplexMaintain' : 'PANewDeviceMaintain')

/** Opens the form of an existing record. */
export function openRecord(
  screen: ComponentPublicInstance,
  record: Pick<PatrolRecord, 'id'> & Partial<PatrolRecord>,
  { taskId, template }: Opening,
) {
  const { id: recordId, deviceId, auditStatus, status: recordStatus } = record
  const { id: tempId, dynamicAdd } = template
  const params: RecordParams = { taskId, recordId, deviceId, auditStatus, recordStatus, tempId, dynamicAdd }
  const isNewer = goToNewPage(record.templateName || template.tempName)
  screen.ulmOpenPage(formPage(isNewer ? newerPage(template) : 'PADeviceMaintain', params))
}

/** Opens the form for a device of the task that has no record yet. */
export function openDevice(
  screen: ComponentPublicInstance,
  { id: deviceId }: Pick<Device, 'id'>,
  { taskId, template }: Opening,
) {
  const { id: tempId, tempName, dynamicAdd } = template
  const params: RecordParams = { taskId, deviceId, tempId, dynamicAdd }
  screen.ulmOpenPage(formPage(goToNewPage(tempName) ? newerPage(template) : 'PANoDeviceMaintain', params))
}
