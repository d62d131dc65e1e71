/*
 * Answers what a project has been through: its nodes, task types, budget, history and finished
 * counts. Nodes and budget are fixed samples, while history and statistics read the shared
 * Projects items at each request and so follow what items.ts changes.
 */
import { people } from '../staff.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { FINISHED, projectsOf } from './projects.ts'
import { CONSTRUCTION, SURVEY, taskTypes } from './templates.ts'

/**
 * The order is the order of the work, and NOW and the handler below refer to places in it. A node
 * without a third value has no form to show.
 */
const PROCESS: [nodeType: number, nodeName: string, showTempletType?: number][] = [
  [101, '勘察设计', SURVEY],
  [104, '预算评估'],
  [105, '管道施工', CONSTRUCTION],
  [105, '管道施工', CONSTRUCTION],
  [108, '竣工归档'],
]
/**
 * An index into PROCESS, not a node type: 0 and 1 are finished, 2 is under way, and 3 and 4 have
 * no details yet.
 */
const NOW = 2

/**
 * Built once on load. Every third item is labour and has no materials; the item at 3 has quantity
 * 4 and a total of 240.
 */
const budget = {
  startTime: `${day(-9)} 09:00`,
  endTime: `${day(-8)} 17:30`,
  costTime: '3天',
  remark: '需物业配合开启管道井',
  items: Array.from({ length: 12 }, (_, at) => ({
    feeTypeName: ['管材', '阀门', '人工'][at % 3],
    quantity: at + 1,
    unit: '项',
    totalCost: (at + 1) * 60,
    stuffs:
      at % 3 === 2
        ? []
        : [{ name: 'PE管 DN32', quantity: at + 1, unit: '米', price: 60, totalCost: (at + 1) * 60 }],
  })),
}

/** What went on in a project, and how much of it there is. */
export const server: SimServer = (world) => {
  const projects = projectsOf(world)
  return {
    '/eng/mobile/process/selectList': ({ params }) =>
      PROCESS.map(([nodeType, nodeName, showTempletType], at) => ({
        nodeType,
        nodeName,
        showTempletType,
        selected: at === NOW,
        // The second of two nodes with one name belongs to another item.
        projectItemId: at === 3 ? projects.items[0].id : Number(params.id),
        detailList:
          at > NOW
            ? []
            : [
                {
                  acceptPerson: people[at + 1].userName,
                  description: at === NOW ? '正在施工' : '已完成，资料齐全',
                  startTime: `${day(at - 6)} 09:00`,
                  endTime: at === NOW ? '' : `${day(at - 5)} 16:40`,
                  cost: at === NOW ? '' : '1天7小时40分钟',
                },
              ],
      })),
    '/eng/mobile/projectItem/taskOptionValue': () =>
      taskTypes
        .filter(({ templetType }) => templetType)
        .map(({ label, value, templetType }) => ({ templetType, typeId: value, typeName: label })),
    '/eng/mobile/budget/selectList': () => [budget],
    // The order server answers the same path to its own product.
    '/engineering/workorder/mobile/order/selectHistoryList': () => ({
      list: projects.items
        .slice(0, 5)
        .map(({ values: _values, state: _state, rejected: _rejected, ...row }, at) => ({
          ...row,
          finishTime: at ? `${day(-200 * at)} 15:20` : '',
        })),
    }),
    '/eng/mobile/projectItem/statistics': ({ params }) => {
      // Both ends of the range count, as dates are compared as text. An item without a finishTime
      // gets an empty date.
      const finished = projects.items.filter(({ state, finishTime = '' }) => {
        const date = finishTime.slice(0, 10)
        return state === FINISHED && date >= params.startFinishTime && date <= params.endFinishTime
      })
      // Names come from all items, finished or not, so a node with nothing finished is still
      // listed with 0.
      const names = [...new Set(projects.items.map(({ nodeName }) => nodeName))]
      const count = (name: string) => finished.filter(({ nodeName }) => nodeName === name).length
      return {
        total: finished.length,
        list: names.map((nodeTypeName) => ({ nodeTypeName, count: count(nodeTypeName) })),
      }
    },
  }
}
