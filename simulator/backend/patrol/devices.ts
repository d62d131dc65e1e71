/*
 * Finds devices by their code or id and tells what is to be done and what has been done there.
 * Devices, tasks and records come from the patrol work that the world shares, so a temporary task
 * added here turns up among the records still to do. Records with a status below 3 count as open
 * and those above 2 as done, which sorts the whole numbers into two lists without overlap. Names
 * of tasks and templates are looked up through the record's task when a list is asked for.
 */
import { page } from '../pages.ts'
import { picture } from '../picture.ts'
import { personOf } from '../staff.ts'
import { day } from '../time.ts'
import { answer, failure, type SimServer } from '../types.ts'
import type { SimDevice } from './network.ts'
import { subTemplates, templateOf } from './templates.ts'
import { patrolWork } from './work.ts'

/** What the codes on devices say: the first is looked after by tasks, the second by events. */
const CODES: Record<string, [deviceId: string, qrcodeSystemType: string]> = {
  'QC-R1': ['R1', '0'],
  /** What a browser without a camera reads, and the simulated phone. */
  '123456': ['R1', '0'],
  '10023': ['R1', '0'],
  'QC-W2': ['W2', '1'],
}

/**
 * Shapes a device as form entries with a name, a value and an input type. Several pictures go into
 * one value, joined by '&&'.
 */
const attributes = (device: SimDevice) => [
  { name: '设备名称', value: device.deviceName, inputType: 0 },
  { name: '设备编号', value: device.deviceCode, inputType: 0 },
  { name: '设备类型', value: device.deviceTypeDesc, inputType: 0 },
  { name: '型号', value: device.deviceModel, inputType: 0 },
  { name: '生产日期', value: device.manufactureTimeFmt, inputType: 0 },
  { name: '安装位置', value: device.address, inputType: 0 },
  { name: '备注', value: '', inputType: 0 },
  {
    name: '设备照片',
    value: [picture('箱体', '#4c8fb3'), picture('铭牌', '#7b9c6b')].join('&&'),
    inputType: 9,
  },
]

/** Devices that are found by their code, and what is to be done there. */
export const server: SimServer = (world) => {
  const work = world.share(patrolWork)
  const { network, records } = work
  // Lives as long as this set of handlers and gives the added tasks the ids KT1, KT2 and so on.
  let count = 0

  return {
    '/app/getDevInfoByQrcode': ({ params }) => {
      // An unknown code yields the empty list, so deviceId is undefined, no device matches and the
      // failure below is returned.
      const [deviceId, qrcodeSystemType] = CODES[params.id] ?? []
      const device = network.deviceOf(deviceId)
      if (!device) return failure('未找到此设备')
      const { lon, lat } = device
      return answer(attributes(device), { deviceId, lon, lat, qrcodeSystemType })
    },
    '/app/getDeviceDetail': ({ params }) => {
      const device = network.deviceOf(params.id)
      return device ? attributes(device) : failure('设备不存在')
    },
    '/app/getDeviceTips': () => ({
      operationDesc: [picture('先放散，后检修', '#5b7bb0'), picture('开关阀门要缓慢', '#5b7bb0')].join('&&'),
      riskTip: picture('井下作业先测气体', '#b0685b'),
    }),
    '/app/task/pageTodoRecordList': ({ params }) => {
      const rows = records
        .filter(({ deviceId, status }) => deviceId === params.deviceId && status < 3)
        .flatMap(({ id: recordId, taskId, auditStatus }) => {
          // A record must belong to a known task; without one this destructuring throws and the
          // whole list fails. The filter by name comes after it because the name stands on the
          // task, not on the record.
          const { taskName, templateId } = work.taskOf(taskId)!
          const { tempName: templateName } = templateOf(templateId)
          const hasSubTemplate = !!subTemplates[templateId]
          return { taskId, taskName, templateId, templateName, recordId, auditStatus, hasSubTemplate }
        })
        .filter(({ taskName }) => taskName.includes(params.taskName ?? ''))
      return page(rows, params, { total: rows.length })
    },
    '/app/task/addTemporaryTask': ({ params }) => {
      const device = network.deviceOf(params.devices)
      if (!device) return failure('设备不存在')
      const taskId = `KT${++count}`
      const { planName: taskName, templateId, beginTime, staffId } = params
      // The end is counted from today and not from beginTime: a cycle of 7 ends in seven days at
      // 18:00. A staffId that nobody has falls back to 8002, while staffName is kept as sent.
      work.tasks.unshift({
        id: taskId,
        taskName,
        status: 1,
        templateId,
        foundWithDev: 0,
        beginTimeFmt: `${beginTime} 08:00:00`,
        endTimeFmt: `${day(Number(params.cycle))} 18:00:00`,
        staffId: personOf(staffId)?.accountNo ?? '8002',
        staffName: params.staffName,
      })
      const { id: recordId } = work.addRecord(taskId, device)
      // hasSubTemplate goes out as the text 'true' or 'false' here, but as a boolean in the list
      // of open records.
      return answer(null, { taskId, recordId, hasSubTemplate: String(!!subTemplates[templateId]) })
    },
    '/app/getRecordHistory': ({ params }) => {
      const months = new Map<string, object[]>()
      const done = records.filter(({ deviceId, status }) => deviceId === params.deviceId && status > 2)
      for (const { id, taskId, finishedAt = '' } of done) {
        const { taskName, templateId, staffName } = work.taskOf(taskId)!
        // The first seven characters are the month: '2024-05-12 10:00:00' goes under '2024-05'. A
        // record without a finishing time falls under the empty title.
        const month = finishedAt.slice(0, 7)
        const record = { id, recordType: 1, execTime: finishedAt, staffName, taskName }
        const { tempName: templateName } = templateOf(templateId)
        months.set(month, [...(months.get(month) ?? []), { ...record, templateName }])
      }
      // A Map keeps the order of insertion, so the months come out in the order in which the
      // records first name them.
      return [...months].map(([titleTime, found]) => ({ titleTime, records: found }))
    },
    '/app/getExecRecordContent': ({ params }) => {
      const record = records.find(({ id }) => id === params.id)
      if (!record) return failure('记录不存在')
      // Content that begins with '[' is a plain JSON list; whatever else it begins with is
      // reported as packed, with overall '1'.
      const isPacked = !record.content.startsWith('[')
      return answer(record.content, { overall: isPacked ? '1' : '0' })
    },
  }
}
