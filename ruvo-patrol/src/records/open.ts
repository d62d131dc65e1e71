import type { ComponentPublicInstance } from 'vue'
import { formPage } from '../formPages'
import { handOver } from '../handOver'
import type { Device, Id, PatrolRecord, Template } from '../types'

/** Only the older forms know these in full: their groups, the gas loss, their titles. */
const OLDER = ['热力巡检', '设备巡查', '中、低压碰口', '听漏巡检']

export const goToNewPage = (templateName: string) => !OLDER.includes(templateName)

interface Opening {
  taskId: Id
  template: Template
}

/** Several forms, or one? */
const formOf = ({ overall }: Template) => (Number(overall) ? 'PAComplexMaintain' : 'PANewDeviceMaintain')

/** Opens the form of an existing record. */
export function openRecord(
  screen: ComponentPublicInstance,
  record: Pick<PatrolRecord, 'id'> & Partial<PatrolRecord>,
  { taskId, template }: Opening,
) {
  const name = record.templateName || template.tempName
  if (!goToNewPage(name)) return handOver(screen, { recordObj: record }, formPage('PADeviceMaintain'))
  const { id: recordId, deviceId, auditStatus, status: recordStatus } = record
  const params = { taskId, recordId, deviceId, auditStatus, recordStatus, tempId: template.id }
  screen.ulmOpenPage(formPage(formOf(template), params))
}

/** Opens the form for a device of the task that has no record yet. */
export function openDevice(
  screen: ComponentPublicInstance,
  device: Pick<Device, 'id'> & Partial<Device>,
  { taskId, template }: Opening,
) {
  const values = { patrolTemplate: template, deviceObj: { ...device, deviceId: device.id } }
  const page = goToNewPage(template.tempName)
    ? formPage(formOf(template), { tempId: template.id, taskId, deviceId: device.id })
    : formPage('PANoDeviceMaintain', { taskId })
  handOver(screen, values, page)
}
