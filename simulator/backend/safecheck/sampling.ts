/*
 * Simulates second checks on finished inspections: two tasks own sixteen sampled records, and each
 * record carries a status that moves from open through toConfirm to appealed or confirmed. The
 * records are built when server is called and live in its closure, so the lists, the detail and
 * both save calls work on the same objects. saveCheckResult writes the outcome and sets toConfirm;
 * saveEvaluate writes the reply to it and picks the closing status. Lists and counts are worked
 * out from the records at every request, so a save shows in the next answer.
 */
import { page } from '../pages.ts'
import { people } from '../staff.ts'
import { day, formatNow } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'

type Row = Record<string, any>

/**
 * The order of the numbers matters: isDone takes everything above open as checked, and
 * querySelfList reaches a status by adding 1 to its query type.
 */
const State = { open: 1, toConfirm: 2, appealed: 3, confirmed: 4 }
const RESULTS = ['', '合格', '照片不清', '漏检隐患', '与现场不符']
const EVALUATIONS = ['', '认可', '申诉']
const APPEALED = '2'

const tasks = [
  { id: 'SP1', taskName: '明湖苑安检质量抽检', taskCycle: '每月' },
  { id: 'SP2', taskName: '东篱小区复核', taskCycle: '单次' },
]

/**
 * Takes the household at the same position, so the town must have at least sixteen. Position 7,
 * for example, becomes SS8 of task SP1 with taskRecordId 70008 and time 10:17; positions from 12
 * on belong to SP2.
 */
const sampled = (at: number, ssctrStatus: number): Row => {
  const customer = households()[at]
  return {
    ssctrId: `SS${at + 1}`,
    taskId: at < 12 ? 'SP1' : 'SP2',
    ssctrStatus,
    evaluateCode: '',
    taskRecordId: String(70_001 + at),
    userNo: customer.userNo,
    userName: customer.userName,
    addressDesc: customer.addressDesc,
    safecheckStateDesc: '正常',
    sysUserName: people[2].userName,
    execTime: `${day(-9)} 10:${10 + at}:00`,
    safePhotos: '[]',
    photos: '[]',
    taskRecordInfo: {
      safecheckStateName: '正常',
      remark: '用气正常，已讲解安全常识',
      execTime: `${day(-9)} 10:${10 + at}:00`,
      photoList: [],
      problemList: [],
      deviceCollectionRecordList: [],
    },
  }
}

/** Finished inspections that are looked at once more. */
export const server: SimServer = () => {
  // Positions 7 and 15 start as toConfirm, so SP1 begins with 1 of 12 records done and SP2 with 1
  // of 4.
  const all = Array.from({ length: 16 }, (_, at) => sampled(at, at % 8 === 7 ? State.toConfirm : State.open))
  for (const one of all.filter(({ ssctrStatus }) => ssctrStatus === State.toConfirm)) {
    Object.assign(one, {
      resultsCodeDesc: RESULTS[2],
      remark: '表具照片看不清',
      operator: people[3].userName,
    })
    one.checkTime = `${day(-1)} 11:00:00`
  }
  const find = (id: unknown) => all.find(({ ssctrId }) => ssctrId === id)
  // A blank or absent filter lets every row through; those filled in must all be contained in
  // their field.
  const matches = (params: Row) => (row: Row) =>
    ['userNo', 'userName', 'addressDesc'].every((key) => !params[key] || row[key].includes(params[key]))
  const isDone = ({ ssctrStatus }: Row) => ssctrStatus > State.open

  return {
    '/safecheck/mobile/spotCheckTask/querySelfList': ({ params }) => {
      const rows = tasks
        .filter(({ taskName }) => taskName.includes(params.taskName ?? ''))
        .map((task) => {
          const own = all.filter(({ taskId }) => taskId === task.id)
          const execCount = own.filter(isDone).length
          return { ...task, startTime: day(-3), statusDesc: '执行中', totalCount: own.length, execCount }
        })
      // This list is asked for by the rows that the screen holds.
      return page(
        rows,
        { startNum: params.pageNum, pageSize: params.pageSize },
        { pageNum: Number(params.pageNum) },
      )
    },
    '/safecheck/mobile/spotCheckTask/record/queryList': ({ params }) => {
      const rows = all.filter(
        (row) => row.taskId === params.taskId && isDone(row) === (params.checkFinished === '1'),
      )
      return page(rows.filter(matches(params)), params)
    },
    '/safecheck/mobile/spotCheckTask/record/querySelfList': ({ params }) => {
      // The type counts from 1 for toConfirm: '1' gives status 2, '2' appealed and '3' confirmed.
      const rows = all.filter(({ ssctrStatus }) => ssctrStatus === Number(params.appSelfQueryType) + 1)
      return page(rows.filter(matches(params)), params)
    },
    '/safecheck/mobile/spotCheckTask/record/queryRecordDetail': ({ params }) => {
      const found = find(params.checkTaskRecordId)
      if (!found) return failure('抽检记录不存在')
      const { ssctrStatus } = found
      return {
        ...found,
        isCheckFlag: ssctrStatus === State.open,
        isVerifyFlag: ssctrStatus === State.toConfirm,
      }
    },
    '/safecheck/mobile/spotCheckTask/record/saveCheckResult': ({ params }) => {
      const { id, resultsCode, remark, photoList } = JSON.parse(params.reqJson)
      const found = find(id)
      if (!found) return failure('抽检记录不存在')
      Object.assign(found, {
        ssctrStatus: State.toConfirm,
        resultsCodeDesc: RESULTS[Number(resultsCode)],
        remark,
        photos: JSON.stringify(photoList),
        operator: people[0].userName,
        checkTime: formatNow(),
      })
      return null
    },
    '/safecheck/mobile/spotCheckTask/record/saveEvaluate': ({ params }) => {
      const { id, evaluateCode, evaluateRemark } = JSON.parse(params.reqJson)
      const found = find(id)
      if (!found) return failure('抽检记录不存在')
      // The code is compared as a string: '2' leads to appealed, whatever else to confirmed.
      Object.assign(found, {
        ssctrStatus: evaluateCode === APPEALED ? State.appealed : State.confirmed,
        evaluateCode,
        evaluateCodeDesc: EVALUATIONS[Number(evaluateCode)],
        evaluateRemark,
        evaluateOperator: people[0].userName,
        evaluateTime: formatNow(),
      })
      return null
    },
  }
}
