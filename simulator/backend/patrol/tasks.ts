/*
 * Serves the task list, the details of a task and its changes of state, along with the people,
 * groups and templates to choose from. startTask takes a task from 1 to 2, and finishTask sets it
 * to 3 from whatever state it is in. Progress is never stored on a task: it is worked out from
 * points or records for each answer. Lists of records leave out the filled-in content.
 */
import { page } from '../pages.ts'
import { groups, people, personOf } from '../staff.ts'
import { day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { subTemplates, templateOf, templates } from './templates.ts'
import { issueSpots } from './issues.ts'
import { patrolWork, type SimTask } from './work.ts'

const STATES: Record<number, string> = { 1: '待执行', 2: '执行中', 3: '已完成' }
const RECORD_STATES: Record<number, string> = { 1: '未执行', 2: '执行中', 3: '已执行', 4: '已执行' }

/** Two digits stand for either state. */
const fits = (status: number, asked: unknown) => !asked || String(asked).includes(String(status))

/** Tasks from the list to the closing remark. */
export const server: SimServer = (world) => {
  const work = world.share(patrolWork)

  // Makes a copy, so the computed progress and names never end up in the stored task.
  const shown = (task: SimTask) => {
    const { tempName: templateName, templateType } = templateOf(task.templateId)
    return { ...task, ...work.progress(task), templateName, templateType, statusDesc: STATES[task.status] }
  }
  return {
    '/app/pageTaskList': ({ params }) => {
      // Only tasks of 8002 are listed, so one that is handed to somebody else through asign drops
      // out. An empty filter lets every task pass, and devices has to equal the device id of one
      // of the task's records.
      const mine = work.tasks.filter((task) => {
        const { tempNameEn } = templateOf(task.templateId)
        const records = work.records.filter(({ taskId }) => taskId === task.id)
        return (
          task.staffId === '8002' &&
          (!params.templateId || task.templateId === params.templateId) &&
          (!params.tempNameEn || tempNameEn === params.tempNameEn) &&
          (!params.taskName || task.taskName.includes(params.taskName)) &&
          (!params.devices || records.some(({ deviceId }) => deviceId === params.devices))
        )
      })
      // Counted before the status filter, so the three figures stay the same whichever state is
      // asked for. With the starting data they are 6, 2 and 2; asking for '12' then gives a total
      // of 8.
      const count = (status: number) => mine.filter((task) => task.status === status).length
      const rows = mine.filter(({ status }) => fits(status, params.status))
      const args = { total: rows.length, todo: count(1), underWay: count(2), finished: count(3) }
      return page(rows.map(shown), params, args)
    },
    '/app/staffList': () =>
      people
        .filter(({ department }) => department === 'D02')
        .map(({ accountNo: staffId, userName: staffName }) => ({ staffId, staffName })),
    '/app/groupList': () =>
      groups.map(({ id, name: groupName, members }) => ({
        id,
        groupName,
        staffId: members.join(','),
        staffName: members.map((member) => personOf(member)!.userName).join(','),
      })),
    '/app/asign': ({ params }) => {
      const task = work.taskOf(params.taskId)
      if (!task) return failure('任务不存在')
      // Only the person changes; status, points and records stay as they are.
      Object.assign(task, { staffId: params.toStaffId, staffName: params.toStaffName })
    },
    '/app/getTaskRelevantInfoById': ({ params }) => {
      const task = work.taskOf(params.id)
      if (!task) return failure('任务不存在')
      const patrolTemplate = templateOf(task.templateId)
      const records = work.records.filter(({ taskId }) => taskId === task.id)
      const points = work.points.filter(({ taskId }) => taskId === task.id)
      const devices = records.map(({ deviceId }) => work.network.deviceOf(deviceId))
      // A task without points gets null for them, not an empty list. Devices are listed only for a
      // task that names them, one for each record and in the same order.
      return {
        patrolTask: { ...shown(task), teamName: '城东片区' },
        hasSubTemplate: work.hasSubTemplate(task),
        patrolTemplate,
        patrolPointDetails: points.length ? points : null,
        records: records.map(({ content: _answers, ...record }) => record),
        devBaseVos: task.foundWithDev === 0 ? devices : [],
        issues: issueSpots(work.issues),
      }
    },
    '/app/startTask': ({ params }) => {
      const task = work.taskOf(params.id)
      // The optional chaining lets an unknown task fail here too, with the same message as one
      // that has already begun.
      if (task?.status !== 1) return failure('任务已开始')
      task.status = 2
    },
    '/app/finishTask': ({ params }) => {
      const task = work.taskOf(params.id)
      if (!task) return failure('任务不存在')
      const { notDoneCount } = work.progress(task)
      // An unforced refusal changes nothing, so the same request can be sent again with force. K1
      // starts with three open points and reports 3 the first time. Forcing closes the task but
      // leaves its points and records open.
      if (notDoneCount && params.force !== 'true')
        return failure(`还有${notDoneCount}项未完成，确认完成任务？`, '201009')
      Object.assign(task, { status: 3, finishTime: `${day()} 17:00:00`, remark: params.remark })
    },
    '/app/task/addRemark': ({ params }) => {
      const task = work.taskOf(params.id)
      if (!task) return failure('任务不存在')
      task.remark = params.remark
    },
    '/app/record/pageRecordList': ({ params }) => {
      const task = work.taskOf(params.taskId)
      const rows = work.records
        .filter(({ taskId, status }) => taskId === params.taskId && fits(status, params.status))
        .map(({ content: _content, ...record }) => {
          // finishPatrol also makes records for pipes, so a device may not be found here; its type
          // and address are then undefined.
          const device = work.network.deviceOf(record.deviceId)
          return {
            ...record,
            deviceTypeDesc: device?.deviceTypeDesc,
            deviceAddress: device?.address,
            statusDesc: RECORD_STATES[record.status],
            hasSubTemplate: !!task && work.hasSubTemplate(task),
            templateName: task && templateOf(task.templateId).tempName,
          }
        })
      return page(rows, params, { total: rows.length })
    },
    '/app/record/getRecordAuditHistory': () => ({
      auditName: '高野',
      auditStatusDesc: '驳回',
      auditRemark: '出口压力与现场照片不符，请重新检查',
      auditTime: `${day(-1)} 09:30:00`,
    }),
    '/app/templateList': () => templates.map(({ content: _content, ...template }) => template),
    '/app/subTemplateList': ({ params }) => subTemplates[params.id] ?? [],
    '/app/getJurisdiction': () => ({ showCreatTask: true, showCreatEvent: true, showTips: true }),
  }
}
