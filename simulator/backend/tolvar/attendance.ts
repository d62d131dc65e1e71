import { pageInResult } from '../pages.ts'
import { day } from '../time.ts'
import { people } from '../staff.ts'
import { failure, type SimRequest, type SimServer } from '../types.ts'

interface Sign {
  signTime: string
  /** Without photos the server sends an empty text. */
  photoList: { photoKey: string; photoUrl: string }[] | ''
  remark: string
  address: string
}

interface SignDay {
  signDate: string
  signDetailMap: Record<string, Sign>
  workApplyList: { applyType: number; startTime: string; endTime: string; hours: number }[]
  workHours: number
  overTimeworkHours: number
}

const STATION = '栖川市滨河路18号 城东运维站'
const SITES = ['明湖苑3栋', '枫林里7栋', '东篱小区南门', '青石巷12号', '学院街调压站']

const HOUR = 3600_000
const hoursBetween = (start: string, end: string) =>
  Math.round((new Date(end).getTime() - new Date(start).getTime()) / (HOUR / 10)) / 10

const sign = (signTime: string, address = STATION, remark = ''): Sign => ({
  signTime,
  photoList: '',
  remark,
  address,
})

type Exception = (date: string) => Partial<SignDay>

/** What was out of the ordinary, by working days back. */
const exceptions: Record<number, Exception> = {
  2: (date) => ({ signDetailMap: { 1: sign(`${date} 08:21:40`, SITES[0], '直接到现场，早高峰堵车') } }),
  4: (date) => ({
    workApplyList: [{ applyType: 2, startTime: `${date} 18:00`, endTime: `${date} 21:30`, hours: 3.5 }],
    overTimeworkHours: 3.5,
  }),
  7: (date) => ({
    signDetailMap: {},
    workApplyList: [{ applyType: 1, startTime: `${date} 08:00`, endTime: `${date} 17:30`, hours: 8 }],
  }),
  9: (date) => ({
    signDetailMap: {
      1: sign(`${date} 07:56:12`),
      3: sign(`${date} 13:02:48`, SITES[4], '下午转到调压站检修'),
    },
  }),
  12: (date) => ({ signDetailMap: { 2: sign(`${date} 17:36:05`, '', '早上忘记打卡') } }),
  16: (date) => ({
    signDetailMap: { 1: sign(`${date} 07:58:31`), 2: sign(`${date} 12:01:10`) },
    workApplyList: [{ applyType: 1, startTime: `${date} 13:30`, endTime: `${date} 17:30`, hours: 4 }],
  }),
}

function workday(date: string, back: number): SignDay {
  const minute = String(45 + ((back * 7) % 14)).padStart(2, '0')
  const signDetailMap: SignDay['signDetailMap'] = {
    1: sign(`${date} 07:${minute}:08`),
    2: sign(`${date} 17:${minute}:27`, SITES[back % SITES.length]),
  }
  return {
    signDate: date,
    signDetailMap,
    workApplyList: [],
    workHours: 10,
    overTimeworkHours: 0,
    ...exceptions[back]?.(date),
  }
}

/** The working days of about three months up to yesterday. */
function pastDays() {
  const days = new Map<string, SignDay>()
  for (let offset = -1, back = 1; offset > -95; offset--) {
    const date = day(offset)
    const isWeekend = [0, 6].includes(new Date(`${date}T12:00`).getDay())
    if (!isWeekend) days.set(date, workday(date, back++))
  }
  return days
}

const LEAVE = 1
const TYPES: Record<number, string> = { 1: '请假', 2: '加班', 3: '出差' }
const LEAVE_TYPES = ['', '事假', '病假', '年假', '调休', '婚假', '产假', '陪产假', '产检假', '丧假', '哺乳假']

/** Of an application, and of one approver's decision. */
const OPEN = 0
const REFUSED = 2
const APPROVED = 3
const DECISIONS: Record<number, string> = { 0: '待审批', 2: '已拒绝', 3: '已同意' }
const STATES: Record<number, string> = { 0: '审批中', 2: '已拒绝', 3: '已通过' }
const AGREE = '1'

interface Application {
  applyId: string
  applicant: string
  applyTime: string
  applyType: number
  applySubType?: number
  startTime: string
  endTime: string
  hours?: number | string
  days?: number | string
  reason: string
  startPlace?: string
  endPlace?: string
  charge?: number | string
  vehicle?: string
  copies: string[]
  audits: { accountNo: string; auditState: number; auditTime: string }[]
}

type Sample = [
  type: number,
  subType: number,
  start: string,
  end: string,
  long: number,
  reason: string,
  to?: string,
]

const samples: Sample[] = [
  [1, 3, '08:00', '17:30', 8, '陪孩子参加开学典礼'],
  [2, 0, '18:00', '21:30', 3.5, '枫林里中压管抢修'],
  [1, 2, '13:30', '17:30', 4, '牙痛就诊'],
  [3, 0, '08:00', '18:00', 0.42, '学习调压设备检修', '望溪门站'],
  [1, 1, '08:00', '12:00', 4, '办理房产手续'],
  [2, 0, '19:00', '22:00', 3, '夜间降压配合置换'],
  [1, 4, '08:00', '17:30', 8, '周末值班调休'],
  [2, 0, '08:30', '12:00', 3.5, '周六集中入户安检'],
  [3, 0, '07:30', '19:30', 0.5, '支援管网巡检', '青禾镇'],
]

/** Of the second approver; the first one always agrees. */
const decisions = [OPEN, OPEN, APPROVED, REFUSED, APPROVED, APPROVED, APPROVED]

/** One every third day, counted back from today. */
function sampleApplication(applicant: string, at: number): Application {
  const [applyType, applySubType, start, end, long, reason, to] = samples[at % samples.length]
  const [sent, date] = [day(-at * 3), day(1 - at * 3)]
  const auditState = decisions[at % decisions.length]
  const [approver, reader] = applicant === '8001' ? ['8002', '8005'] : ['8001', '8001']
  return {
    applyId: `A${applicant}-${at + 1}`,
    applicant,
    applyTime: `${sent} 09:10:00`,
    applyType,
    applySubType,
    startTime: `${date} ${start}`,
    endTime: `${date} ${end}`,
    ...(to
      ? { days: long, startPlace: '城东运维站', endPlace: to, charge: 86, vehicle: '公务车' }
      : { hours: long }),
    reason,
    copies: ['8004', reader],
    audits: [
      { accountNo: '8003', auditState: APPROVED, auditTime: `${sent} 10:24` },
      { accountNo: approver, auditState, auditTime: auditState === OPEN ? '' : `${sent} 16:05` },
    ],
  }
}

const nameOf = (accountNo: string) => {
  const person = people.find((one) => one.accountNo === accountNo)
  return { sysUserName: person?.userName ?? '' }
}

function stateOf({ audits }: Application) {
  if (audits.some(({ auditState }) => auditState === REFUSED)) return REFUSED
  return audits.length && audits.every(({ auditState }) => auditState === APPROVED) ? APPROVED : OPEN
}

const titleOf = ({ applicant, applyType }: Application) =>
  `${nameOf(applicant).sysUserName}的${TYPES[applyType]}申请`

/** Clocking in and out, applications and those who decide them. */
export const server: SimServer = () => {
  const books = new Map<string, Map<string, SignDay>>()
  const bookOf = ({ params: { accountNo } }: SimRequest) => {
    const book = books.get(accountNo) ?? pastDays()
    books.set(accountNo, book)
    return book
  }
  const applications = [
    ...Array.from({ length: 34 }, (_, at) => sampleApplication('8001', at)),
    ...Array.from({ length: 19 }, (_, at) => sampleApplication('8002', at)),
    ...Array.from({ length: 4 }, (_, at) => sampleApplication('8005', at * 2)),
  ].sort((a, b) => b.applyTime.localeCompare(a.applyTime))

  const colleagues = ({ params: { accountNo } }: SimRequest) =>
    people
      .filter((person) => person.accountNo !== accountNo)
      .map((person) => ({ sysUserId: person.accountNo, sysUserName: person.userName }))

  const list =
    (isListed: (application: Application, accountNo: string) => boolean) => (request: SimRequest) => {
      const { accountNo } = request.params
      const fitting = applications.filter((application) => isListed(application, accountNo))
      const { list, total } = pageInResult(fitting, request.params)
      return {
        total,
        list: list.map((application) => {
          const state = stateOf(application)
          const own = application.audits.find((audit) => audit.accountNo === accountNo)
          return {
            applyId: application.applyId,
            title: titleOf(application),
            applyDate: application.applyTime.slice(0, 10),
            applyUser: nameOf(application.applicant),
            startTime: application.startTime,
            endTime: application.endTime,
            state,
            stateDesc: STATES[state],
            auditState: own?.auditState ?? OPEN,
            auditStateDesc: DECISIONS[own?.auditState ?? OPEN],
          }
        }),
      }
    }

  return {
    '/tolvar/user/sign/currentSignInfo': (request) => bookOf(request).get(day()) ?? {},
    '/tolvar/user/sign': (request) => {
      const { signType, photoList, ...record } = JSON.parse(request.params.reqJson)
      if (!record.lat || !record.lng) return failure('缺少位置信息')
      const book = bookOf(request)
      const today = book.get(day()) ?? { ...workday(day(), 0), signDetailMap: {}, workHours: 0 }
      const { signTime, remark, address } = record
      today.signDetailMap[signType] = {
        signTime,
        remark,
        address,
        photoList: photoList.length ? photoList : '',
      }
      const { 1: start, 2: end } = today.signDetailMap
      today.workHours = start && end ? hoursBetween(start.signTime, end.signTime) : 0
      book.set(day(), today)
    },
    '/tolvar/user/sign/signMonthAnalyze': (request) => {
      const month = String(request.params.month).replace(/^(\d{4})/, '$1-')
      return [...bookOf(request).values()].filter(({ signDate }) => signDate.startsWith(month))
    },

    '/tolvar/common/user/getAuditList': colleagues,
    '/tolvar/common/user/getCopySendList': colleagues,
    '/tolvar/user/apply': ({ params }) => {
      const { auditUserId, copySendUserId, ...record } = JSON.parse(params.reqJson)
      if (!(record.startTime < record.endTime)) return failure('申请时间有误')
      const idsOf = (joined: string) => joined.split(',').filter((id) => !!id)
      applications.unshift({
        ...record,
        applyId: `B${applications.length + 1}`,
        applicant: params.accountNo,
        copies: idsOf(copySendUserId),
        audits: idsOf(auditUserId).map((accountNo) => ({ accountNo, auditState: OPEN, auditTime: '' })),
      })
    },
    '/tolvar/user/apply/list/myApply': list(({ applicant }, accountNo) => applicant === accountNo),
    '/tolvar/user/apply/list/myAudit': list(({ audits }, accountNo) =>
      audits.some((audit) => audit.accountNo === accountNo),
    ),
    '/tolvar/user/apply/list/copySendToMy': list(({ copies }, accountNo) => copies.includes(accountNo)),
    '/tolvar/user/apply/audit': ({ params }) => {
      const audit = applications
        .find(({ applyId }) => applyId === params.applyId)
        ?.audits.find(({ accountNo, auditState }) => accountNo === params.accountNo && auditState === OPEN)
      if (!audit) return failure('该申请已处理')
      audit.auditState = params.auditState === AGREE ? APPROVED : REFUSED
      audit.auditTime = `${day()} ${new Date().toTimeString().slice(0, 5)}`
    },
    '/tolvar/user/apply/detail': ({ params }) => {
      const application = applications.find(({ applyId }) => applyId === params.applyId)
      if (!application) return failure('申请不存在')
      const { applicant, applyTime, applyType, applySubType, audits } = application
      return {
        ...application,
        ...nameOf(applicant),
        title: titleOf(application),
        applyUser: nameOf(applicant),
        stateDesc: STATES[stateOf(application)],
        applyDate: applyTime.slice(0, 16),
        applyTypeDesc: TYPES[applyType],
        applySubTypeDesc: applyType === LEAVE ? LEAVE_TYPES[applySubType ?? 0] : '',
        selfFlag: applicant === params.accountNo,
        auditList: audits.map(({ accountNo, auditState, auditTime }) => ({
          auditUser: nameOf(accountNo),
          auditState,
          auditStateDesc: DECISIONS[auditState],
          auditTime,
        })),
      }
    },
  }
}
