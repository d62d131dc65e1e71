/*
 * Looks up the form of an inspection record, returns it blank or filled in, and takes in the
 * answers. Stored content is empty text, a JSON array or packed text, and a leading '[' tells the
 * last two apart. On a commit the record is written first, then its dangers, its point and its
 * task, since the task's progress is computed from the states just set. Heat figures arrive by a
 * call of their own and are merged with flat answers, whichever comes first.
 */
import { day } from '../time.ts'
import { answer, failure, type SimServer } from '../types.ts'
import type { SimDevice } from './network.ts'
import { pack, unpack } from './packing.ts'
import { formOf, templateOf, type SimItem } from './templates.ts'
import { patrolWork, type SimRecord } from './work.ts'

const issueKinds = [
  { value: 1, name: '设备故障' },
  { value: 2, name: '疑似泄漏' },
  { value: 3, name: '设施破损' },
  { value: 20, name: '第三方施工' },
]

const entry = (id: string, dicKey: string, dicValue: string, isDefault = 0) => ({
  id,
  dicKey,
  dicValue,
  isDefault,
})

const words = (...values: string[]) => values.map((value) => entry(value, value, value))

/**
 * The last two keys repeat the values listed under constructionAttention, so a value there leads
 * to a list of its own; rename both together.
 */
export const dictionaries = {
  issuePriority: [entry('1', '1', '紧急'), entry('2', '2', '一般', 1), entry('3', '3', '较低')],
  eventPriority: [entry('5', '5', '特急'), entry('6', '6', '普通', 1)],
  department: [entry('D01', 'D01', '城东运维站'), entry('D02', 'D02', '管网工程部')],
  discloseExplain: words('已现场交底', '其他'),
  layExplain: words('已铺设', '无需铺设', '其他'),
  digExplain: words('管道完好', '防腐层破损', '其他'),
  backfillExplain: words('已回填夯实', '其他'),
  constructionAttention: words('人工开挖', '设警示带'),
  人工开挖: words('管线两侧五米内禁止机械开挖'),
  设警示带: words('回填前铺设警示带'),
}

const isHeat = ({ group }: SimItem) => group === 'heatEnergy'

/** The answers of a record within the items of its form; heat figures come on their own, and stay. */
function answerItems(tempNameEn: string, recordContent: string, stored: string) {
  // Only array content can hold earlier heat figures; for empty or packed content the form's own
  // heat items are used.
  const known: SimItem[] = stored.startsWith('[') ? JSON.parse(stored).filter(isHeat) : []
  const form: SimItem[] = JSON.parse(formOf(tempNameEn)!.content).flat()
  // Stored heat items take the place of the form's, so that flow or power can't appear twice.
  const items = known.length ? [...form.filter((item) => !isHeat(item)), ...known] : form
  const answers = new Map<string, string>(
    JSON.parse(recordContent).map(({ name, value }: { name: string; value: string }) => [name, value]),
  )
  // Answers are matched by nameEn. An empty answer still overwrites, as ?? falls back only on null
  // or undefined.
  return items.map((item) => ({ ...item, value: answers.get(item.nameEn) ?? item.value }))
}

/** Before anything is answered, a form knows its device. */
const aboutDevice = (items: any[], device?: SimDevice): any[] =>
  items.map((item) => {
    // Forms with overall set nest their items one level deeper, hence the recursion.
    if (Array.isArray(item)) return aboutDevice(item, device)
    return item.nameEn === 'deviceName' ? { ...item, value: device?.deviceName ?? '' } : item
  })

/** Records with their forms, from the first question to the hidden dangers that they lead to. */
export const server: SimServer = (world) => {
  const work = world.share(patrolWork)
  const { records, network } = work
  // The offered callback sets this flag, and the next timeVerify clears it again, so each use
  // refuses one check.
  let isClockRefused = false
  world.offer('手机时间有误', [], () => (isClockRefused = true))

  // A record that names no known form yet takes its task's template; after a commit, the key sent
  // with the answers decides.
  const formFor = ({ taskId, tempNameEn }: SimRecord) =>
    formOf(tempNameEn) ?? templateOf(work.taskOf(taskId)!.templateId)

  function addIssues(record: SimRecord, found: Record<string, any>[]) {
    // Missing, zero or unreadable coordinates are falsy after Number, so the device's own place is
    // used instead.
    const device = network.deviceOf(record.deviceId)
    for (const { issueName, issueDesc, address, lon, lat, priority, photoUrl } of found)
      work.addIssue({
        issueName,
        issueDesc,
        address,
        lon: Number(lon) || device?.lon,
        lat: Number(lat) || device?.lat,
        taskId: record.taskId,
        deviceId: record.deviceId,
        priority: String(priority),
        photoUrl,
        createTimeFmt: `${day()} 10:00:00`,
      })
    // Adds up over several step commits of the same record.
    record.issueItemNum += found.length
  }

  return {
    '/app/queryAllDic': () => dictionaries,
    '/patrolIssue/app/issueConfigList': () => issueKinds,
    '/app/record/getRecordByIdMobile': ({ params }) => {
      const record = records.find(({ id }) => id === params.id)
      if (!record) return failure('记录不存在')
      const { content, tempName: templateName, tempNameEn, overall } = formFor(record)
      const { status, auditStatus } = record
      const items = record.content.startsWith('[')
        ? JSON.parse(record.content)
        : aboutDevice(JSON.parse(content), network.deviceOf(record.deviceId))
      // Packed text goes back as it was stored. The base64 alphabet has no '[', so it can't be
      // mistaken for an array.
      const recordContent = record.content && !record.content.startsWith('[') ? record.content : undefined
      return {
        recordContent: recordContent ?? (overall ? pack(items) : items),
        templateName,
        tempNameEn,
        status,
        auditStatus,
      }
    },
    '/app/templateById': ({ params }) => templateOf(params.id) ?? failure('模板不存在'),
    '/app/record/finishPatrol': ({ params }) => {
      const { id, taskId, deviceId, tempNameEn, recordContent } = params
      const device = network.deviceOf(deviceId) ?? network.pipeOf(deviceId)
      // With an id the record has to exist; without one, a new record is made if the network knows
      // the device or pipe.
      const record = id ? records.find((known) => known.id === id) : device && work.addRecord(taskId, device)
      if (!record) return failure('记录不存在')
      const isFlat = params.fullCommit !== 'true'
      // A full commit unpacks to a list of lists, while a flat one is plain JSON of name and value
      // pairs.
      if (!isFlat && !Array.isArray(unpack(recordContent)[0])) return failure('记录内容有误')
      const isDone = params.stepCommit !== 'true'
      // The new content is built before Object.assign writes it, so answerItems still sees the old
      // content with its heat figures.
      Object.assign(record, {
        tempNameEn,
        content: isFlat
          ? JSON.stringify(answerItems(tempNameEn, recordContent, record.content))
          : recordContent,
        status: isDone ? 3 : 2,
        auditStatus: 0,
        finishedAt: isDone ? `${day()} 10:00:00` : undefined,
      })
      addIssues(record, JSON.parse(params.issue ?? '[]'))
      const point = work.points.find(({ recordId }) => recordId === record.id)
      if (point && isDone) point.status = 1
      const task = work.taskOf(record.taskId)!
      // Must run after the record and the point have changed. K4 starts with three open points:
      // finishing two leaves notDoneCount at 1, and the third brings it to 0 and closes the task.
      const isTaskDone = isDone && task.foundWithDev === 0 && work.progress(task).notDoneCount === 0
      if (isTaskDone) Object.assign(task, { status: 3, finishTime: `${day()} 10:00:00` })
      return answer(null, { finished: String(isTaskDone) })
    },
    '/app/record/timeVerify': () => {
      const isRefused = isClockRefused
      isClockRefused = false
      return isRefused ? failure('手机时间与服务器相差过大') : null
    },
    '/app/record/addElectricityStatistics': ({ params }) => {
      const record = records.find(({ id }) => id === params.id)
      if (!record) return failure('记录不存在')
      // Before the first commit the blank form supplies the other items, and the content is an
      // array from then on.
      const stored: SimItem[] = JSON.parse(record.content || formFor(record).content)
      const others = stored.filter((item) => !isHeat(item))
      record.content = JSON.stringify([...others, ...JSON.parse(params.recordContent)])
    },
  }
}
