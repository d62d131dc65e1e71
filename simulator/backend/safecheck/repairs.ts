/*
 * Keeps the dangers left open by inspections and takes in what was done about them. Each repair
 * holds its problems as a tree of parents and children; full joins it with its customer at each
 * request, so the stored repair has no customer data beyond the userNo. Submitting a rectification
 * writes the answers into the tree, adds a history entry and closes the repair. Supervision and
 * transfers work on the same shared repairs.
 */
import { page } from '../pages.ts'
import { people } from '../staff.ts'
import { day, formatNow } from '../time.ts'
import { households, type Household } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { metersOf } from './inspections.ts'

type Row = Record<string, any>

/**
 * A third value, 0, is set when a repair is handed to others; problem/page then lists it neither
 * as open nor as done.
 */
const OPEN = 1
const DONE = 2
const SEARCHED = ['userName', 'userNo', 'maxHiddenDangerLevelKey', 'areaId', 'housingEstateId', 'addressDesc']
/**
 * The empty first entry makes the level, which starts at 1, its own index. PROCESS_STATES works
 * the same way.
 */
const LEVELS = ['', '重大', '较大', '一般']
const PROCESS_STATES = ['', '已整改', '未按照要求完成整改', '无法入户', '拒绝整改']

/**
 * Fields in more win over the defaults, because they are spread last.
 */
const problem = (problemId: string, objectId: string, parentId: string, more: Row): Row => ({
  problemId,
  objectId,
  parentId,
  finishState: OPEN,
  changedWay: '2',
  nextRectDate: day(7),
  recordPhotoList: [],
  remark: '',
  ...more,
})
const hose = (id: string, more: Row = {}) =>
  problem(id, '1101', '11', { descString: '灶具连接管', editType: 2, objectSubVal: '老化开裂', ...more })
const valve = (id: string) =>
  problem(id, '1301', '13', { descString: '表前阀', editType: 0, objectSubVal: '异常' })

/** The households whose dangers are open, with what makes some of them worth opening. */
export function repairs(): Row[] {
  return households()
    .slice(0, 16)
    .map((customer, at) => {
      // Ids run from 81001 to 81016 at most. Others rest on them: withCustomer blanks the mobile
      // of 81006, and a problem's id is this one with a digit added, such as 810011 for the first
      // hose and 810012 for the valve.
      const taskRecordId = String(81_001 + at)
      const stove = [hose(`${taskRecordId}1`)]
      // Two stoves with the same danger.
      if (at === 2) stove.push(hose(`${taskRecordId}3`, { objectSubVal: '超过两米' }))
      // Goes round 1, 2, 3: the first household gets 1 (重大), the third 3 (一般), the fourth 1 again.
      const level = (at % 3) + 1
      const isDone = at >= 14
      // The two closed repairs need their problem finished as well, or the tree would contradict
      // the handleState.
      if (isDone) Object.assign(stove[0], { finishState: 2, appFinishPhotos: [] })
      return {
        taskRecordId,
        processId: `RP${taskRecordId}`,
        userNo: customer.userNo,
        handleState: isDone ? DONE : OPEN,
        auditState: at === 4 ? 3 : 1,
        processState: at === 1 ? '2' : '',
        nextRectDate: at === 1 ? day(-3) : day(at),
        time: `${day(-20)} 10:20:00`,
        execPhotoList: [],
        maxHiddenDangerLevelKey: level,
        maxHandleLevelVal: LEVELS[level],
        sysUserId: people[0].accountNo,
        planName: '明湖苑年度安检',
        problemList: [
          { objectId: '11', objectName: '灶具', childNodeList: stove },
          ...(at % 2 && !isDone
            ? [{ objectId: '13', objectName: '燃气表与管道', childNodeList: [valve(`${taskRecordId}2`)] }]
            : []),
        ],
        historyList: [],
        transfers: [],
      }
    })
}

/**
 * Gives a new object and leaves out the transfers, which have a route of their own. The problem
 * and history lists inside are still those of the stored repair.
 */
const withCustomer = ({ transfers: _transfers, ...repair }: Row, customer: Household) => ({
  ...repair,
  itemType: 2,
  userName: customer.userName,
  mobile: repair.taskRecordId === '81006' ? '' : customer.mobile,
  telephone: customer.telephone,
  contactTel: customer.telephone,
  addressDesc: customer.addressDesc,
  addressId: customer.addressId,
  areasId: customer.areasId,
  areaId: customer.areasId,
  housingEstateId: customer.housingEstateId,
  userTypeId: customer.userType,
  majorFlag: customer.userType === '2',
  lastLatitude: customer.lat,
  lastLongitude: customer.lng,
  meterNo: customer.meters[0]?.meterNo ?? '',
  meterList: metersOf(customer),
})

/** What stays in the history of a rectification. */
function historyEntry(repair: Row, body: Row) {
  // Keyed by text, so that an answer is found whether its problemId came as a number or a string.
  const answers = new Map<string, Row>(body.problemList.map((entry: Row) => [String(entry.problemId), entry]))
  // Children are copied with their answers on top, so later changes to the tree don't alter the
  // history. A problem without an answer, or with a finishState other than 2, is written down as
  // 待整改. An unknown processState gives an empty text.
  return {
    handleTime: formatNow(),
    processStateVal: PROCESS_STATES[Number(body.processState)] ?? '',
    nextRectDate: body.nextRectDate,
    photoList: body.photoList,
    remark: body.remark,
    signature: body.signature === 'false' ? '拒绝签名' : body.signature,
    signatureType: body.signatureType,
    problemList: repair.problemList.flatMap(({ objectName, childNodeList }: Row) =>
      childNodeList.map((child: Row) => ({
        ...child,
        ...answers.get(child.problemId),
        parentProblemName: objectName,
        finishStateVal: String(answers.get(child.problemId)?.finishState) === '2' ? '已整改' : '待整改',
        changedWayVal: '限期整改',
      })),
    ),
  }
}

/**
 * Writes the answers into the stored children, wherever they hang in the tree. Ids that match no
 * child are skipped. A field missing from an answer is set to undefined and doesn't keep its old
 * value.
 */
function takeAnswers(repair: Row, body: Row) {
  const children: Row[] = repair.problemList.flatMap(({ childNodeList }: Row) => childNodeList)
  for (const { problemId, finishState, appFinishPhotos, handleRemark } of body.problemList) {
    const child = children.find((one) => one.problemId === problemId)
    if (child) Object.assign(child, { finishState, appFinishPhotos, handleRemark })
  }
}

/**
 * Numbers the words from 1, so the value sent back for 部分整改 is 2.
 */
const enumOf = (texts: string) => texts.split(' ').map((message, at) => ({ value: at + 1, message }))

/** Dangers that are put right after an inspection, and the supervisors who look at that. */
export const server: SimServer = (world) => {
  const all = world.share(repairs)
  const customers = world.share(households)
  const find = (id: unknown) => all.find(({ taskRecordId }) => taskRecordId === String(id))
  const full = (repair: Row): Row =>
    withCustomer(
      repair,
      customers.find(({ userNo }) => userNo === repair.userNo)!,
    )
  const detail = ({ params }: { params: Row }) => {
    const repair = find(params.taskRecordId)
    return repair ? full(repair) : failure('整改记录不存在')
  }
  // A row must contain each given param as text; absent or empty ones don't count. It has to run
  // on the result of full, since names and addresses aren't in the stored repair.
  const matches = (params: Row, keys: string[]) => (row: Row) =>
    keys.every((key) => !params[key] || String(row[key] ?? '').includes(params[key]))

  return {
    '/safecheck/mobile/problem/page': ({ params }) => {
      const rows = all.filter(({ handleState }) => String(handleState) === String(params.handleState))
      const found = rows.map(full).filter(matches(params, [...SEARCHED, 'meterNo', 'telephone']))
      return page(found, params)
    },
    '/safecheck/mobile/problem/detail': detail,
    '/safecheck/mobile/problem/inspect/detail': detail,
    '/safecheck/mobile/problem/inspect/rectificationEnumList': () => ({
      inspectStatusEnum: enumOf('已督查 未能督查'),
      inspectStatusEnumDesc: '督查情况',
      rectificationWayEnum: enumOf('现场督查 电话督查'),
      rectificationWayEnumDesc: '督查方式',
      rectificationProcessResultEnum: enumOf('全部整改 部分整改 未整改'),
      rectificationProcessResultEnumDesc: '督查结果',
    }),
    '/safecheck/mobile/problem/process': ({ params }) => {
      const body = JSON.parse(params.reqJson)
      const repair = find(body.taskRecordId)
      if (!repair) return failure('整改记录不存在')
      // A second submission is refused before anything changes; it would otherwise overwrite the
      // answers and add another history entry.
      if (repair.handleState === DONE) return failure('该记录已处理')
      takeAnswers(repair, body)
      // The newest entry comes first.
      repair.historyList.unshift(historyEntry(repair, body))
      const { processState, nextRectDate, photoList, remark, signature, signatureType, costTime, execTime } =
        body
      Object.assign(repair, { processState, photoList, remark, signature, signatureType, costTime, execTime })
      // Without a next date, today's is stored.
      Object.assign(repair, { handleState: DONE, nextRectDate: nextRectDate || day() })
      return null
    },
    '/safecheck/mobile/problem/inspect/submit': ({ params }) => {
      const body = JSON.parse(params.reqJson)
      const repair = find(body.taskRecordId)
      if (!repair) return failure('整改记录不存在')
      takeAnswers(repair, body)
      // The order must follow rectificationProcessResultEnum, whose values start at 1. Result 2
      // gives 部分整改; 0 or none falls through to 未能督查 below.
      const lastInspectResult = ['', '全部整改', '部分整改', '未整改'][
        Number(body.problemRectificationProcessResult)
      ]
      Object.assign(repair, {
        lastInspectResult: lastInspectResult || '未能督查',
        lastInspectTime: formatNow(),
      })
      return null
    },
    '/safecheck/mobile/problem/turnSysUser': ({ params }) => {
      const names = people.filter(({ accountNo }) => params.turnSysUserId.split(',').includes(accountNo))
      for (const id of params.taskRecordIds.split(',')) {
        const repair = find(id)
        if (!repair) continue
        // The number of earlier transfers makes the id distinct: 81003-0, then 81003-1.
        repair.transfers.push({
          id: `${id}-${repair.transfers.length}`,
          createUserName: people[0].userName,
          sysUserName: names.map(({ userName }) => userName).join('、'),
          createTime: formatNow(),
        })
        repair.sysUserId = params.turnSysUserId
        // The first of the staff stands for the user who hands over. If he isn't among the
        // receivers, the repair leaves his lists of open and done ones.
        if (!params.turnSysUserId.split(',').includes(people[0].accountNo)) repair.handleState = 0
      }
      return null
    },
    '/safecheck/mobile/problem/turnRecordList': ({ params }) => find(params.taskRecordId)?.transfers ?? [],
    '/safecheck/mobile/problem/needInspectUserInfoList': ({ params }) => {
      // The position is taken before the search filters, so showInspect stays with the same repair
      // whatever is searched for: it is false for the 4th, 9th and 14th.
      const rows = all.map((repair, at) => ({
        ...full(repair),
        problemProcessResult: repair.handleState === DONE ? '已整改' : '待整改',
        showInspect: at % 5 !== 3,
        lastSafeCheckTimeInspect: repair.time,
      }))
      return page(
        rows.filter(matches(params, ['userName', 'userNo', 'mobile', 'addressDesc', 'housingEstateId'])),
        params,
      )
    },
  }
}
