import {
  offerCollection,
  productCode,
  putSignature,
  REFUSED,
  SIGNED_IN,
  takeCollection,
  takeSignature,
  type CollectionRequirement,
} from '#shared'
import { ask, Utils } from '#ui'
import { LAST_OPEN } from '../../constants'
import { isOn, tenantFlags } from '../../state'
import { collectionRequirement } from '../../record/finishRules'
import { fieldsOf, groupsOf, photoSources } from './form'
import { isExecuting, type Visit } from './visit'

const PRODUCT = productCode.workorder
const BY_ORDER = 3

/** Another screen about an order or its customer, by its name, with what it is told. */
export type Way = (visit: Visit) => Target | Promise<Target>
type Target = [name: string, params: Record<string, unknown>]

export const toCustomer =
  (type: string): Way =>
  ({ order: { userNo } }) => ['COSearchUserList', { type, userNo, isHideSearch: true, isJumpDeailPage: true }]

/** Whoever signed here need not sign again for the security check. */
export const toSecurityCheck: Way = async (visit) => {
  const { id: relateId, userNo } = visit.order
  const { signPhoto: value, signPhoto__replace: type } = visit.form
  if (isExecuting(visit)) await putSignature(userNo, { key: SIGNED_IN.workorder, value, type })
  const otherData = { relateIdType: BY_ORDER, relateId }
  return ['SCTaskRecord', { productCode: PRODUCT, otherData, userNo }]
}

function requirement(visit: Visit): CollectionRequirement | undefined {
  const { form } = visit
  return collectionRequirement(tenantFlags(), form, Utils.getTemplatesData(fieldsOf(visit), form))
}

/** To the questions about the household, with what has been answered of them. */
export const toCollection: Way = async (visit) => {
  const { order, form } = visit
  const { id, userNo, residentType = '', orderId = '' } = order
  const isOpen = isExecuting(visit)
  if (isOpen) await offerCollection(String(id), form.collectionInfo)
  const params = {
    isCanDoTask: isOpen ? 1 : 2,
    productCode: PRODUCT,
    recordIdType: `${PRODUCT}R001`,
    recordId: String(id),
    userNo,
    userType: residentType,
    orderId,
    appWatermarkFlag: isOn('woWaterMarkFlag'),
    photoOtherData: visit.photoData,
    origin: photoSources(visit),
    collectionRequiredFlag: requirement(visit),
    isSavePhotoTime: isOn('appWoSubmitCheckPhotoTimeFlag'),
  }
  return ['COCollection', params]
}

/** On every return: a signature from the security check, and what was collected. */
export async function takeBack(visit: Visit) {
  const { order, form } = visit
  if (!isExecuting(visit)) return
  const mayRefuse = isOn('refuseSignFlag')
  const signature = await takeSignature(order.userNo, {
    from: [SIGNED_IN.securityCheck],
    passes: ({ value }) => value === REFUSED && !mayRefuse,
  })
  if (signature) Object.assign(form, { signPhoto: signature.value, signPhoto__replace: signature.type })
  const collected = await takeCollection(String(order.id))
  if (!collected) return
  form.collectionInfo = collected.value.length ? collected.value : undefined
  form.tenantId = collected.tenantId
  form.collectionRequiredFlag = collected.collectionRequiredFlag
}

/**
 * What had to be collected may be something else by now: the order's type was changed after it. Answers what has
 * changed, or the empty text.
 */
export function changedSinceCollection(visit: Visit) {
  const needed = requirement(visit)
  const { collectionInfo, collectionRequiredFlag: former } = visit.form
  if (!needed || !collectionInfo?.length) return ''
  const { key, keyName } = needed
  return former && String(former[key] ?? '') === needed[key] ? '' : keyName
}

export function asksToCollect(changed: string) {
  const message = `录入信息采集后${changed}有变更\n其关联的信息采集必填项同时可能变更\n请进入信息采集页面检查后再提交`
  return ask({ title: `${changed}变更`, message, confirmButtonText: '信息采集' })
}

/** To an order that follows from this one, or a new one for the same customer. */
export const toCreation =
  (operation: 'RELATION' | 'FAST'): Way =>
  (visit) => {
    const { order, form } = visit
    const { id, relationId } = order
    const values = Utils.getTemplatesData(fieldsOf(visit), form)
    const isRelated = operation === 'RELATION'
    const flag = tenantFlags()[isRelated ? 'createRelationWorkorderFlag' : 'quickCreatWororderSyncParamsFlag']
    const names = String(flag?.extra ?? '').split(',')
    const extras = names
      .map((name) => [name, values[name] ?? order[name]])
      .filter(([name, value]) => name && value)
    const params = {
      orderType: 4,
      ...Utils.getTemplatesData(groupsOf(visit)[0]?.templetDetailList ?? [], form),
      extraParams: Object.fromEntries(extras),
      operation,
      ...(isRelated ? { workorderId: id, relationId: relationId || id } : { workorderId: 1 }),
    }
    return ['WOCreateOrder', params]
  }

/** Fees and materials belong to the order that this one follows from. */
function moneyParams(visit: Visit) {
  const { id, relationId, defaultStuffFlag, feeOptType = '', status } = visit.order
  const active = isExecuting(visit) ? 0 : 2
  return {
    relationId: relationId || id,
    status: Number(status) > LAST_OPEN,
    active,
    defaultStuffFlag,
    feeOptType,
  }
}

export const toFees: Way = (visit) => {
  const { order, form } = visit
  const taskIdsTemplate = fieldsOf(visit).find(({ enName }) => enName === 'taskIds')
  const isByType = taskIdsTemplate && isOn('woStuffPayGetChargeOrgNoByWoTypeFlag')
  const params = {
    ...moneyParams(visit),
    workorderId: order.id,
    taskIdsTemplate,
    taskIds: isByType ? Utils.getTemplateData(taskIdsTemplate, form).taskIds : '',
    prePayId: order.prePayId,
  }
  return ['WOFeeList', params]
}

export const toPicks: Way = (visit) => {
  const { relationId: workorderId, ...params } = moneyParams(visit)
  return ['WOCollectList', { ...params, workorderId }]
}
