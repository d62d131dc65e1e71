/*
 * Answers the statistics screens from two sources: invented plans, fixed once per world, and the
 * visits of that world, counted anew at each request. Totals and state counts therefore move as
 * inspections are finished, while plan figures stand still. Each state's count gets twice its key
 * on top, so state 1 shows two before anything is done.
 */
import { pageInResult } from '../pages.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { visitsOf } from './inspections.ts'
import { safecheckStates } from './reference.ts'

/**
 * The message doubles as the key unless a caller passes its own, as the state counts and the two
 * durations do.
 */
const counted = (message: string, value: number | string, key = message) => ({ key, message, value })
const PLANS = '明湖苑年度安检 东篱小区年度安检 工商户季度安检 新通气户安检 老旧小区专项'.split(' ')

/** How much was inspected, by plans and by days. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  // A function rather than a list, because visits finish while the server runs.
  const done = () => visits.all.filter(({ scStatus }) => scStatus === 1)
  // The figures follow from the position. The last plan, at 22, takes name 2 of the five and the
  // year 2022, with 54 checked, 13 problems and 110 unchecked.
  const plans = Array.from({ length: 23 }, (_, at) => ({
    planId: `AP${at + 1}`,
    tenantId: '1',
    planName: `${PLANS[at % PLANS.length]}（${2026 - Math.floor(at / PLANS.length)}年）`,
    checkedCount: 120 - at * 3,
    problemCount: 14 - (at % 7),
    unCheckedCount: at * 5,
  }))
  return {
    '/safecheck/mobile/analyze/tasksTotal': () => [
      counted('任务总数', plans.length),
      counted('安检总户数', visits.all.length),
      counted('已安检', done().length),
      counted('待安检', visits.all.length - done().length),
    ],
    '/safecheck/mobile/analyze/tasksList': ({ params }) =>
      pageInResult(plans, { pageNum: params.startNum, pageSize: params.pageSize }),
    '/safecheck/mobile/analyze/tasksDetail': ({ params }) => {
      const plan = plans.find(({ planId }) => planId === params.planId)
      // Known plans have 8 to 14 problems, so the fixed shares of 3 leave a positive rest. AP1 has
      // 120 checked and 14 problems: 106 normal, then 3 and 11 by way of change, and 1, 2 and 11
      // by level.
      const problems = plan?.problemCount ?? 0
      return {
        safecheckList: [counted('正常', (plan?.checkedCount ?? 0) - problems), counted('有隐患', problems)],
        changeWayList: [counted('当场整改', 3), counted('限期整改', problems - 3)],
        hiddenDangerLevelList: [counted('重大', 1), counted('较大', 2), counted('一般', problems - 3)],
      }
    },
    '/safecheck/mobile/analyze/getPlanType': () =>
      ['计划安检', '抽样安检', '散户安检'].map((value, at) => ({ key: ['1', '2', '9'][at], value })),
    '/safecheck/mobile/analyze/visitNumAnalyze': () => [
      ...safecheckStates.map(({ key, value }) => ({
        ...counted(
          value,
          done().filter(({ safecheckState }) => safecheckState === key).length + Number(key) * 2,
          key,
        ),
        state: key,
      })),
      counted('总用时', '5小时20分', 'costTimeSum'),
      counted('平均用时', '12分', 'costTimeAvg'),
    ],
    '/safecheck/mobile/analyze/visitNumAnalyzeInMonth': () =>
      Object.fromEntries(
        [-60, -30, 0].map((offset, at) => [
          day(offset).slice(0, 7),
          [
            { message: '入户', count: 42 + at * 9 },
            { message: '到访不遇', count: 12 - at * 3 },
          ],
        ]),
      ),
    '/safecheck/mobile/analyze/visitNumAnalyzeInfo': ({ params }) =>
      visits.all.slice(0, Number(params.state) * 4).map((one) => {
        const { userNo, addressDesc } = visits.row(one)
        const safeCheckState = safecheckStates.find(({ key }) => key === params.state)?.value
        return { userNo, addressDesc, safeCheckTime: `${params.beginDate} 10:20`, safeCheckState }
      }),
  }
}
