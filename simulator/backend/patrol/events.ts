/*
 * Carries events from being reported to being handled. An event is either handled as a whole or
 * through records, one for each device it concerns, and closes when the last of these is finished.
 * The type named by templateId supplies the form; finishing stores a filled copy of it on the
 * record or on the event. Events are shared within the world, and the hidden dangers they may come
 * from are those of the shared patrol work.
 */
import { page } from '../pages.ts'
import { personOf } from '../staff.ts'
import { day } from '../time.ts'
import { answer, failure, type SimServer } from '../types.ts'
import { dictionaries } from './records.ts'
import { item, type SimItem } from './templates.ts'
import { patrolWork } from './work.ts'

const repair = [
  item('arrival', '到场时间', 6, { canEdit: false }),
  item('cause', '原因', 4, { extraValue: '外力破坏&&自然老化' }),
  item('solved', '处理结果', 3, { extraValue: '未解决&&已解决', asIssue: true, issueValue: 1 }),
  item('place', '处理位置', 10, { canEdit: false }),
  item('remark', '处理说明', 2),
  item('scenePhoto', '现场照片', 9),
]
/**
 * E2 takes the same form without the arrival time. It drops the first entry by position, so
 * 'arrival' has to stay first in repair.
 */
const types = [
  { id: 'E1', eventType: '设施维修', items: repair },
  { id: 'E2', eventType: '隐患整改', items: repair.slice(1) },
]

interface SimEvent {
  id: string
  eventName: string
  templateId: string
  /** 1 open, 3 handled. */
  status: number
  priority: string
  dueTime: string
  remark: string
  staffName: string
  deviceId: string
  /** The hidden danger that it comes from. */
  issueId: string
  /** The devices that it is to be handled at, each with a record of its own. */
  records: { id: string; deviceId: string; status: number; auditStatus: number; items?: SimItem[] }[]
  /**
   * The filled form, absent until the event itself is finished; until then the blank form of its
   * type is shown.
   */
  items?: SimItem[]
  /**
   * Date and time of the closing, empty while the event is open.
   */
  handledAt: string
}

/**
 * Makes an open event from defaults, over which the given fields win. Staff number 8002 must
 * exist, or this throws.
 */
const event = (id: string, eventName: string, more: Partial<SimEvent> = {}): SimEvent => ({
  id,
  eventName,
  templateId: 'E1',
  status: 1,
  priority: '6',
  dueTime: day(3),
  remark: '请当日到场',
  staffName: personOf('8002')!.userName,
  deviceId: '',
  issueId: '',
  records: [],
  handledAt: '',
  ...more,
})

const record = (id: string, deviceId: string, more = {}) => ({
  id,
  deviceId,
  status: 1,
  auditStatus: 0,
  ...more,
})

const makeEvents = () => [
  event('V1', '明湖路井盖松动', { deviceId: 'W2', priority: '5' }),
  event('V2', '管线上方堆土清理', { templateId: 'E2', issueId: 'H2' }),
  event('V3', '阀井积水排查', {
    records: [record('VR1', 'W1'), record('VR2', 'W2', { auditStatus: 2 }), record('VR3', 'W3')],
  }),
  event('V4', '标识牌更换', { status: 3, handledAt: `${day(-3)} 11:00:00` }),
]

/** What comes up on a round, until somebody has dealt with it. */
export const server: SimServer = (world) => {
  const { network, issues } = world.share(patrolWork)
  const events = world.share(makeEvents)
  // The templateId has to be one of the ids in types. For another one this returns undefined, and
  // the callers throw when they read from it.
  const typeOf = ({ templateId }: SimEvent) => types.find(({ id }) => id === templateId)!
  const priorityDesc = ({ priority }: SimEvent) =>
    dictionaries.eventPriority.find(({ id }) => id === priority)?.dicValue ?? ''

  // The row for lists: forms and records are blanked, codes get their texts. foundWithDev is 1
  // when the event has records of its own.
  const shown = (known: SimEvent) => ({
    ...known,
    items: undefined,
    records: undefined,
    statusDesc: known.status === 3 ? '已处理' : '未处理',
    templateName: typeOf(known).eventType,
    priorityDesc: priorityDesc(known),
    handleTimeFmt: known.handledAt,
    foundWithDev: known.records.length ? 1 : 0,
  })
  const find = (id: unknown) => events.find((known) => known.id === String(id))

  return {
    '/app/event/getEventType': () => types.map(({ id, eventType }) => ({ id, eventType })),
    '/app/event/pageTaskList': ({ params }) => {
      const rows = events.filter(
        ({ status, templateId, eventName, deviceId }) =>
          status === Number(params.status) &&
          (!params.templateId || templateId === params.templateId) &&
          (!params.deviceId || deviceId === params.deviceId) &&
          eventName.includes(params.eventName ?? ''),
      )
      return page(rows.map(shown), params, { total: rows.length })
    },
    '/app/event/pageTodoRecordList': ({ params }) => {
      const rows = events
        .filter(({ status, eventName }) => status === 1 && eventName.includes(params.eventName ?? ''))
        .flatMap((known) => {
          // An event belongs to a device through a record or through its own deviceId. With the
          // starting data, W2 gets V1 without a recordId and V3 with the recordId VR2.
          const own = known.records.find(({ deviceId }) => deviceId === params.deviceId)
          if (!own && known.deviceId !== params.deviceId) return []
          return [{ ...shown(known), eventId: known.id, recordId: own?.id, foundWithDev: 0 }]
        })
      return page(rows, params, { total: rows.length })
    },
    '/app/event/pageRecordList': ({ params }) => {
      // An unknown event gives an empty page here, not a failure. The status asked for is that of
      // the records, not of the event.
      const known = find(params.eventId)
      const rows = (known?.records ?? [])
        .filter(({ status }) => status === Number(params.status))
        .map((own) => ({ ...own, items: undefined, eventId: params.eventId, ...about(own.deviceId) }))
      return page(rows, params, { total: rows.length })
    },
    '/app/event/getTaskRelevantInfoById': ({ params }) => {
      // originId is the id of a hidden danger and leads to the event that came from it; without it
      // the event's own id counts.
      const known = params.originId
        ? events.find(({ issueId }) => issueId === params.originId)
        : find(params.id)
      if (!known) return failure('事件不存在')
      // When a record matches, its form, device and status are shown in place of the event's.
      const own = known.records.find(({ id }) => id === params.recordId)
      const issue = issues.find(({ id }) => id === known.issueId)
      const { eventName, staffName, dueTime, remark } = known
      return {
        eventName,
        templateName: typeOf(known).eventType,
        recordContent: (own ?? known).items ?? typeOf(known).items,
        deviceId: own?.deviceId ?? known.deviceId,
        status: (own ?? known).status,
        eventTask: { priorityDesc: priorityDesc(known), staffName, dueTime, remark },
        issueDetail: issue && { ...issue, priorityDesc: '一般', coordDesc: '人行道内侧', staffName: '高野' },
      }
    },
    '/app/event/finish': ({ params }) => {
      const known = find(params.eventId)
      if (!known) return failure('事件不存在')
      const answers = new Map<string, string>(
        JSON.parse(params.recordContent).map((entry: any) => [entry.name, entry.value]),
      )
      // Builds a fresh copy of the form, because the entries in types are shared by all events and
      // must stay blank. Answers are matched by nameEn; an unknown name is dropped and a missing
      // answer becomes an empty text.
      const items = typeOf(known).items.map((own) => ({ ...own, value: answers.get(own.nameEn) ?? '' }))
      const own = known.records.find(({ id }) => id === params.id)
      Object.assign(own ?? known, { items, status: 3, auditStatus: 0 })
      // This is also true for an empty list, so an event without records closes at once. V3 closes
      // when VR1, VR2 and VR3 all have status 3.
      if (known.records.every(({ status }) => status === 3))
        Object.assign(known, { status: 3, handledAt: `${day()} 10:00:00` })
      const issue = issues.find(({ id }) => id === known.issueId)
      if (issue) issue.acceptance = true
    },
    '/app/event/addEvent': ({ params }) => {
      // An undefined value would still overwrite the defaults in event(), so these get an empty
      // text. A missing dueTime thus stays empty and does not become three days from now.
      const { eventName, templateId, priority, dueTime = '', remark = '', staffName, deviceId = '' } = params
      // Four events exist at the start, so the first one added is V5. The ids stay unique as long
      // as events are not removed.
      const id = `V${events.length + 1}`
      events.unshift(event(id, eventName, { templateId, priority, dueTime, remark, staffName, deviceId }))
      return answer(null, { id })
    },
  }

  function about(id: string) {
    const { deviceName, deviceCode, deviceTypeDesc } = network.deviceOf(id) ?? {}
    return { deviceName, deviceCode, deviceTypeDesc }
  }
}
