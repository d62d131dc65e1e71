/*
 * Builds the starting data of the patrol simulation and the few operations on it. patrolWork makes
 * the network first, because records, points and hidden dangers are all derived from its devices.
 * Records and points refer to their task by id, and a point may also name the record that is
 * filled in there. The servers get the live arrays and change their objects in place, and progress
 * reads the current states whenever it is called.
 */
import { personOf } from '../staff.ts'
import { day } from '../time.ts'
import { makeNetwork, type SimDevice } from './network.ts'
import { subTemplates, templateOf, type SimItem } from './templates.ts'

export interface SimTask {
  id: string
  taskName: string
  /** 1 to do, 2 under way, 3 done. */
  status: number
  templateId: string
  /** 0: it names its devices. */
  foundWithDev: number
  beginTimeFmt: string
  endTimeFmt: string
  finishTime?: string
  staffId: string
  staffName: string
  canAsign?: boolean
  remark?: string
  patrolArea?: Record<string, unknown>
}

export interface SimRecord {
  id: string
  taskId: string
  deviceId: string
  recordName: string
  /** 1 open, 2 begun, 3 done. */
  status: number
  /** 2: rejected. */
  auditStatus: number
  /** Of the form that it was made with. */
  tempNameEn: string
  /**
   * Raised by each commit by the number of dangers sent along.
   */
  issueItemNum: number
  /** What was filled in, as it was sent; empty before. */
  content: string
  /**
   * Stays undefined while the record is only begun.
   */
  finishedAt?: string
}

interface SimPoint {
  id: string
  taskId: string
  name: string
  address: string
  /** 1 checked, 2 open. */
  status: number
  lon: number
  lat: number
  deviceId: string
  /**
   * Finishing the record with this id marks the point as checked.
   */
  recordId: string
  staffAddress: string
  staffAddressRemark: string
  photoUrl: string
}

/** An open hidden danger, or one that was accepted. */
export interface SimIssue {
  id: string
  issueName: string
  issueDesc: string
  address: string
  lon: number
  lat: number
  taskId: string
  deviceId: string
  acceptance: boolean
  /** 1 open, 2 accepted. */
  status: number
  priority: string
  photoUrl: string
  createTimeFmt: string
  coordDesc: string
  handlerName: string
  /** What was written down when it was accepted, or refused. */
  accepted: Record<string, string>
  traces: Record<string, string | number>[]
}

/**
 * Joins the corners into one text, with a comma inside a pair and '&' between pairs, as in
 * "119.9945,30.2765&120.0065,30.2765".
 */
const area = (areaColor: string, coordinates: number[][]) => ({
  areaType: 2,
  areaName: '',
  coordinates: coordinates.map((place) => place.join(',')).join('&'),
  areaColor,
  borderColor: areaColor,
})

const NORTH = area('#2f80ed', [
  [119.9945, 30.2765],
  [120.0065, 30.2765],
  [120.0065, 30.2835],
  [119.9945, 30.2835],
])
const DISTRICT = { areaType: 1, areaName: '城东区', areaColor: '#27ae60', borderColor: '#27ae60' }

/**
 * The name defaults to that of the template, so templateId has to be one that templateOf finds.
 */
const task = (id: string, templateId: string, more: Partial<SimTask> = {}): SimTask => ({
  id,
  taskName: templateOf(templateId).tempName,
  status: 1,
  templateId,
  foundWithDev: 0,
  beginTimeFmt: `${day(-2)} 08:00:00`,
  endTimeFmt: `${day(5)} 18:00:00`,
  staffId: '8002',
  staffName: personOf('8002')!.userName,
  ...more,
})

/**
 * Fixed when the module loads, whereas the handlers call day() for each request.
 */
const yesterday = `${day(-1)} 16:20:00`

const makeTasks = () => [
  task('K1', 'T1', { foundWithDev: 1, patrolArea: NORTH, canAsign: true }),
  task('K2', 'T2', {
    taskName: '调压箱巡查（城东）',
    status: 2,
    finishTime: yesterday,
    patrolArea: DISTRICT,
  }),
  task('K3', 'T3', { foundWithDev: 1 }),
  task('K4', 'T4', { taskName: '热力站巡检' }),
  task('K5', 'T5', { status: 2 }),
  task('K6', 'T6', { canAsign: true }),
  task('K7', 'T7', { taskName: '学院街碰口' }),
  task('K8', 'T1', { taskName: '管线日常巡检（上周）', foundWithDev: 1, status: 3, finishTime: yesterday }),
  task('K10', 'T8', { foundWithDev: 1 }),
  task('K9', 'T2', { taskName: '调压箱巡查（上月）', status: 3, finishTime: yesterday }),
]

/** What the patrol's servers work on: tasks with their points and records, the network, hidden dangers. */
export function patrolWork() {
  const network = makeNetwork()
  const tasks = makeTasks()
  const records: SimRecord[] = []
  const points: SimPoint[] = []
  // Numbers the records made below as well as those added later by finishPatrol, so ids go on
  // without a gap.
  let count = 0

  // Returns the stored object itself, not a copy, so what a caller changes on it is changed in the
  // list.
  const addRecord = (
    taskId: string,
    device: { id: string; deviceName: string },
    more: Partial<SimRecord> = {},
  ) => {
    const record: SimRecord = {
      id: `J${++count}`,
      taskId,
      deviceId: device.id,
      recordName: device.deviceName,
      status: 1,
      auditStatus: 0,
      tempNameEn: '',
      issueItemNum: 0,
      content: '',
      ...more,
    }
    records.push(record)
    return record
  }

  /** A form as somebody has filled it in. */
  const answered = (templateId: string, device: SimDevice) => {
    // Overall forms are nested one level deeper; flat() evens that out and leaves flat forms as
    // they are.
    const items: SimItem[] = JSON.parse(templateOf(templateId).content).flat()
    // Keyed by inputType; types that are not listed are left empty.
    const words: Record<number, string> = {
      0: '0.38',
      2: '一切正常',
      3: '1',
      6: yesterday,
      10: device.address,
    }
    // The item's name is tried first, then its type. So deviceName gets the real name although its
    // type would give '0.38', and noise, being of type 4, gets its first choice, '平稳'.
    return JSON.stringify(
      items.map((item) => ({
        ...item,
        value:
          { deviceName: device.deviceName, operator: '周雨桐' }[item.nameEn] ??
          (item.inputType === 4 ? item.extraValue.split('&&')[0] : (words[item.inputType] ?? '')),
      })),
    )
  }
  const done = (templateId: string, device: SimDevice) => ({
    status: 3,
    content: answered(templateId, device),
    finishedAt: yesterday,
  })

  network.regulators.forEach((device, at) => {
    // Marks positions 5, 10, 15 and so on as done; the first test keeps position 0 open. Position
    // 1 is open too, but rejected.
    const isDone = at > 3 && at % 5 === 0
    addRecord('K2', device, isDone ? done('T2', device) : at === 1 ? { status: 1, auditStatus: 2 } : {})
  })
  network.regulators.slice(0, 4).forEach((device) => addRecord('K9', device, done('T2', device)))
  network.posts.forEach((device) => addRecord('K5', device))
  network.wells.slice(0, 3).forEach((device) => addRecord('K6', device))
  // Needs at least three regulators in the network.
  addRecord('K7', network.regulators[2])

  // Points are only ever added, so the length gives a free id: K1 gets D1 to D3, K4 gets D4 to D6.
  const addPoint = (taskId: string, name: string, place: number[], more: Partial<SimPoint> = {}) =>
    points.push({
      id: `D${points.length + 1}`,
      taskId,
      name,
      address: `栖川市${name}`,
      status: 2,
      lon: place[0],
      lat: place[1],
      deviceId: '',
      recordId: '',
      staffAddress: '',
      staffAddressRemark: '',
      photoUrl: '',
      ...more,
    })
  const well = network.wells[0]
  addPoint('K1', '滨河路口', [120.0002, 30.2799])
  addPoint('K1', '明湖路桥头', [120.0009, 30.2787])
  addPoint('K1', '学院街阀井', [well.lon, well.lat], { deviceId: well.id })
  // K4 uses the first three posts as its heat stations, and K5 has records for the same devices,
  // so a device id alone doesn't identify a record. The record is made first because the point
  // needs its id.
  network.posts.slice(0, 3).forEach((device, at) => {
    const record = addRecord('K4', device, { recordName: `${at + 1}号热力站` })
    addPoint('K4', `${at + 1}号热力站`, [device.lon, device.lat], {
      deviceId: device.id,
      recordId: record.id,
    })
  })
  for (const name of ['滨河路口', '文庙街'])
    addPoint('K8', name, [120.0003, 30.2796], {
      status: 1,
      staffAddress: '栖川市滨河路18号',
      staffAddressRemark: '路面无塌陷，无施工',
    })

  // Whatever more contains replaces a default, even a key whose value is undefined.
  const issue = (id: string, issueName: string, place: number[], more: Partial<SimIssue> = {}): SimIssue => ({
    id,
    issueName,
    issueDesc: '标志桩倾倒，需要扶正',
    address: '栖川市滨河路口',
    lon: place[0],
    lat: place[1],
    taskId: 'K1',
    deviceId: '',
    acceptance: true,
    status: 1,
    priority: '2',
    photoUrl: '',
    createTimeFmt: yesterday,
    coordDesc: '人行道内侧',
    handlerName: '高野',
    accepted: {},
    traces: [],
    ...more,
  })
  // The nine wells become H3 to H11, with names and priorities going round in step: H3, H6 and H9
  // are all '井盖破损' with priority 1. This needs twelve wells. With eleven, the list would be one
  // shorter and addIssue would hand out H12 a second time.
  const issues = [
    issue('H1', '标志桩倾倒', [119.9999, 30.279]),
    issue('H2', '管线上方堆土', [119.9999, 30.279], { acceptance: false, priority: '1' }),
    ...network.wells.slice(3, 12).map((device, at) =>
      issue(`H${at + 3}`, ['井盖破损', '井内积水', '法兰锈蚀'][at % 3], [device.lon, device.lat], {
        address: device.address,
        deviceId: device.id,
        priority: String((at % 3) + 1),
        taskId: '',
      }),
    ),
    issue('H12', '标识牌缺失', [120.002, 30.28], {
      status: 2,
      accepted: {
        acceptanceAddressRemark: '栖川市滨河路18号',
        acceptanceDesc: '已补装',
        acceptanceConclusionDesc: '通过',
        remark: '',
      },
    }),
  ]

  // For records only: both open and begun ones still need work. In a point the number 1 means
  // checked, so points must not be tested with this.
  const isOpen = ({ status }: { status: number }) => status === 1 || status === 2
  // These are the arrays that the functions here close over; add to them or change their objects,
  // but don't replace them.
  return {
    network,
    tasks,
    records,
    points,
    issues,
    // Takes its number from the length of the list, so the first danger added to the starting data
    // is H13.
    addIssue: (more: Partial<SimIssue>) =>
      issues.push(issue(`H${issues.length + 1}`, more.issueName ?? '', [0, 0], more)),
    addRecord,
    taskOf: (id: unknown) => tasks.find((known) => known.id === String(id)),
    hasSubTemplate: ({ templateId }: SimTask) => !!subTemplates[templateId],
    /** How far a task is. */
    progress({ id }: SimTask) {
      const own = points.filter(({ taskId }) => taskId === id)
      // Points go before records, so K4, which has three of each, counts three things and not six.
      const rows = own.length ? own.map(({ status }) => status === 2) : recordsOf(id).map(isOpen)
      const open = rows.filter(Boolean).length
      // One of three done gives 33.33%. A task with neither points nor records, such as K3 at the
      // start, has 0.00% instead of NaN, and a notDoneCount of 0, so it can be finished without
      // force.
      const share = rows.length ? ((rows.length - open) / rows.length) * 100 : 0
      return { notDoneCount: open, percentCompleted: `${share.toFixed(2)}%` }
    },
  }

  // Stands after the return and works only because function declarations are hoisted; a const
  // arrow function here would never be set.
  function recordsOf(taskId: string) {
    return records.filter((record) => record.taskId === taskId)
  }
}
