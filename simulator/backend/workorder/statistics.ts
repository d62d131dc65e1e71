/*
 * Supplies the figures of the statistics screens and a small catalogue of heat stations. Totals by
 * state and by worker are counted from the shared orders at each request, so they follow what the
 * other handlers do to those orders. The rankings and charts are made-up series that do not depend
 * on the orders. Lists of orders and stations are filtered first and then paged.
 */
import { pageInResult } from '../pages.ts'
import { groups, people } from '../staff.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { shown, State, workOrders } from './orders.ts'

/**
 * An order that waits for its final audit already counts as done, as it does in the worker lists.
 */
const DONE = [State.finished, State.finishToAudit]
/**
 * Serves as the route and as the start of the links in the totals, so the two cannot drift apart.
 */
const LIST = '/workorder/mobile/order/statisticsList'

/**
 * Counts fall by 3 from one name to the next: three names starting at 20 get 20, 17 and 14. A long
 * list needs a high start, or the last counts turn negative. The keys in more are added to every
 * row.
 */
const ranked = (names: string[], most: number, more = {}) =>
  names.map((rankName, at) => ({ rankName, rankCount: most - at * 3, ...more }))

/**
 * Built once when the module loads. The remainders spread the states: stations 1, 8, 15 and 22 are
 * disabled, every third one from station 1 is inactive, and the last contact lies 0 to 4 days
 * back. Codes run from HS100 to HS122.
 */
const stations = Array.from({ length: 23 }, (_, at) => ({
  id: at + 1,
  deviceName: `栖川换热站${at + 1}号`,
  deviceCode: `HS${100 + at}`,
  productName: '热力站采集器',
  productCode: 'P0218',
  enableStatus: at % 7 ? 1 : 0,
  activeStatus: at % 3 ? 1 : 0,
  lastOnlineTime: `${day(-(at % 5))} 06:30:00`,
}))

/** Figures on orders, and the heat stations that the work-order server watches. */
export const server: SimServer = (world) => {
  const { list } = world.share(workOrders)
  const crews = groups.map(({ name }) => name)
  const staff = people.map(({ userName }) => userName)
  return {
    '/workorder/mobile/order/statistics': () => [
      { label: '工单总量', value: list.length, targetUrl: LIST },
      {
        label: '已完成',
        value: list.filter(({ status }) => DONE.includes(status)).length,
        targetUrl: `${LIST}?status=${State.finished}`,
      },
      {
        label: '处理中',
        value: list.filter(({ status }) => status === State.open).length,
        targetUrl: `${LIST}?status=${State.open}`,
      },
      { label: '超时', value: 0 },
    ],
    // An empty status lists every order; otherwise the code must be equal.
    [LIST]: ({ params }) =>
      pageInResult(
        list.filter(({ status }) => !params.status || status === params.status).map(shown),
        params,
      ),
    '/workorder/mobile/order/acceptPersonStatistics': () =>
      people.slice(0, 4).map(({ accountNo, userName }) => {
        // Whatever is not done counts as in progress, suspended orders included. For account 8001
        // the sample orders give a total of 11 with 2 done, hence 9 in progress and 1 of them
        // overdue.
        const own = list.filter(({ acceptPersonId }) => acceptPersonId === accountNo)
        const processedNum = own.filter(({ status }) => DONE.includes(status)).length
        return {
          acceptPersonId: accountNo,
          acceptPersonName: userName,
          totalNum: own.length,
          processedNum,
          timeOutNum: own.filter(({ timeOutDes }) => !!timeOutDes).length,
          processingNum: own.length - processedNum,
        }
      }),
    '/workorder/mobile/statistic/queryWorkRegionRanking': () => [
      { rankName: '城东片区', rankCount: 42, childList: ranked(crews, 20) },
      { rankName: '城西片区', rankCount: 25, childList: ranked(crews.slice(0, 2), 14) },
    ],
    '/workorder/mobile/statistic/queryPipeDiameterRanking': () =>
      ranked(['DN20', 'DN32', 'DN50', 'DN80'], 31),
    '/workorder/mobile/statistic/queryStuffRanking': () =>
      ranked(['灶前阀', '密封圈', '不锈钢波纹管', '自闭阀'], 60, { extend: '个' }),
    '/workorder/mobile/statistic/queryWorkloadRanking': () => ({
      rankingList: ranked(staff.slice(0, 6), 36),
      myRanking: 1,
    }),
    '/workorder/mobile/statistic/workorderTypeShow': () => [
      { rankKey: '1', rankName: '维修', childKeyList: ['11', '12'] },
      { rankKey: '2', rankName: '换表' },
    ],
    '/workorder/mobile/statistic/workorderTypeStatistic': () => [
      {
        type: '101',
        title: '工单类型',
        chartList: ['维修', '换表', '通气', '隐患整改及复查'].map((x, at) => ({ x, y: 12 - at * 2 })),
      },
      {
        type: '102',
        title: '故障原因',
        chartList: ['电池', '阀门', '管道'].map((x, at) => ({ x, y: 9 - at })),
      },
      { type: '104', title: '维修完成率', chartList: [{ x: 3, y: 4 }] },
    ],
    '/workorder/mobile/third/device/list/serath': ({ params }) => {
      const found = stations.filter(({ deviceName }) => deviceName.includes(params.deviceName))
      // The device list answers with resultData and pageNo where the other lists use list and
      // pageNum, so the page is renamed here.
      const { list: resultData, pageNum: pageNo, total } = pageInResult(found, params)
      return { resultData, pageNo, total }
    },
    '/workorder/mobile/third/device/detail/serath': () => [
      { propName: '供水温度', value: 68.2, unit: '℃' },
      { propName: '回水温度', value: 41.5, unit: '℃' },
      { propName: '瞬时流量', value: 12.4, unit: 'm³/h' },
      { propName: '运行状态', value: '正常' },
    ],
  }
}
