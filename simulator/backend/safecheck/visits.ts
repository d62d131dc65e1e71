/*
 * Opens a household's visit, takes in its results and lets them be withdrawn or the visit be
 * removed. A visit is read with a version in time, and recordProcess accepts results only if they
 * carry that same version. Saving and revoking both set a new one, so a client must load the visit
 * again before it sends once more.
 */
import { formatNow } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { finishedOf } from './finished.ts'
import { newInspection, newVersion, visitsOf } from './inspections.ts'

const CHANGED_MEANWHILE = '200041'

/** A household's record: opened and sent in. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const customers = world.share(households)

  return {
    '/safecheck/mobile/record/detail': ({ params }) => {
      const visit = visits.find(params.taskRecordId)
      if (!visit) return failure('记录不存在')
      // The presence of productCode counts, even with an empty value; without it just the
      // problemList is taken from here.
      const told = finishedOf(visit)
      // Who only looks at it is told in texts; dangers have their names everywhere.
      return 'productCode' in params
        ? { ...visits.row(visit), ...told }
        : { ...visits.record(visit), problemList: told.problemList }
    },

    /** Another product stands at this customer's door: its visit is made when it is first asked for. */
    '/safecheck/mobile/record/otherSystemUserSafe': ({ params }) => {
      // Customers without a userNo are skipped, or a request lacking one would match them.
      const customer = customers.find(({ userNo }) => userNo && userNo === params.userNo)
      if (!customer) return failure('未查询到用户')
      // The id is made from the request alone, so asking again finds the same visit instead of
      // adding a second: type A, relation 7 and user 100 give A7100.
      const taskRecordId = `${params.relateIdType}${params.relateId}${customer.userNo}`
      const known = visits.find(taskRecordId)
      const visit = known ?? newInspection(taskRecordId, '', customer.userId)
      if (!known) visits.all.push(visit)
      return visits.record(visit)
    },

    '/safecheck/mobile/recordProcess': ({ params }) => {
      const body = JSON.parse(params.reqJson)
      const visit = visits.find(body.taskRecordId)
      if (!visit) return failure('记录不存在')
      if (String(body.time) !== visit.time) return failure('数据已更新，请重新录入', CHANGED_MEANWHILE)
      const lastExecTime = formatNow()
      // Problems that already have an id keep it; others get the visit's id and their position,
      // such as X-0 for the first in visit X.
      body.problemList?.forEach((problem: Record<string, any>, at: number) => {
        problem.problemId ||= `${visit.taskRecordId}-${at}`
      })
      // This must come before the assignment below, which overwrites the earlier results. A first
      // sending, or one after a revoke, has scStatus 0 and adds no history.
      if (visit.scStatus) visit.history.push({ ...finishedOf(visit), operateTime: visit.lastExecTime })
      Object.assign(visit, {
        scStatus: 1,
        editFlag: false,
        auditState: 1,
        safecheckState: body.safecheckState,
        lastExecTime,
        time: newVersion(),
        sent: body,
      })
      return null
    },

    '/safecheck/mobile/recordRevoke': ({ params }) => {
      const visit = visits.find(params.taskRecordId)
      // An unknown visit fails here as well, and so does a second revoke, because the first clears
      // auditState.
      if (visit?.auditState !== 1) return failure('该记录已审核，不可撤回')
      Object.assign(visit, { scStatus: 0, editFlag: true, auditState: undefined, time: newVersion() })
      return null
    },

    '/safecheck/mobile/scatter/cancelRecord': ({ params }) => {
      const at = visits.all.findIndex(({ taskRecordId }) => taskRecordId === String(params.taskRecordId))
      if (at < 0) return failure('记录不存在')
      visits.all.splice(at, 1)
      return null
    },

    '/safecheck/mobile/syncUser/syncSingleUser': ({ params }) => {
      const visit = visits.all.find((one) => visits.customerOf(one).addressId === params.addressId)
      return visit ? visits.record(visit).meterList : []
    },
  }
}
