/*
 * Answers the requests on project items and on the task records that belong to them. Its handlers
 * change the shared Projects object, so an item finished here is counted by the statistics in
 * process.ts. updateFinish takes an item from open to finished, and the action offered to the
 * world opens it again as rejected. Giving back and redeploying both simply remove items from the
 * list.
 */
import { groups, people } from '../staff.ts'
import { page } from '../pages.ts'
import { formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { FINISHED, OPEN, projectsOf, type Item } from './projects.ts'
import { templates } from './templates.ts'

/**
 * rejectCount must be 0 or 1, as a missing one matches no item. The telephone must be equal, while
 * contact and address match in part. The end date is compared with the first ten characters of
 * dispatchTime: with its time the string would sort after the bare date, and the last day would
 * drop out.
 */
const matches = (item: Item, params: Record<string, any>) =>
  String(item.rejected ? 1 : 0) === String(params.rejectCount) &&
  (!params.nodeType || String(item.nodeType) === params.nodeType) &&
  (!params.nodeTypes || params.nodeTypes.split(',').includes(String(item.nodeType))) &&
  (!params.userName || item.values.contact.includes(params.userName)) &&
  (!params.address || item.address.includes(params.address)) &&
  (!params.telephone || item.telephone === params.telephone) &&
  (!params.startDispatchTime || item.dispatchTime >= params.startDispatchTime) &&
  (!params.endDispatchTime || item.dispatchTime.slice(0, 10) <= params.endDispatchTime)

const rowOf = ({ values: _values, state: _state, rejected: _rejected, ...row }: Item) => row

/** Project items from the crew's list to their end, and the records that belong to them. */
export const server: SimServer = (world) => {
  const projects = projectsOf(world)
  const leave = (ids: unknown[]) => {
    projects.items = projects.items.filter(({ id }) => !ids.map(Number).includes(id))
  }
  // Well above the ids of the first task records, which run from 7010 to 7140.
  let lastId = 50_000

  world.offer('审核驳回工程', ['id', 'remark'], ({ id, remark }) => {
    const item = projects.item(id)
    if (!item) return
    // finishTime stays on the item, so the statistics rely on state to leave a reopened item out.
    Object.assign(item, { state: OPEN, rejected: true, auditTime: formatNow(), auditRemark: '请核对备注' })
    item.values.remark = remark
  })

  return {
    '/eng/mobile/projectItem/selectList': ({ params }) => {
      // Filtered without the status first, so both counts hold whichever of the two lists is asked
      // for.
      const found = projects.items.filter((item) => matches(item, params))
      const inState = (state: string) => found.filter((item) => item.state === state)
      return page(inState(params.status).map(rowOf), params, {
        unFinishCount: inState(OPEN).length,
        finishedCount: inState(FINISHED).length,
      })
    },
    '/eng/mobile/projectItem/selectDetail': ({ params }) => {
      const item = projects.item(params.id)
      if (!item) return failure('任务不存在或已被收回')
      const { id, projectId, chargeFlag, values } = item
      return { ...values, id, projectId, chargeFlag, needAudit: 1 }
    },
    '/eng/mobile/projectItem/updateFinish': ({ params }) => {
      const { id, ...values } = JSON.parse(params.reqJson)
      const item = projects.item(id)
      if (!item || item.state === FINISHED) return failure('任务已结单，请勿重复提交')
      Object.assign(item, { state: FINISHED, rejected: false, finishTime: formatNow() })
      // The form sends its tasks as one text: 'T1|T2' becomes ['T1', 'T2'], and an empty or
      // missing one becomes an empty array. The array comes last to replace the text among the
      // values.
      Object.assign(item.values, values, {
        taskIds: String(values.taskIds ?? '')
          .split('|')
          .filter(Boolean),
      })
      return null
    },
    '/eng/mobile/projectItem/giveBack': ({ params }) => leave([params.id]),
    '/eng/mobile/projectItem/giveBackV2': ({ params }) => leave([JSON.parse(params.reqJson).id]),
    '/eng/mobile/projectItem/batchRedeploy': ({ params }) => leave(params.ids.split(',')),
    '/eng/mobile/organization/queryDealUserList': () =>
      groups[2].members.map((id) => ({
        value: id,
        label: people.find(({ accountNo }) => accountNo === id)!.userName,
      })),
    '/eng/mobile/templet/show': ({ params }) => templates[params.templetType] ?? failure('未找到模板'),

    '/eng/mobile/task/selectList': ({ params }) => ({
      list: projects.tasks.filter(
        (task) =>
          task.projectItemId === Number(params.projectItemId) && task.taskTypeId === params.taskTypeId,
      ),
    }),
    '/eng/mobile/task/save': ({ params }) => {
      const task = JSON.parse(params.reqJson)
      projects.tasks.push({ ...task, id: ++lastId, projectItemId: Number(task.projectItemId) })
      return null
    },
    '/eng/mobile/task/update': ({ params }) => {
      const changed = JSON.parse(params.reqJson)
      const task = projects.tasks.find(({ id }) => id === changed.id)
      if (!task) return failure('记录不存在')
      // Keeps the numeric projectItemId, since selectList compares it strictly and would lose the
      // record if the form sent it as text.
      Object.assign(task, changed, { projectItemId: task.projectItemId })
      return null
    },
    '/eng/mobile/task/delete': ({ params }) => {
      projects.tasks = projects.tasks.filter(({ id }) => id !== Number(params.id))
      return null
    },
  }
}
