/*
 * Carries one order through a worker's hands: reading it, saving its forms, keeping its sub-tasks
 * and ending it. The orders live in the world's shared list and are changed in place, whereas
 * sub-tasks are kept here by worker. `updateOrder` is the centre: `updateType` decides whether the
 * sent values end the order through `finish` or are merely saved. The dispatcher's action changes
 * an order from outside, and `checkIsChange` lets the worker's side notice it.
 */
import { formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { workOrders, shown, State, type SimOrder } from './orders.ts'
import { templates } from './templates.ts'

interface Task extends Record<string, any> {
  taskId: string
  taskTypeId: string
}

/**
 * The position gives `meterModelValue` and `manuId`; `getMeterByMeterNo` answers 'MM2' and '2',
 * the remote model, so moving entries breaks that link.
 */
const models = ['IC卡膜式燃气表 G2.5', '物联网燃气表 G4', '膜式燃气表 G2.5'].map((meterModelLabel, at) => ({
  meterModelLabel,
  meterModelValue: `MM${at + 1}`,
  manuId: String(at + 1),
  meterTypeReq: at === 1 ? 'remote' : 'local',
}))

/** What hangs at a customer's and is to be replaced; one has lost its number. */
const oldMeters = [
  { oldMeterNo: 'JB0071', oldMeterId: '8101', meterTypeReq: 'local' },
  { oldMeterNo: 'JB0072', oldMeterId: '8102', meterTypeReq: 'remote' },
  { oldMeterId: '8103', oldMeterModelDes: '皮膜表 G1.6' },
]

const dangers = [
  { value: 'D1', label: '灶具连接管老化开裂' },
  { value: 'D2', label: '私改管线' },
  { value: 'NoP_1', label: '报警器未通电' },
]

/**
 * A tag's id is its position plus 1. Orders store these ids, so new tags belong at the end.
 */
const tags = ['独居老人', '养犬', '需提前预约', '拒访']

const printed = (content: string) => ({
  content,
  position: 0,
  size: 0,
  fontstyle: 0,
  newlineNum: 1,
  cutoffline: 0,
  contenttype: 0,
})

/** One order in the hands of a worker: its record, its forms, its sub-tasks, and how it ends. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  const find = (id: unknown) => list.find((order) => order.id === String(id))
  const tasks = new Map<string, Task[]>()
  // Serves both task ids and update stamps, so task ids can skip numbers but do not repeat.
  let count = 0

  world.offer('调度员修改工单', ['id', 'description', 'status'], ({ id, description, status }) => {
    const order = find(id)
    if (!order) return
    // The counter keeps two changes apart even if `formatNow` gives the same text twice;
    // `checkIsChange` compares these stamps for equality.
    Object.assign(order, { updateTime: `${formatNow()} ${++count}` })
    if (description) order.description = description
    if (status) order.status = status
  })

  const tasksOf = (workerId: string) => {
    if (!tasks.has(workerId)) tasks.set(workerId, [])
    return tasks.get(workerId)!
  }

  function finish(order: SimOrder, values: Record<string, any>) {
    // The flag beats any status sent along; without either, the order counts as finished. The
    // fields after `values` win, so a sent `finishTime` is replaced too.
    const isSuspended = values.tp_SuspendWoFlag === '1'
    Object.assign(order, values, {
      status: isSuspended ? State.suspended : values.status || State.finished,
      finishTime: formatNow(),
    })
  }

  return {
    '/workorder/mobile/order/selectDetail': ({ params }) => {
      const order = find(params.id)
      return order ? shown(order) : failure('未查询到工单')
    },
    '/workorder/mobile/templet/show': ({ params }) => templates[params.templetType] ?? [],
    '/workorder/mobile/order/confirmReceived': ({ params }) => {
      const order = find(params.id)
      if (order) order.receiving = 1
      return null
    },
    '/workorder/mobile/order/updateOrder': ({ params }) => {
      const values = JSON.parse(params.reqJson)
      const order = find(values.id)
      if (!order) return failure('未查询到工单')
      // Applies to every `updateType`: not even a departure time is taken once the status is above
      // 250. `Number` matters because the dispatcher's status is stored just as it was sent.
      if (Number(order.status) > 250) return failure('工单已完结，请勿重复提交')
      // 0 or none ends the order, 2 stores the departure time alone, 3 saves the values and stamps
      // the start, and other types just save.
      const type = Number(params.updateType ?? 0)
      if (type === 0) finish(order, values)
      else if (type === 2) order.departureTime = values.departureTime
      else {
        // How the worker means to end the order is no state yet.
        Object.assign(order, values, { status: order.status })
        if (type === 3) order.startTime = formatNow()
      }
      return null
    },
    '/workorder/mobile/order/checkIsChange': ({ params }) => ({
      isChange: find(params.woId)?.updateTime !== params.updateTime,
    }),
    '/workorder/mobile/order/askOfTimeDelay': ({ params }) => {
      const order = find(params.id)
      if (order) order.timeDelayFlag = true
      return null
    },
    '/workorder/mobile/order/queryUserTagDict': () => ({
      list: tags.map((dictName, at) => ({ dictId: at + 1, dictName })),
    }),
    '/workorder/mobile/order/updateUserTag': ({ params }) => {
      const order = find(params.woId)
      const ids = String(params.tagIds ?? '')
      // '1,3' picks positions 0 and 2. An empty string becomes position -1, which has no tag and
      // is filtered out, so sending no ids clears the tags.
      const names = ids.split(',').map((id) => tags[Number(id) - 1])
      if (order) Object.assign(order, { tagIds: ids, tags: names.filter((name) => !!name).join(',') })
      return null
    },
    '/workorder/mobile/order/saveTimeKeepRecord': () => null,
    '/workorder/mobile/order/updateOtherPhoto': ({ params }) => {
      const order = find(params.id)
      if (order) order.otherPhoto = params.otherPhoto
      return null
    },
    '/workorder/mobile/order/printWorkorder': ({ params }) => {
      const order = find(params.woId)
      const lines = ['栖川燃气工单回执', `工单号：${order?.workorderNo}`, `用户：${order?.userName}`]
      return lines.map(printed)
    },
    '/workorder/mobile/order/unBindWoPrePayFee': ({ params }) => {
      const order = find(params.workorderId)
      // Without this id `queryFeeAmountPanel` reports a payable amount of 0 and no totals.
      if (order) order.prePayId = ''
      return null
    },
    '/workorder/mobile/task/selectList': ({ params }) => ({
      list: tasksOf(params.workerId).filter(({ taskTypeId }) => taskTypeId === params.taskTypeId),
    }),
    '/workorder/mobile/task/insert': ({ params }) => {
      // `taskId` and `createTime` come last, so values sent under these names cannot win.
      const task = { ...JSON.parse(params.reqJson), taskId: `TK${++count}`, createTime: formatNow() }
      tasksOf(task.workerId).push(task)
      return { taskId: task.taskId }
    },
    '/workorder/mobile/task/update': ({ params }) => {
      const values = JSON.parse(params.reqJson)
      const task = tasksOf(values.workerId).find(({ taskId }) => taskId === values.taskId)
      return task ? (Object.assign(task, values), null) : failure('未查询到任务')
    },
    '/workorder/mobile/task/delete': ({ params }) => {
      const list = tasksOf(params.workerId)
      // Puts a new array in the map, so a list fetched earlier through `tasksOf` no longer
      // follows. An unknown task id changes nothing.
      tasks.set(
        params.workerId,
        list.filter(({ taskId }) => taskId !== params.taskId),
      )
      return null
    },
    '/datasource/checkSafeCheckProductOpen': () => ({
      isOpensafeCheck: true,
      safecheckType: 'cloudSafecheck',
    }),
    '/datasource/problemsChoseList': ({ params }) =>
      find(params.woId)?.channelResource === 6 ? dangers : [],
    '/datasource/meter/getMeterByModelId': ({ params: { meterTypeReq } }) =>
      meterTypeReq ? models.filter((model) => model.meterTypeReq === meterTypeReq) : models,
    '/datasource/meter/getMeterByUser': ({ params }) => (params.changeFlag ? oldMeters : []),
    '/datasource/meter/getMeterByMeterNo': ({ params }) =>
      /^QC\d+$/.test(params.meterNo)
        ? { meterNo: params.meterNo, meterModelId: 'MM2', manuId: '2', lastNum: 0 }
        : { returnCode: '0000', returnMessage: '操作成功！' },
  }
}
