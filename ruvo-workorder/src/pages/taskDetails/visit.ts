import {
  askServer,
  draftKeeper,
  noDraft,
  tellFailure,
  ULMBase,
  type Attempt,
  type Drafted,
  type RequestFailure,
} from '#framework'
import { ask, flagExtra, keepOrAsk, type TemplateGroup, type TemplateOption, type TemplateValue } from '#ui'
import { reactive } from 'vue'
import { LAST_OPEN, TEMPLATE } from '../../constants'
import { isOn, tenantFlags } from '../../state'
import { draftStore, WorkorderCacheModel } from '../../models/order'
import { ARREARS, arrearsText, type Arrears } from '../../record/arrears'
import { dangerValues, tickUnknown, withDangers } from '../../record/dangers'
import { formFields, isFromSecurityCheck } from '../../record/formRules'
import { emptyCache, hasChanges, merged, shaped, withoutBlanks } from '../../record/orderForm'
import type { Id, Order } from '../../record/types'
import { asDraft, findOrderDraft } from '../../service/drafts'
import { askOrder } from '../../service/order'

/** What an order is opened with, before anything is known of the work on it. */
const newWork = () => ({
  form: {} as TemplateValue,
  startAttempt: {} as Attempt,
  clock: { seconds: 0 },
  isCounting: false,
  latitude: '' as number | '',
  longitude: '' as number | '',
  isPlaceReported: false,
  /** Goes with every photo. */
  photoData: {} as Record<string, any>,
  /** Whether the tenant's inspections can be looked at, and whose product they are. */
  securityCheck: { isOpen: false, isCloud: false },
})

/** An order in the hands of the worker who carries it out, or of whoever looks at it. */
export interface Visit extends Drafted, ReturnType<typeof newWork> {
  /** How its screen was opened: with `active` 0 to carry it out. */
  params: Record<string, unknown>
  order: Order
  /** The form as the server describes it. */
  templates: TemplateGroup[]
}

export const isExecuting = ({ params: { active }, order, isSent }: Visit) =>
  active !== undefined && Number(active) === 0 && Number(order.status) <= LAST_OPEN && !isSent

export const isChanged = ({ templates, form, origin }: Visit) =>
  hasChanges(formFields(templates), form, origin!)

export const drafts = draftKeeper<Visit>({
  model: () => WorkorderCacheModel,
  record: ({ form }) => form,
  isOpen: isExecuting,
  read: ({ form }) => asDraft(form),
  isUntouched: (visit) => !isChanged(visit),
  store: draftStore,
})

/** Whether the user may go: what can't be kept is lost, and he decides. */
export const mayLeave = (visit: Visit) => keepOrAsk(() => drafts.keep(visit))

const UNCLEAR = '上次提交未收到结果，再次提交即可核对，是否仍要离开'

/**
 * Whether the user goes back although nobody knows if his last try has ended the order. If so, it is no longer in his
 * list, and what he has corrected since lies in a draft that he doesn't find.
 */
export async function mayGoUnanswered({ form }: Visit) {
  const { since, isTold } = form.attempt ?? {}
  return !since || isTold || ask({ message: UNCLEAR })
}

async function loadOrder({ id, checkAcceptPerson }: Visit['params']) {
  const more = String(checkAcceptPerson) === 'true' ? { checkAcceptPerson: true } : {}
  return withoutBlanks((await askOrder<Order>('selectDetail', id as Id, more)).result)
}

async function loadForm(order: Order) {
  const { id: workorderId, executeTempletCode } = order
  const params = { workorderId, templetType: executeTempletCode ?? TEMPLATE.execute }
  const { result } = await askServer<TemplateGroup[] | null>({
    url: '/workorder/mobile/templet/show',
    params,
  })
  const groups = result ?? []
  const isWanted = flagExtra(tenantFlags(), 'safecheckToWorkOrderFlag').problemsDetail
  if (!isWanted || !formFields(groups).some(({ enName }) => enName === 'problemsChose')) return groups
  const url = '/datasource/problemsChoseList'
  const question = askServer<TemplateOption[] | null>({ url, params: { woId: workorderId } })
  const { result: dangers } = await question.catch((failure) => {
    // Without its list, the order would be finished without a word about its dangers.
    if (isFromSecurityCheck(order)) throw failure
    tellFailure(failure)
    return { result: null }
  })
  return withDangers(groups, dangers ?? [])
}

async function fill(visit: Visit, order: Order, followsServer = false) {
  const former = visit.origin && isExecuting(visit) ? visit.form : undefined
  visit.order = order
  const isOpen = isExecuting(visit)
  const fields = formFields(visit.templates)
  const record = { ...order, ...dangerValues(order, !isOpen) }
  if (isOpen && isOn('safeProblemsDefaultCheckedFlag')) tickUnknown(fields, record)
  const origin = shaped(fields, record, isOpen)
  // What stands on the screen is newer than its draft.
  if (isOpen && !former) visit.draft = await findOrderDraft(order.id).catch(() => undefined)
  const entered = isOpen ? (former ?? visit.draft) : undefined
  const firstFields = formFields(visit.templates.slice(0, 1))
  const form = entered
    ? merged(origin, entered, { fields, firstFields, followsServer })
    : ULMBase.deepCopy(origin)
  form.operateOfflineData ??= emptyCache()
  // Neither the order nor its draft knows what the customer owes by now.
  form[ARREARS] = visit.form[ARREARS]
  Object.assign(visit, { origin, form })
}

/** Loads an order, with what was entered for it before. */
export async function openVisit(params: Visit['params']) {
  const order = await loadOrder(params)
  const templates = await loadForm(order)
  const visit: Visit = reactive({ ...noDraft(), ...newWork(), params, order, templates })
  await fill(visit, order)
  return visit
}

/** Brings what others have changed meanwhile; `followsServer`: the first group of the form as well. */
export const renew = async (visit: Visit, followsServer: boolean) =>
  fill(visit, await loadOrder(visit.params), followsServer)

/** Asks what the customer owes. Without a network the order can be worked on all the same. */
export async function showArrears(visit: Visit) {
  const { userNo } = visit.order
  if (!userNo || !isOn('arrearsFunctionFlag')) return
  try {
    const url = '/tolvar/paymentInfo/queryArrearsInfo'
    const { result } = await askServer<Arrears | null>({ url, prefixName: 'tolvar', params: { userNo } })
    // A reload of the order may have brought another form meanwhile.
    visit.form[ARREARS] = arrearsText(result ?? {})
  } catch (failure) {
    if ((failure as RequestFailure).response) tellFailure(failure)
  }
}

export async function findSecurityCheck(visit: Visit) {
  const answer = await askServer({ url: '/datasource/checkSafeCheckProductOpen' }).catch(() => undefined)
  const { isOpensafeCheck, safecheckType } = answer?.result ?? {}
  visit.securityCheck = {
    isOpen: String(isOpensafeCheck) === 'true',
    isCloud: safecheckType === 'cloudSafecheck',
  }
}
