import { asModel, askServer, deleteDraft, openStore, ulmic } from '#framework'
import { needUser } from '#shared'
import { flagOn, Utils, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'
import { getMaxCounts, RECORD_PHOTOS } from '../../forms/photoCounts'
import { getTaskRecordTemObj, type RecordForm } from '../../forms/recordForm'
import { TaskRecordCacheModel } from '../../models'
import { isExpired, isOpen } from '../../record/access'
import { draftOf } from '../../record/draftOf'
import { layDraft, withoutMarks } from '../../record/draftMerge'
import { isForced, recordRequest, visitorOf, type EntryParams } from '../../record/entry'
import { gasTypesOf, isDraftBarred, originalOf, readRecord, wrapMeter } from '../../record/fromServer'
import { applyStateRules } from '../../record/stateRules'
import { securityCheckStates } from '../../record/states'
import type { Id, TaskRecord } from '../../record/types'
import type { Notice, WorkingRecord } from '../../record/workingRecord'
import {
  changeWays,
  collectionTemplates,
  dictionaries,
  inspectors,
  problemTemplates,
  type Dictionaries,
} from '../../service/referenceData'
import { buildItems } from './items'

export interface Asked {
  params: EntryParams
  taskRecordId?: Id
  /** What goes along with photos; positions and marks are added to it later. */
  photoData: { otherData: Record<string, any>; responsibleData: Record<string, any> }
  beforePhotograph: TemplateField['beforeAction']
  /** Before a photo of the visit itself, which the tenant may have a word about. */
  beforeVisitPhoto: TemplateField['beforeAction']
  beforeSignature: TemplateField['beforeAction']
  /** The same record as it stood on this screen before. */
  before?: WorkingRecord
  /** That copy holds entries which no draft has. */
  isUnsaved: boolean
}

const flagsNow = (): TenantFlagMap => ulmic.store.state.safechecknew.tenantFlag ?? {}

async function loadReference(force: boolean, productCode?: string) {
  // The switches decide whether there are assistants at all; after a reload of the page they come first.
  const helpers = async () => {
    return flagOn(flagsNow(), 'taskRecordCoordinator') ? inspectors(force) : []
  }
  const [problems, collections, ways, coordinatIdList, lists] = await Promise.all([
    problemTemplates(force, productCode),
    collectionTemplates(force),
    changeWays(force),
    helpers(),
    dictionaries(force),
    needUser(),
  ])
  return { problems, collections, ways, coordinatIdList, lists }
}

export type Reference = Awaited<ReturnType<typeof loadReference>>

const optionsOf = (lists: Dictionaries, type: number): TemplateOption[] => lists[type] ?? []

async function loadNotices(force: boolean): Promise<Notice[] | undefined> {
  if (!flagOn(flagsNow(), 'safeNotifyFlag')) return undefined
  const url = '/safecheck/mobile/getExcuteNotifyList'
  const answer = await askServer<Notice[] | null>({ url, force, prefixName: 'safechecknew' }).catch(
    () => null,
  )
  return (answer?.result ?? []).map((notice) => ({ ...notice, show: true }))
}

/**
 * The draft on the device. One that is too old is deleted where the tenant wants that, and one that the server has
 * already: the app was closed before it learned so.
 */
async function findDraft(record: WorkingRecord, tenantFlag: TenantFlagMap) {
  const key = asModel(TaskRecordCacheModel, { taskRecordId: record.taskRecordId })
  const draft = await openStore().get<WorkingRecord>(key)
  if (!draft) return undefined
  const isTooOld = isExpired(tenantFlag, draft) && flagOn(tenantFlag, 'dataTemporaryExpireDel')
  const hasArrived = record.scStatus === 1 && !!draft.execTime && draft.execTime === record.execTime
  if (!isTooOld && !hasArrived) return draft
  await deleteDraft(TaskRecordCacheModel, draft)
  return undefined
}

function fillForm({ templatesObjs }: RecordForm, record: WorkingRecord) {
  for (const { templetDetailList } of templatesObjs) Utils.resetTemplatesData(templetDetailList, record)
  for (const { templetDetailList } of templatesObjs) Utils.setTemplatesDefaultData(templetDetailList, record)
}

/** Loads a household's record with all that its form needs, and lays its draft over it. */
export async function openRecord(asked: Asked) {
  const { params, photoData } = asked
  const force = isForced(params)
  const visitor = visitorOf(params, location.href)
  const reference = await loadReference(force, visitor?.productCode)
  const tenantFlag = flagsNow()
  const { lists } = reference

  const { result } = await askServer<TaskRecord | null>(
    {
      ...recordRequest(params, asked.taskRecordId, visitor),
      force,
      notRenew: true,
      prefixName: 'safechecknew',
    },
    { unanswered: '数据初始化失败' },
  )
  if (!result) throw new Error('数据初始化失败')
  const rateDataSourceList = optionsOf(lists, 37)
  const flat = readRecord(result, { tenantFlag, type: params.type, rateDataSourceList })
  const built = flat.record
  built.meterList = flat.meters.map(wrapMeter)
  if (visitor) built.otherSystemData = visitor

  const stored = await findDraft(built, tenantFlag)
  const photoCountsObj = getMaxCounts(tenantFlag, RECORD_PHOTOS, gasTypesOf(flat))
  const form = getTaskRecordTemObj(tenantFlag, {
    ...photoData,
    commonTenantFlag: ulmic.store.state.tolvar.tenantFlag,
    safecheckStateList: optionsOf(lists, 31),
    rateDataSourceList,
    coordinatIdList: reference.coordinatIdList,
    businessSceneList: optionsOf(lists, 52),
    photoCountsObj,
  })
  form.photoList.beforeAction = asked.beforeVisitPhoto
  form.signature.beforeAction = asked.beforeSignature
  fillForm(form, built)
  const original = originalOf(flat.collections)
  const items = buildItems(flat, original, reference, {
    tenantFlag,
    commonTenantFlag: ulmic.store.state.tolvar.tenantFlag,
    photoCountsObj,
    otherData: photoData.otherData,
    beforeAction: asked.beforePhotograph,
    hasSecurityCheck: securityCheckStates(tenantFlag).length > 0,
  })
  Object.assign(built, items)
  const notices = await loadNotices(force)
  if (notices) Object.assign(built, { excuteNotifyList: notices, notifyList: built.notifyList ?? [] })

  // What the rules write by themselves is no entry of the inspector's.
  applyStateRules({ form, record: built, tenantFlag, isEditable: isOpen(tenantFlag, built) })

  const isSame = asked.before?.taskRecordId === built.taskRecordId
  const before = isSame ? asked.before : undefined
  const draft = before && asked.isUnsaved ? before : stored
  const origin = asModel(TaskRecordCacheModel, draftOf(built))
  const record: WorkingRecord = {
    ...(before && withoutMarks(before)),
    ...(draft ? layDraft(built, draft) : built),
  }
  delete record.leavePageTime
  const hasMovedOn = !!stored && (!!stored.isOverdueData || stored.time !== built.time)
  return {
    record,
    server: { tags: built.tags, tagIds: built.tagIds },
    origin,
    last: stored && asModel(TaskRecordCacheModel, stored),
    form,
    reference,
    photoCountsObj,
    original,
    isOverdueData: hasMovedOn,
    isExpired: isExpired(tenantFlag, stored),
    temporaryDisabled: isDraftBarred(tenantFlag, result),
    /** The inspector has worked for this record on the other screen as well. */
    awaySince: stored?.leavePageTime === before?.leavePageTime ? before?.leavePageTime : undefined,
  }
}

export type Opened = Awaited<ReturnType<typeof openRecord>>
