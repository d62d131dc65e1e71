/*
 * Fits a record's form to the state chosen in it: what is shown, what is required and what is
 * checked. applyStateRules reads the state once and hands it to the helpers, which change the
 * form's fields, and partly the record, in place. The checks are closures over the record, so they
 * see answers given later. The state and the required ids are fixed when the rules run, so a
 * changed state needs another run.
 */
import { flagExtra, flagOn, Utils, type CheckFunction, type TemplateField, type TenantFlagMap } from '#ui'
import type { RecordForm } from '../forms/recordForm'
import { hidden } from '../forms/switches'
import { collectionDataSource, isPutRight, problemDataSource } from './answered'
import { askProcessing, checkPhotos, photoFault } from './itemRules'
import { idsByScene, idsByState, markRequired, missingText } from './requiredItems'
import { collectShowList, hasNoCollections, isNoVisit, securityCheckStates } from './states'
import type { WorkingRecord } from './workingRecord'

export interface StateRules {
  form: RecordForm
  record: WorkingRecord
  tenantFlag: TenantFlagMap
  isEditable: boolean
}

const OPEN_DANGERS = 2
const WITH_DANGERS = [OPEN_DANGERS, 3]
const WITHOUT_DANGERS = [4, 5, 6, 7, 8]
const REFUSED = 6
const BUSINESS = '2'
const PAID = 2

/**
 * Without a chosen state this is NaN, which is in none of the state lists above and makes "state >
 * 3" false.
 */
const stateOf = ({ form, record }: StateRules) =>
  parseInt(Utils.getTemplateData(form.safecheckState, record).safecheckState)

interface Shape {
  isHidden: boolean
  required?: boolean
  checks?: CheckFunction[]
}

/** A field that is hidden by its switches is checked all the same: it must ask for nothing. */
function shape(field: TemplateField | undefined, { isHidden, required = false, checks = [] }: Shape) {
  if (!field) return
  // Both settings are written on each run, so no demand or check of a former state survives.
  Object.assign(field, hidden(isHidden), {
    required: Number(required && !isHidden),
    checkFuncList: isHidden ? [] : checks,
  })
}

function signatureRequired(tenantFlag: TenantFlagMap, state: number) {
  const { onOff, value } = tenantFlag.userSignatureConfig ?? {}
  // "2,3" matches states 2 and 3. An empty value parses to NaN, which equals no state, so nobody
  // has to sign.
  return (
    !!onOff &&
    String(value ?? '')
      .split(',')
      .some((entry) => parseInt(entry) === state)
  )
}

/** What is wrong with the dangers that were written down. */
function dangerFault(record: WorkingRecord, state: number) {
  const found = problemDataSource(record)
  if (!found.length) return '请录入问题项'
  // State 2 needs at least one danger that is not put right; state 3 accepts a list in which all
  // are.
  if (state === OPEN_DANGERS && found.every(({ held }) => isPutRight(held!))) return '请录入未处理的问题项'
  return photoFault('问题项', found)
}

/** On a record that is only looked at, dangers can still be handed on as work orders. */
function showsDangersAnyway({ tenantFlag, isEditable }: StateRules) {
  const device = flagExtra(tenantFlag, 'problemTurnWorkDeviceAndEdition').device
  return !isEditable && (device === 1 || device === 9)
}

function shapeDangers(rules: StateRules, state: number) {
  const { form, record, tenantFlag } = rules
  if (!form.problemList) return
  const isLookedFor = securityCheckStates(tenantFlag).includes(state)
  const isWanted = WITH_DANGERS.includes(state)
  // Evaluated when the form is checked, so a security check finished after this run still counts.
  const lookedFor = () => (isLookedFor && record.securityCheckDone !== true ? '请完成安全检查' : '')
  // A state above 3 hides the list unless the tenant has dangers looked for in it or the read-only
  // exception applies. If state 7 is looked for but not in WITH_DANGERS, the list is shown and
  // required, and its one check asks for the finished security check. In states 2 and 3 that
  // question comes before the dangers themselves.
  shape(form.problemList, {
    isHidden: !isLookedFor && state > 3 && !showsDangersAnyway(rules),
    required: isWanted || isLookedFor,
    checks: isWanted ? [() => lookedFor() || dangerFault(record, state)] : isLookedFor ? [lookedFor] : [],
  })
  form.problemList.name = isLookedFor ? '安全检查' : '问题登记'
  if (isLookedFor || !record.problemList) return
  checkPhotos(record.problemList)
  askProcessing(record.problemList, tenantFlag, state)
}

/** What has to be written down about the devices, by the state and by where gas is used. */
function deviceRules({ record, tenantFlag }: StateRules, state: number) {
  // An id named by both sources may stand here twice; the list is only searched, so that changes
  // nothing.
  const ids = [...idsByState(tenantFlag, state), ...idsByScene(tenantFlag, record)]
  // Runs with an empty list too, which is what takes back the marks of a former state.
  markRequired(record, ids)
  const isComplete = () => missingText(record, ids)
  return {
    required: ids.length > 0,
    checks: [isComplete, () => photoFault('采集项', collectionDataSource(record))],
  }
}

function shapeDevices(rules: StateRules, state: number) {
  const { form, record, tenantFlag } = rules
  if (!form.deviceCollectionRecordList) return
  const isEmpty = !record.deviceCollectionRecordList?.parentGroupList.length
  const isHidden = hasNoCollections(tenantFlag, state) || isEmpty
  // NaN keeps the ids required by state out of a hidden list. Ids from the gas scenes can remain,
  // but shape drops the field's own demand and checks while it is hidden.
  shape(form.deviceCollectionRecordList, { isHidden, ...deviceRules(rules, isHidden ? NaN : state) })
  if (record.deviceCollectionRecordList) checkPhotos(record.deviceCollectionRecordList)
}

function shapeCombined(rules: StateRules, state: number) {
  const { form, record, tenantFlag } = rules
  if (!form.proAndCollList) return
  const isWanted = WITH_DANGERS.includes(state)
  const devices = deviceRules(rules, state)
  // One list holds dangers and devices here, so either can make it required, and faults in the
  // dangers are checked first.
  shape(form.proAndCollList, {
    isHidden: hasNoCollections(tenantFlag, state) && !showsDangersAnyway(rules),
    required: isWanted || devices.required,
    checks: [...(isWanted ? [() => dangerFault(record, state)] : []), ...devices.checks],
  })
  if (!record.proAndCollList) return
  askProcessing(record.proAndCollList, tenantFlag, state)
  checkPhotos(record.proAndCollList)
}

function shapeScenes({ form, tenantFlag }: StateRules, state: number) {
  // A no-visit state on the tenant's list still shows the question but does not insist: 5 on the
  // list is optional, 5 off the list is hidden, and 1 is shown and required.
  const isOptional = collectShowList(tenantFlag).includes(String(state))
  shape(form.gasSceneIds, { isHidden: hasNoCollections(tenantFlag, state), required: !isOptional })
}

interface NoticeRule {
  userType: unknown
  safeCheckState: unknown
  notifyList?: object[]
}

/** What the customer can be told in this state; what was ticked for another one is taken back. */
export function offerNotices(
  { record, tenantFlag }: Pick<StateRules, 'record' | 'tenantFlag'>,
  state: number,
) {
  const { onOff, extra } = tenantFlag.safeNotifyFlagBaseConfig ?? {}
  // Without rules from the tenant, the notices and what was ticked stay as they are.
  if (!flagOn(tenantFlag, 'safeNotifyFlag') || !onOff || !extra?.length) return
  const fitting = (extra as NoticeRule[]).filter(
    ({ userType, safeCheckState }) =>
      String(userType) === String(record.userType) && String(safeCheckState) === String(state),
  )
  // The ids are the keys of the objects: [{ 11: … }, { 12: … }] offers 11 and 12.
  const offered = new Set(fitting.flatMap(({ notifyList = [] }) => notifyList.flatMap(Object.keys)))
  for (const notice of record.excuteNotifyList ?? []) notice.show = offered.has(String(notice.dictId))
  const told = record.notifyList?.filter((id) => offered.has(String(id)))
  // Replaced only if an id has dropped out; otherwise the record keeps its array.
  if (told && told.length !== record.notifyList!.length) record.notifyList = told
}

function shapePhotos({ form, record, tenantFlag, isEditable }: StateRules, state: number) {
  const isOffered = flagOn(tenantFlag, 'wetherAddResponsiblePhotosInRecord')
  const isShown = isEditable && isOffered && String(record.userType) === BUSINESS && state === REFUSED
  Object.assign(form.responsiblePhotoList, { addHidden: Number(!isShown), modifyHidden: Number(!isShown) })
  if (isOffered && !isShown && record.responsiblePhotoList?.length) record.responsiblePhotoList = []

  const { list = [] }: { list?: { safecheckSate: number; minNum: number }[] } = flagExtra(
    tenantFlag,
    'safePhotoNumConfig',
  )
  // The first entry for the state counts. Without one the minimum is 0, and photos are neither
  // required nor checked.
  const least = list.find(({ safecheckSate }) => safecheckSate === state)?.minNum ?? 0
  const check = () => ((record.photoList?.length ?? 0) < least ? `执行拍照图片数不能小于${least}张` : '')
  Object.assign(form.photoList, { required: Number(least > 0), checkFuncList: least > 0 ? [check] : [] })
}

/** Fits a record's form to the state in which the household is left. */
export function applyStateRules(rules: StateRules) {
  // The form must have safecheckState, photoList, responsiblePhotoList and stuffOrder, which are
  // written without a guard; the other fields may be absent.
  const { form, record, tenantFlag } = rules
  const state = stateOf(rules)
  const numbers = flagExtra(tenantFlag, 'taskrecordNumberRequired')
  shape(form.problemReactNumber, {
    isHidden: !WITH_DANGERS.includes(state),
    required: !!numbers.problemReactNumberRequired,
  })
  shape(form.signature, { isHidden: isNoVisit(state), required: signatureRequired(tenantFlag, state) })
  const noDangers = () => (problemDataSource(record).length ? '存在问题项，请选择正确的执行状态' : '')
  // States 4 to 8 claim that no danger is open, so the state itself is refused while dangers are
  // written down.
  form.safecheckState.checkFuncList = WITHOUT_DANGERS.includes(state) ? [noDangers] : []

  shapeDangers(rules, state)
  shapeDevices(rules, state)
  // Has to follow shapeDevices: if the form has both lists, both mark the same model, and this run
  // settles the marks with the real state instead of NaN.
  shapeCombined(rules, state)
  if (form.nextRectDate) Object.assign(form.nextRectDate, hidden(state !== OPEN_DANGERS))
  shapeScenes(rules, state)
  offerNotices(rules, state)
  shapePhotos(rules, state)

  const mustBePaid = flagExtra(tenantFlag, 'safecheckMaterialFlowFlag').payFlag
  // A record without an order passes, even where the tenant insists on payment.
  const unpaid = () =>
    mustBePaid && record.stuffOrder && record.stuffOrder.payState !== PAID ? '材料还未缴费' : ''
  form.stuffOrder.checkFuncList = [unpaid]
}
