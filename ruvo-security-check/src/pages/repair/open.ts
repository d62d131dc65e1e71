/*
 * Builds a household's rectification from the server's record, the reference data and what was
 * entered before. Reference data and templates are fetched together, then the record; from them
 * come the form groups and the working record. The rules run once on this bare record, and the
 * result is held as the origin against which entries are compared. Only then are the entries laid
 * over it, and the rules run again. `locate` is a step of its own, to be taken once the visit has
 * its final `item`.
 */
import { asModel, openStore, ulmic, type FailureTexts } from '#framework'
import { Locating, needUser, type PhotoPlace } from '#shared'
import { flagOn, Utils, type TenantFlagMap } from '#ui'
import { markRaw } from 'vue'
import { getMaxCounts } from '../../forms/photoCounts'
import { getRepairTemplatesObjs, type RectificationEnum } from '../../forms/repairForm'
import type { Repair } from '../../record/followUpTypes'
import { wrapMeter } from '../../record/fromServer'
import type { ByKind, ObjectGroup } from '../../record/itemTypes'
import { layRepairDraft, repairDraftOf } from '../../record/repairDraft'
import { getRepairProblemListData } from '../../record/repairModel'
import type { Id } from '../../record/types'
import type { WorkingRepair } from '../../record/workingRepair'
import { tenantFlags } from '../../state'
import { describePhotos } from '../../service/photoData'
import { changeWays } from '../../service/referenceData'
import { call } from '../../service/server'
import { followAnswers, modelOf, newRectification, type Rectification } from './visit'

const ANY_GAS = '0'
const BY_PROXY = 2
const PHOTOS = ['rectificationList', 'defectTreatmentList']

/**
 * Hands out the bare `result`, which may be null, so each caller brings its own fallback or
 * throws.
 */
const query = async <T>(path: string, texts: FailureTexts, params = {}) =>
  (await call<T | null>(path, params, { texts })).result

interface EnumEntry {
  value: Id
  message: string
}

async function rectificationEnum(): Promise<RectificationEnum> {
  const texts = { failed: '督查字典初始化失败,', unanswered: '督查字典初始化超时' }
  const answer =
    (await query<Record<string, any>>('problem/inspect/rectificationEnumList', texts)) ??
    ({} as Record<string, any>)
  // A list that is absent gives no options. Values become strings, so a `value` of 1 is offered as
  // '1'.
  const options = (name: string) =>
    ((answer[name] ?? []) as EnumEntry[]).map(({ value, message }) => ({
      label: message,
      value: String(value),
    }))
  return {
    statusDesc: answer.inspectStatusEnumDesc,
    wayDesc: answer.rectificationWayEnumDesc,
    resultDesc: answer.rectificationProcessResultEnumDesc,
    statusList: options('inspectStatusEnum'),
    wayList: options('rectificationWayEnum'),
    resultList: options('rectificationProcessResultEnum'),
  }
}

/** Some tenants keep the last figure of a meter's number to themselves. */
const titleOf = (meterNo = '', tenantFlag: TenantFlagMap) =>
  flagOn(tenantFlag, 'vqGasFlag') && meterNo ? `${meterNo.slice(0, -1)}*` : meterNo

/** Loads a household's dangers with all that their form needs, and lays over them what was entered before. */
export async function openVisit(before: Rectification, taskRecordId: Id) {
  const { isInspect } = before
  // The request starts for everybody but is awaited only for an inspection. In the other case a
  // failure must be caught, or it would end as an unhandled rejection.
  const enumsAsked = rectificationEnum()
  // Only a supervisor chooses from them; for anybody else they are just kept on the device.
  if (!isInspect) enumsAsked.catch(console.log)
  // If any of the awaited calls fails, the load ends here and the record is not asked for. The
  // answer of `needUser` is not used, but its failure counts too.
  const [changeWayList, enums, templates] = await Promise.all([
    changeWays(),
    isInspect ? enumsAsked : undefined,
    query<ByKind<ObjectGroup>>('templet/getAllObject', { unanswered: '安检模板初始化失败' }),
    needUser(),
  ])
  const path = isInspect ? 'problem/inspect/detail' : 'problem/detail'
  const answer = await query<Repair>(path, { unanswered: '数据初始化失败' }, { taskRecordId })
  if (!answer) throw new Error('数据初始化失败')

  const tenantFlag = tenantFlags()
  // Both lists are taken out of `plain` because the working record gets them in another shape: the
  // meters wrapped and titled, the problems laid out by their templates.
  const { problemList, meterList, ...plain } = answer
  const meters = meterList ?? []
  // One entry per meter, or the record's own type if there are no meters; undefined ones drop out.
  // Meters with undefined, 2 and 3 give [2, 3]. The first one then picks the problem templates:
  // key '2', failing that '0', failing that an empty list.
  const gasTypes = (meters.length ? meters.map(({ gasTypeId }) => gasTypeId) : [answer.gasType]).filter(
    (type) => type !== undefined,
  )
  const photoCountsObj = getMaxCounts(tenantFlag, PHOTOS, gasTypes)
  const visit = newRectification(isInspect, before)
  // The same object goes to the form and to the problem list, and `locate` later hands on the one
  // held by the visit. Replacing it on the visit would part them.
  const { photoData: photoOtherData } = visit
  const groups = getRepairTemplatesObjs({
    tenantFlag,
    commonTenantFlag: ulmic.store.state.tolvar.tenantFlag,
    photoOtherData,
    photoCountsObj,
    isInspect,
    rectificationEnum: enums,
  })
  const built: WorkingRepair = {
    ...plain,
    signature__replace: Number(answer.signatureType) === BY_PROXY,
    meterList: meters.map(wrapMeter).map((meter) => ({ ...meter, title: titleOf(meter.title, tenantFlag) })),
  }
  const fields = groups.flatMap(({ templetDetailList }) => templetDetailList)
  // Both calls go ahead of the snapshot in `origin`, so a value they fill in belongs to the
  // starting point and does not count as an entry.
  Utils.resetTemplatesData(fields, built)
  Utils.setTemplatesDefaultData(fields, built)
  built.problemList = getRepairProblemListData(problemList ?? [], {
    tenantFlag,
    auditState: answer.auditState,
    changeWayList,
    photoOtherData,
    photoCountsObj,
    problemTemplates: templates?.[String(gasTypes[0])] ?? templates?.[ANY_GAS] ?? [],
    isInspect,
  })
  // What the rules write by themselves is no entry of the inspector's.
  Object.assign(visit, { groups, item: built, loadedDate: answer.nextRectDate ?? '' })
  followAnswers(visit)

  const Model = modelOf(visit)
  // Taken before any entries are laid over `built`; later it would contain them, and the draft
  // would seem unchanged.
  const origin = asModel(Model, repairDraftOf(built))
  const stored = await openStore('safechecknew').get<InstanceType<typeof Model>>(new Model({ taskRecordId }))
  // Entries still on the screen take precedence over the stored draft, but only for the same
  // household. If 7 was on the screen and 7 is loaded again, they are used; if 8 is loaded, the
  // stored draft of 8 is, if there is one.
  const known = before.item.taskRecordId === built.taskRecordId ? before.item : undefined
  const entered = known ?? (stored as WorkingRepair | undefined)
  if (entered) visit.item = layRepairDraft(built, entered)
  // Needed a second time, since the entries just laid over may change which fields apply and what
  // the next date is.
  followAnswers(visit)
  const last = stored && asModel(Model, stored)
  // The stored draft gets the date the rules have just worked out, so that this date alone does
  // not make the visit differ from its draft.
  if (last && !known) Object.assign(last, { nextRectDate: visit.item.nextRectDate })
  return Object.assign(visit, {
    origin: markRaw(origin),
    draft: last && markRaw(last),
    checkFlag: Number(!!last),
    clock: { seconds: Number(visit.item.costTime) || 0 },
  })
}

/** Finds out where the visit takes place, and what its photos carry. */
export function locate(visit: Rectification) {
  // `item` is read once here. `openVisit` may replace the visit's item when it lays a draft over
  // it, so an earlier call would write the coordinates to a record that is no longer used.
  const { item, photoData } = visit
  const { userNo, addressDesc } = item
  const told = ({ state, latitude, longitude }: PhotoPlace) => {
    visit.locating = state
    if (state === Locating.found) Object.assign(item, { latitude, longitude })
  }
  describePhotos({ tenantFlag: tenantFlags(), photoData, userNo, addressDesc, told })
}
