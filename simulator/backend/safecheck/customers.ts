/*
 * Makes up a customer's past inspections from his place in the list of households, so the same
 * customer gets the same history each time.
 */
import { people } from '../staff.ts'
import { day } from '../time.ts'
import { households } from '../town.ts'
import type { SimServer } from '../types.ts'
import type { SimWorld } from '../world.ts'

const FINDINGS = ['正常', '灶具连接管老化，建议更换', '正常', '燃气表前阀门关闭不严']

/** A customer's earlier inspections, one a year. */
export function earlierInspections(world: SimWorld, userNo: string) {
  // An empty number finds nobody, and a place of -1 gives no history.
  const place = world.share(households).findIndex((one) => userNo && one.userNo === userNo)
  return Array.from({ length: place < 0 ? 0 : place % 5 }, (_, year) => {
    // The customer at place 7 has two records: finding 3 a year ago, finding 0 the year before.
    const finding = FINDINGS[(place + year) % FINDINGS.length]
    return {
      execTime: `${day(-365 * (year + 1))} 09:30`,
      deptDesc: '安检一部',
      sysUserName: people[(place + year) % people.length].userName,
      safecheckDesc: finding === '正常' ? '正常' : '有隐患',
      problemDesc: finding === '正常' ? '' : finding,
    }
  })
}

export const server: SimServer = (world) => ({
  '/safecheck/mobile/user/getUserBaseScRecordList': ({ params }) => earlierInspections(world, params.userNo),
  '/safecheck/mobile/user/pullBlackUser': () => null,
})
