import { asModel, deleteDraft, openStore, ulmic } from '#framework'
import { flagOn, tell, Utils, type TemplateOption, type TenantFlagMap } from '#ui'
import { markRaw } from 'vue'
import { getMaxCounts, RECORD_PHOTOS } from '../../forms/photoCounts'
import { getTaskRecordTemObj, type RecordForm } from '../../forms/recordForm'
import { TaskRecordCacheModel } from '../../models'
import { isExpired, isOpen } from '../../record/access'
import { layDraft, withoutMarks } from '../../record/draftMerge'
import { draftOf } from '../../record/draftOf'
import { isForced, recordRequest, visitorOf } from '../../record/entry'
import {
  gasTypesOf,
  isDraftBarred,
  originalOf,
  readRecord,
  wrapMeter,
  type FlatRecord,
} from '../../record/fromServer'
import { applyStateRules } from '../../record/stateRules'
import { securityCheckStates } from '../../record/states'
import { settleTags } from '../../record/tags'
import type { Id, TaskRecord } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'
import { isOffline, tenantFlags } from '../../state'
import { hasArrived } from '../../service/submit/record'
import type { Dictionaries } from '../../service/referenceData'
import { call } from '../../service/server'
import { briefCustomer } from './briefing'
import { untouchedBy } from './entries'
import { fitForm } from './form'
import { buildItems } from './items'
import { keep } from './keeping'
import { loadReference } from './reference'
import { newInspection, type Inspection } from './visit'

const SECOND = 1000

const optionsOf = (lists: Dictionaries, type: number): TemplateOption[] => lists[type] ?? []

/**
 * The draft on the device. One that is too old is deleted where the tenant wants that, and one that the server has
 * already: the app was closed before it learned so.
 */
async function findDraft(record: WorkingRecord, tenantFlag: TenantFlagMap) {
  const key = asModel(TaskRecordCacheModel, { taskRecordId: record.taskRecordId })
  const draft = await openStore().get<WorkingRecord>(key)
  if (!draft) return undefined
  const isTooOld = isExpired(tenantFlag, draft) && flagOn(tenantFlag, 'dataTemporaryExpireDel')
  if (!isTooOld && !hasArrived(tenantFlag, record, draft)) return draft
  await deleteDraft(TaskRecordCacheModel, draft)
  return undefined
}

function fillForm({ templatesObjs }: RecordForm, record: WorkingRecord) {
  for (const { templetDetailList } of templatesObjs) Utils.resetTemplatesData(templetDetailList, record)
  for (const { templetDetailList } of templatesObjs) Utils.setTemplatesDefaultData(templetDetailList, record)
}

/** The phone may end the app while its camera is in front. */
const whileKeeping = (visit: Inspection) => (go: (agreed: boolean) => void) => {
  go(true)
  keep(visit)
}

/** The tenant may have a word about photos of the visit itself. */
const afterWord = (visit: Inspection) => async (go: (agreed: boolean) => void) => {
  const word = tenantFlags().photoMarkWord
  if (typeof word === 'string' && word) await tell({ message: word })
  whileKeeping(visit)(go)
}

/** The form of a record that has just come. What it fills in by itself, and the lists, are written into the record. */
function buildForm(visit: Inspection, flat: FlatRecord) {
  const { otherData, responsibleData, photoCounts, params } = visit
  const reference = visit.reference!
  const { lists } = reference
  const tenantFlag = tenantFlags()
  const commonTenantFlag = ulmic.store.state.tolvar.tenantFlag
  const form = getTaskRecordTemObj(tenantFlag, {
    otherData,
    responsibleData,
    commonTenantFlag,
    safecheckStateList: optionsOf(lists, 31),
    rateDataSourceList: optionsOf(lists, 37),
    coordinatIdList: reference.coordinatIdList,
    businessSceneList: optionsOf(lists, 52),
    photoCountsObj: photoCounts,
  })
  form.photoList.beforeAction = afterWord(visit)
  form.signature.beforeAction = async (go) =>
    go(!flagOn(tenantFlags(), 'safeProtocolFlag') || (await briefCustomer(isForced(params))))
  fillForm(form, flat.record)
  const items = buildItems(flat, originalOf(flat.collections), reference, {
    tenantFlag,
    commonTenantFlag,
    photoCountsObj: photoCounts,
    otherData,
    beforeAction: whileKeeping(visit),
    hasSecurityCheck: securityCheckStates(tenantFlag).length > 0,
  })
  Object.assign(flat.record, items)
  return form
}

/**
 * Loads a household's record with all that its form needs, and lays its draft over it. `before` is the same visit as
 * it stood on this screen.
 */
export async function openVisit(before: Inspection, taskRecordId?: Id) {
  const { params } = before
  const force = isForced(params)
  const visitor = visitorOf(params, location.href)
  const reference = markRaw(await loadReference(force, visitor?.productCode))
  const tenantFlag = tenantFlags()
  const { path, params: asked } = recordRequest(params, taskRecordId, visitor)
  const options = { force, notRenew: true, texts: { unanswered: '数据初始化失败' } }
  const { result } = await call<TaskRecord | null>(path, asked, options)
  if (!result) throw new Error('数据初始化失败')
  const rateDataSourceList = optionsOf(reference.lists, 37)
  const flat = readRecord(result, { tenantFlag, type: params.type, rateDataSourceList })
  const { record: built } = flat
  built.meterList = flat.meters.map(wrapMeter)
  if (visitor) built.otherSystemData = visitor

  const stored = await findDraft(built, tenantFlag)
  const visit = newInspection(params, before)
  const photoCounts = getMaxCounts(tenantFlag, RECORD_PHOTOS, gasTypesOf(flat))
  Object.assign(visit, { reference, photoCounts })
  const form = buildForm(visit, flat)
  if (flagOn(tenantFlag, 'safeNotifyFlag')) built.notifyList ??= []
  // What the rules write by themselves is no entry of the inspector's.
  applyStateRules({ form, record: built, tenantFlag, isEditable: isOpen(tenantFlag, built) })

  const known = before.item.taskRecordId === built.taskRecordId ? before.item : undefined
  // It may hold entries which no draft has.
  const draft = known && (before.isUnsaved || before.isBarred) ? known : stored
  const item: WorkingRecord = {
    ...(known && withoutMarks(known)),
    ...(draft ? layDraft(built, draft) : built),
  }
  delete item.leavePageTime
  // The inspector has worked for this record on the other screen as well.
  const awaySince = stored?.leavePageTime === known?.leavePageTime ? known?.leavePageTime : undefined
  const away = awaySince ? Math.ceil((Date.now() - awaySince) / SECOND) : 0
  Object.assign(visit, {
    item,
    form,
    origin: markRaw(asModel(TaskRecordCacheModel, draftOf(built))),
    untouched: untouchedBy(draft, item),
    draft: stored && markRaw(asModel(TaskRecordCacheModel, stored)),
    clock: { seconds: (Number(item.costTime) || 0) + away },
    checkFlag: Number(!!stored),
    isOverdue: !!stored && (!!stored.isOverdueData || stored.time !== built.time),
    isExpired: isExpired(tenantFlag, stored),
    isBarred: isDraftBarred(tenantFlag, result),
    tags: { ...visit.tags, known: settleTags(item, built, isOffline()) },
  })
  fitForm(visit)
  return visit
}
