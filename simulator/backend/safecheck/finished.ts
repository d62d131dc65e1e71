/*
 * Turns the codes an inspector sent into the texts that are shown afterwards. Names come from the
 * templates and reference lists, and the result is a new object, so what was sent keeps its codes.
 * Where no finished visit exists, a fixed inspection of a year ago goes through the same
 * conversion. The list of hidden dangers uses this conversion as well.
 */
import { day } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'
import { visitsOf, type Inspection } from './inspections.ts'
import { ratings, safecheckStates } from './reference.ts'
import { collectionTemplates, objectTemplates } from './templates.ts'

type Row = Record<string, any>

/**
 * Several choices travel in one text, split by a bar. Each id becomes its name and an unknown one
 * stays as it is, so typed values pass through.
 */
const textOf = (value: unknown, options: { subId: string; subName: string }[]) =>
  String(value)
    .split('|')
    .map((id) => options.find(({ subId }) => subId === id)?.subName ?? id)
    .join('|')

/**
 * Searches the children of each group and returns both levels, because the rows show the parent's
 * name too. Both are undefined for an unknown id, so callers must use optional access.
 */
function findItem<T extends { childNodeList: Row[] }>(groups: T[], key: string, id: unknown) {
  const group = groups.find(({ childNodeList }) => childNodeList.some((item) => item[key] === String(id)))
  return { group, item: group?.childNodeList.find((item) => item[key] === String(id)) }
}

/**
 * The row is spread first, so the derived texts win over fields of the same name. A missing way of
 * change falls to place 0, an empty text; 2 gives 限期整改.
 */
function problemOf(row: Row) {
  const { group, item } = findItem(objectTemplates['0'], 'objectId', row.objectId)
  return {
    ...row,
    parentId: group?.objectId,
    parentProblemName: group?.objectName,
    descString: item?.objectName,
    editType: item?.editType,
    objectSubVal: textOf(row.objectValue, item?.subList ?? []),
    changedWayVal: ['', '当场整改', '限期整改', '停气整改'][Number(row.changedWay2) || 0],
    finishStateVal: String(row.finishState) === '2' ? '已处理' : '未处理',
  }
}

/**
 * Unlike a problem, a device has its value itself replaced by the text, so the result must not be
 * converted a second time.
 */
function deviceOf(row: Row) {
  const { group, item } = findItem(collectionTemplates['0'], 'collectionId', row.collectionId)
  return {
    ...row,
    parentId: group?.collectionId,
    parentCollectionName: group?.collectionName,
    collectionName: item?.collectionName,
    editType: item?.editType,
    collectionValue: textOf(row.collectionValue, item?.subList ?? []),
  }
}

/** An inspection that is over, in texts. */
export const finishedOf = ({ sent }: Inspection) => ({
  ...sent,
  safecheckStateName: safecheckStates.find(({ key }) => key === sent.safecheckState)?.value,
  signature: sent.signature === 'false' ? '拒绝签名' : sent.signature,
  satisfactionType: ['', '满意', '一般', '不满意'][Number(sent.satisfactionType) || 0],
  safeSatisfactionDetailReqs: (sent.safeSatisfactionDetailReqs ?? []).map((given: Row) => ({
    ...given,
    detailMessage: ratings.find(({ key }) => key === String(given.detailId))?.value,
  })),
  problemList: (sent.problemList ?? []).map(problemOf),
  deviceCollectionRecordList: (sent.deviceCollectionRecordList ?? []).map(deviceOf),
})

/**
 * Written in the codes an inspector would send, because it goes through the same conversion: 21012
 * is looked up under item 2101. The date is worked out once, when the module loads.
 */
const EARLIER = {
  safecheckState: '1',
  execTime: `${day(-365)} 09:30:00`,
  remark: '用气正常',
  deviceCollectionRecordList: [{ collectionId: '2101', sortNo: 0, collectionValue: '21012' }],
}

/**
 * The cast holds only while the conversion reads nothing but the sent part of an inspection.
 */
const earlier = { sent: EARLIER } as unknown as Inspection

/** The inspection before the one that is due. */
export const lastInspection = (all: Inspection[], userId: string) =>
  finishedOf(all.find((one) => one.scStatus === 1 && one.userId === userId) ?? earlier)

/** Inspections as they are looked at afterwards. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const customers = world.share(households)
  return {
    '/safecheck/mobile/record/getInfo': ({ params }) => {
      const visit = visits.find(params.taskRecordId)
      if (!visit) return failure('记录不存在')
      // A visit that isn't finished has no result yet and shows the earlier one; only an unknown
      // id fails.
      return finishedOf(visit.scStatus === 1 ? visit : earlier)
    },
    '/safecheck/mobile/record/detailFromLast': ({ params }) => {
      // An unknown customer gives null, whereas a known one without a finished visit gets the
      // earlier inspection.
      const customer = customers.find(({ userNo }) => userNo === params.userNo)
      return customer ? lastInspection(visits.all, customer.userId) : null
    },
  }
}
