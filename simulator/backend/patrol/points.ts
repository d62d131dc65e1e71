/*
 * Answers queries about a round's points and marks a point as checked. It changes the point
 * objects held by patrolWork in place, so progress counts there follow at once.
 */
import { page } from '../pages.ts'
import { failure, type SimServer } from '../types.ts'
import { patrolWork } from './work.ts'

/** The points of a round, and the checks there. */
export const server: SimServer = (world) => {
  const { points } = world.share(patrolWork)

  return {
    '/app/queryPointDetailByTaskId': ({ params }) => {
      // Without a status Number gives NaN, which equals nothing, so the list is empty; a missing
      // name fits every point.
      const rows = points.filter(
        ({ taskId, status, name }) =>
          taskId === params.taskId && status === Number(params.status) && name.includes(params.name ?? ''),
      )
      return page(rows, params, { total: rows.length })
    },
    '/app/getPointInfoById': ({ params }) =>
      points.find(({ id }) => id === params.id) ?? failure('巡检点不存在'),
    '/app/updatePointDetail': ({ params }) => {
      const point = points.find(({ id }) => id === params.id)
      if (!point) return failure('巡检点不存在')
      const { staffAddress, staffAddressRemark, photoUrl } = params
      Object.assign(point, { status: 1, staffAddress, staffAddressRemark, photoUrl })
    },
  }
}
