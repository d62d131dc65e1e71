/*
 * Builds the one object that a submit sends for a household. The form's fields are read from the
 * record first; values kept beside the form and marks from the meters' balances are laid over
 * them. The state found in that result then decides which lists, signature and extra fields stay.
 * Keys that only helped on the way are taken out last, because earlier steps still read them.
 */
import { ULMBase, type ULMImageModel } from '#framework'
import { flagExtra, flagOn, Utils, type TenantFlagMap } from '#ui'
import { getTaskRecordTemObj } from '../../forms/recordForm'
import { hasNoCollections, isNoVisit } from '../../record/states'
import type { WorkingRecord } from '../../record/workingRecord'
import { collectionRows } from './collections'
import { problemRows } from './problems'

type Body = Record<string, any>

/**
 * The form's value for a refused signature is this text, not a boolean.
 */
const REFUSED = 'false'
const SIGNATURE = { own: 0, refused: 1, byProxy: 2 }
const COMPLETE_BALANCE = 2
const STATES_WITH_REACT_NUMBER = ['2', '3']

/**
 * A refusal is looked at first, so it wins even when a proxy is marked.
 */
export const signatureType = ({ signature, signature__replace }: Body) => {
  if (signature === REFUSED) return SIGNATURE.refused
  return signature__replace ? SIGNATURE.byProxy : SIGNATURE.own
}

function satisfaction(body: Body, record: WorkingRecord): Body {
  const ratings: { key: unknown; rate: unknown }[] = body.signature__rate || []
  return {
    satisfactionId: record.satisfactionId ?? '',
    satisfactionType: body.signature__evaluate,
    safeSatisfactionDetailReqs: ratings.map(({ key, rate }) => ({ detailId: key, detailLevel: rate })),
    signatureType: signatureType(body),
  }
}

/** What the meters' balances say about the customer. */
function balanceMarks(tenantFlag: TenantFlagMap, record: WorkingRecord): Body {
  const isComplete = record.safeMeterBalanceQuantityStatus === COMPLETE_BALANCE
  if (!flagOn(tenantFlag, 'showMeterBalanceQuantity') || !isComplete) return {}
  const rows = record.safeMeterBalanceQuantityInfoList ?? []
  // One reason is sent for all meters, the last that isn't empty: 'a', '', 'b' gives 'b'. Tags are
  // gathered without duplicates, so 1, 1, 2 becomes '1,2'. With none of either, the flag is left
  // out too, not sent as false.
  const reasons = rows.map(({ addBlack }) => addBlack).filter(Boolean)
  const tags = new Set(rows.map(({ userTag }) => userTag).filter(Boolean))
  return {
    ...(reasons.length && { userBlackFlag: true, addBlackReason: reasons[reasons.length - 1] }),
    ...(tags.size && { userTagFlag: true, userTagIds: [...tags].join(',') }),
  }
}

const sentPhotos = (photos: ULMImageModel[]) =>
  photos.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl }))

function besideTheForm(tenantFlag: TenantFlagMap, record: WorkingRecord): Body {
  const silentMeter = record.longtimeNoCommunicationOperationRecord
  const isTimed = flagOn(tenantFlag, 'dataTemporaryExpireConfig') && record.cacheTime
  return {
    notifyList: record.notifyList,
    taskRecordId: record.taskRecordId,
    longitude: record.longitude ?? '',
    latitude: record.latitude ?? '',
    costTime: record.costTime,
    execTime: record.execTime || '',
    time: record.time,
    ...(record.otherSystemData && { otherData: record.otherSystemData.otherData }),
    ...(record.printPhotos && { printPhotos: sentPhotos(record.printPhotos) }),
    ...(isTimed && { dataTemporaryTime: record.cacheTime }),
    ...(flagOn(tenantFlag, 'digitalDoorplateFlag') && { digitalDoorplate: record.digitalDoorplate }),
    ...(silentMeter && { safeMeterLongtimeNoCommunicationOperationRecordDto: silentMeter }),
  }
}

/** What changes by itself between two tries. */
const OWN_PACE = ['time', 'costTime', 'longitude', 'latitude', 'dataTemporaryTime']

/** What was entered, as it goes out. */
export const contentOf = (body: Body): Body => ULMBase.omit(body, ...OWN_PACE)

/** A household's inspection as the server takes it. The record stays as it is: a second try sends the same. */
export function recordBody(tenantFlag: TenantFlagMap, record: WorkingRecord): Body {
  // Takes the second to fourth template group by position, so a change in the order of the groups
  // changes what is sent.
  const sentGroups = getTaskRecordTemObj(tenantFlag).templatesObjs.slice(1, 4)
  const fields = sentGroups.flatMap(({ templetDetailList }) => templetDetailList)
  const body: Body = {
    ...Utils.getTemplatesData(fields, record),
    ...besideTheForm(tenantFlag, record),
    ...balanceMarks(tenantFlag, record),
  }
  // As text, because the states below are compared as strings; a number 2 would not be found among
  // '2' and '3'.
  const state = String(body.safecheckState)

  body.problemList = problemRows(record, state)
  if (hasNoCollections(tenantFlag, state)) {
    body.deviceCollectionRecordList = []
    delete body.gasSceneIds
  } else {
    body.deviceCollectionRecordList = collectionRows(record)
    // Reads the signature and its helper keys from the body, so it must run before these are
    // deleted below.
    Object.assign(body, satisfaction(body, record))
  }
  if (isNoVisit(state)) delete body.signature
  if (ULMBase.isEmpty(body.responsiblePhotoList) || !body.responsiblePhotoList.length) {
    delete body.responsiblePhotoList
  }
  const hasReactNumber = flagExtra(tenantFlag, 'taskrecordNumberRequired').problemReactNumberShow
  // Needs both the tenant's setting and state 2 or 3; otherwise a number left over from an earlier
  // choice would go along.
  if (!hasReactNumber || !STATES_WITH_REACT_NUMBER.includes(state)) delete body.problemReactNumber
  // The form's field goes out under another name, with an empty text when nobody was chosen; the
  // old key is dropped below in either case.
  if (flagOn(tenantFlag, 'taskRecordCoordinator')) body.coordinators = body.coordinatIds || ''
  return ULMBase.omit(
    body,
    'proAndCollList',
    'coordinatIds',
    'signature__evaluate',
    'signature__rate',
    'signature__replace',
  )
}
