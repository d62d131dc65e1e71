/*
 * Keeps a list of hidden dangers and turns chosen ones into work orders. The list starts with
 * invented records and takes in finished visits that reported problems, before each page is served
 * and before each turning. Turning marks the problems and their record, then puts an order at the
 * head of the shared order list, so the danger screens and the order screens tell the same story.
 * The two last handlers supply the choices for the form, and the type ids they give out are taken
 * apart again when an order is made.
 */
import { page } from '../pages.ts'
import { groups, personOf } from '../staff.ts'
import { day, formatNow } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { finishedOf } from './finished.ts'
import { visitsOf } from './inspections.ts'
import { makeOrder, orderTypes, workOrders } from '../workorder/orders.ts'

type Row = Record<string, any>

/**
 * Indexed by level from 1, the gravest, to 3; the blank holds place 0.
 */
const LEVELS = ['', '重大', '较大', '一般']
const DANGERS: [objectId: string, objectName: string, objectSubName: string, editType: number][] = [
  ['1101', '灶具连接管', '老化开裂', 2],
  ['1201', '烟道', '未接出室外', 4],
  ['1301', '表前阀', '异常', 0],
]
const DONE = 2

/**
 * Encoding is needed because a bare # in a colour would begin the fragment and cut the picture
 * off. The #photo.png at the end is a real fragment, so it isn't part of the image data.
 */
const photo = (fill: string) => {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><path fill="${fill}" d="M0 0h64v64H0z"/><path d="M8 40c16-24 32 16 48-8" fill="none" stroke="#fff" stroke-width="6"/></svg>`
  return `data:image/svg+xml,${encodeURIComponent(picture)}#photo.png`
}

function dangers(): Row[] {
  return households()
    .slice(0, 18)
    .map((customer, at) => {
      const taskRecordId = String(70_001 + at)
      // Positions 3, 7, 11 and 15 are done.
      const isDone = at % 4 === 3
      // A record has one to three problems: position 2 has all three and is the one already
      // turned, position 3 has one and is finished. The level follows the order, so the first
      // problem has level 1, which is why the record's highest level can be fixed at 1.
      const problemList = DANGERS.slice(0, (at % 3) + 1).map(
        ([objectId, objectName, objectSubName, editType], no) => ({
          problemId: `${taskRecordId}${no}`,
          objectId,
          taskRecordId,
          handleLevel: (no % 3) + 1,
          handleLevelVal: LEVELS[(no % 3) + 1],
          objectName,
          objectSubName,
          sortNo: no,
          editType,
          turnFlag: at === 2,
          finishState: isDone ? DONE : 1,
          finishStateDesc: isDone ? '已处理' : '未处理',
          finishUserName: isDone ? '何守田' : '',
          finishTime: isDone ? `${day(-2)} 15:20:00` : '',
          photoList: no
            ? []
            : [{ photoKey: `${taskRecordId}p`, photoUrl: photo(at % 2 ? '#8a98a8' : '#b48a64') }],
        }),
      )
      // The record counts its finish state from 0, open or done, while its problems count from 1.
      // The two must not be mixed when either is changed.
      return {
        taskRecordId,
        userName: customer.userName,
        userNo: customer.userNo,
        address: customer.addressDesc,
        telephone: customer.mobile,
        meterNo: customer.meters[0]?.meterNo,
        maxHandleLevel: 1,
        maxHandleLevelVal: LEVELS[1],
        turnState: Number(at === 2),
        finishState: Number(isDone),
        auditState: 2,
        problemList,
      }
    })
}

/** What inspections of today have found joins the list. */
function join(all: Row[], visits: ReturnType<typeof visitsOf>) {
  // Joining happens again and again on the same list, so records already there are skipped. That
  // also preserves their turned marks.
  const known = new Set(all.map(({ taskRecordId }) => taskRecordId))
  for (const visit of visits.all) {
    const { taskRecordId, scStatus, sent } = visit
    // Visits without problems must stay out, since the minimum of an empty list below would be
    // Infinity.
    if (scStatus !== 1 || !sent.problemList?.length || known.has(taskRecordId)) continue
    const { userName, userNo, addressDesc: address, mobile: telephone, meterNo } = visits.row(visit)
    // The finished form has texts in place of codes; here they get the field names that the
    // invented records use. A problem without a level counts as 3.
    const problemList = finishedOf(visit).problemList.map((problem: Row) => ({
      ...problem,
      taskRecordId,
      objectName: problem.descString,
      objectSubName: problem.objectSubVal,
      handleLevel: Number(problem.hiddenDangerLevel) || 3,
      handleLevelVal: LEVELS[Number(problem.hiddenDangerLevel) || 3],
      finishState: Number(problem.finishState),
      finishStateDesc: problem.finishStateVal,
    }))
    // The lowest number is the gravest: levels 3 and 2 give 2, shown as 较大.
    const level = Math.min(...problemList.map(({ handleLevel }: Row) => handleLevel))
    all.unshift({
      ...{ taskRecordId, userName, userNo, address, telephone, meterNo, problemList },
      ...{ maxHandleLevel: level, maxHandleLevelVal: LEVELS[level] },
      ...{ turnState: 0, finishState: 0, auditState: visit.auditState },
    })
  }
}

/** Hidden dangers, and the work orders that are made of them. */
export const server: SimServer = (world) => {
  // Made once per world and changed in place, so what has been turned stays turned between
  // requests.
  const all = dangers()
  const customers = world.share(households)
  const orders = world.share(workOrders)
  const visits = visitsOf(world)
  return {
    '/safecheck/mobile/hiddenDanger/page': ({ params }) => {
      join(all, visits)
      // The finish filter counts from 1 and the record from 0, so 2 asks for records with state 1.
      // The turn filter is compared as it is.
      const { finishState, turnFlag, addressDesc = '' } = params
      const rows = all.filter(
        (row) =>
          (!finishState || row.finishState === Number(finishState) - 1) &&
          (!turnFlag || row.turnState === Number(turnFlag)) &&
          row.address.includes(addressDesc) &&
          ['userName', 'userNo', 'meterNo', 'telephone'].every(
            (key) => !params[key] || row[key].includes(params[key]),
          ),
      )
      return page(rows, params)
    },
    '/safecheck/mobile/hiddenDanger/turnDanger': ({ params }) => {
      // Joins here as well, so a danger can be turned even if no page was asked for since the
      // visit ended.
      join(all, visits)
      const { problemList, thirdTypeId, remark } = JSON.parse(params.reqJson)
      // The first problem decides the record, so problems of another record in the same call
      // aren't found.
      const row = all.find(({ taskRecordId }) => taskRecordId === String(problemList[0]?.taskRecordId))
      const chosen = (row?.problemList ?? []).filter((problem: Row) =>
        problemList.some(({ problemId }: Row) => problemId === problem.problemId),
      )
      if (!row || !chosen.length) return failure('隐患不存在')
      // Both refusals come before the first change, so a refused call leaves no problem half
      // turned.
      if (chosen.some(({ turnFlag }: Row) => turnFlag)) return failure('所选隐患已转单，请重新选择')
      for (const problem of chosen) problem.turnFlag = true
      // One turned problem marks the whole record, yet its other problems can still be turned
      // later, because only the chosen ones are checked.
      row.turnState = 1
      const customer = customers.find(({ userNo }) => userNo === row.userNo)!
      const names = chosen.map(({ objectName }: Row) => objectName).join('、')
      // Two problems with a remark read as 灶具连接管、烟道：remark; with an empty remark the colon goes
      // too.
      const more = { description: `${names}${remark && `：${remark}`}`, workorderSourceDesc: '安检隐患' }
      // The form sends the id of a subtype, such as 3-2, and the order is made with the part
      // before the dash.
      const typeId = thirdTypeId.split('-')[0]
      orders.list.unshift(
        makeOrder(orders.list.length + 1, customer, typeId, { ...more, createTime: formatNow() }),
      )
      return null
    },
    '/safecheck/mobile/workOrder/handlerGroupList': () =>
      groups.map(({ id, name, members }) => ({
        handlerGroupId: id,
        handlerGroupName: name,
        handleUserList: members.map((accountNo) => ({
          handlerUserId: accountNo,
          handlerUserName: personOf(accountNo)?.userName,
        })),
      })),
    '/safecheck/mobile/workOrder/workOrderTypeList': () =>
      orderTypes.map(({ id, name }) => ({
        id,
        typeName: name,
        woTypes: ['上门', '加急'].map((kind, at) => ({ id: `${id}-${at + 1}`, typeName: `${name}-${kind}` })),
      })),
  }
}
