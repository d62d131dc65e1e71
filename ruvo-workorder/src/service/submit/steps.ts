import { askServer, deliver, needUploaded } from '#framework'
import { sendCollection, type CollectionRecord, productCode } from '#shared'
import { ask, flagExtra, flagOn, pendingPhotos, Utils } from '#ui'
import { LAST_OPEN } from '../../constants'
import { ARREARS } from '../../record/arrears'
import { collectionRequirement, hasArrived, saysSame, wantsSuspension } from '../../record/finishRules'
import type { Order } from '../../record/types'
import { askOrder, updateOrder } from '../order'
import { cachedFields, formatPhotoTime, loadGroups, sendTask, unsentTasks } from '../subTasks'
import { confirmFees, settlePrepaid } from './money'
import type { Step, Submission } from './types'

/** What the order's type wants to know of the household must have been collected. */
const needCollection: Step = async ({ flags, form, values }) => {
  const requirement = collectionRequirement(flags, form, values)
  const decisive = requirement?.[requirement.key as keyof typeof requirement]
  if (!requirement || !decisive || form.collectionInfo?.length || form.collectionSent === decisive) return
  const { result } = await askServer<Record<string, string> | null>(
    {
      url: '/tolvar/collect/collectConfig/queryDataValueMap',
      prefixName: 'tolvar',
      params: {
        reqJson: JSON.stringify({
          productCode: productCode.workorder,
          dataType: requirement.value,
          dataValueList: decisive.split('|'),
        }),
      },
    },
    { unanswered: '网络异常，请稍后再试' },
  )
  const isWanted = Object.values(result ?? {}).some((ids) => !!ids)
  if (isWanted) throw new Error('信息采集未录不可提交')
}

/** A sub-task whose form is not on the device would be sent without its values. */
const loadForms: Step = async ({ form: { operateOfflineData: cache } }) => {
  for (const { templetType, offlineStatus } of unsentTasks(cache)) {
    if (offlineStatus === 'delete' || cachedFields(cache, templetType).length) continue
    await loadGroups(cache, templetType).catch((failure) => {
      throw new Error(`任务信息提交失败！${failure.message}`)
    })
  }
}

const uploadAll: Step = async ({ form, fields, keep }) => {
  const cache = form.operateOfflineData
  const photos = () => [
    ...pendingPhotos(fields, form),
    ...unsentTasks(cache)
      .filter(({ offlineStatus }) => offlineStatus !== 'delete')
      .flatMap((task) => pendingPhotos(cachedFields(cache, task.templetType), task)),
  ]
  await needUploaded(photos, { afterEach: keep })
}

/** Somebody else may have edited the order while it was being worked on. */
const findChanges: Step = async ({ id, form, keep, reload }) => {
  const { result } = await askServer(
    { url: '/workorder/mobile/order/checkIsChange', params: { woId: id, updateTime: form.updateTime } },
    { failed: '工单信息是否变更校验失败，', unanswered: '网络异常，工单信息是否变更校验失败' },
  )
  if (!result?.isChange) return
  const message = '工单信息已发生变更，请重新核实后提交'
  if (await ask({ title: '提示', message, confirmButtonText: '确定', cancelButtonText: '取消' })) {
    await keep()
    await reload()
  }
  return false
}

const sendTags: Step = async ({ id, form, keep }) => {
  if (form.offlineTagIds === undefined) return
  await askServer(
    { url: '/workorder/mobile/order/updateUserTag', params: { woId: id, tagIds: form.offlineTagIds } },
    { failed: '更新用户标记失败，', unanswered: '更新用户标记失败' },
  )
  delete form.offlineTagIds
  delete form.offlineTags
  await keep()
}

const checksPhotoTime = ({ flags }: Submission) => flagOn(flags, 'appWoSubmitCheckPhotoTimeFlag')

const sendTasks: Step = async (order) => {
  const { id, form, keep } = order
  const cache = form.operateOfflineData
  const tasks = unsentTasks(cache)
  if (checksPhotoTime(order)) {
    for (const task of tasks) {
      if (task.offlineStatus === 'delete') continue
      for (const field of cachedFields(cache, task.templetType)) {
        order.maxPhotoTime = Utils.getMaxPhotoTime(field, task, order.maxPhotoTime)
      }
    }
  }
  for (const task of tasks) {
    await sendTask(cache, task, { workerId: id, maxPhotoTime: formatPhotoTime(order.maxPhotoTime), keep })
  }
}

/** The security check's dangers as they were dealt with. */
function dangerAnswers({ fields, values }: Submission) {
  const answers = fields.filter(({ problemsChoseFlag }) => problemsChoseFlag)
  for (const { enName } of fields) {
    if (/^problemsChose_(title|id_|reason_)/.test(enName)) delete values[enName]
  }
  return answers
}

const build: Step = async (order) => {
  const { id, form, fields, flags, costTime } = order
  const sent = Utils.getTemplatesData(fields, form)
  order.values = { ...sent, id }
  const completionType = Array.isArray(form.status) ? form.status[0]?.ext : undefined
  if (completionType) order.values.completionType = completionType
  if (flagExtra(flags, 'safecheckToWorkOrderFlag').problemsDetail) {
    order.values.problemsDetail = dangerAnswers(order).map(({ id: problemId }) => ({
      problemId,
      handledState: sent[`problemsChose_id_${problemId}`] ? 2 : 1,
      handledCondition: sent[`problemsChose_reason_${problemId}`],
    }))
  }
  if (flagOn(flags, 'woExecuteTimeConsumFlag')) order.values.costTime = costTime
}

const sendCollected: Step = async (order) => {
  const { id, form, flags, values, keep } = order
  const records = form.collectionInfo as CollectionRecord[] | undefined
  if (!records?.length) return
  await sendCollection(
    {
      recordId: String(id),
      productCode: productCode.workorder,
      userNo: form.userNo,
      userName: form.userName,
      address: form.userAddress,
      maxPhotoTime: checksPhotoTime(order) ? formatPhotoTime(order.maxPhotoTime) : undefined,
    },
    { value: records, tenantId: form.tenantId },
    { failed: '信息采集提交失败！', unanswered: '网络异常，请稍后再试' },
  )
  // Should a later step fail, the next try knows what has been sent, and for what.
  const requirement = collectionRequirement(flags, form, values)
  form.collectionSent = requirement?.[requirement.key as keyof typeof requirement] ?? ''
  delete form.collectionInfo
  await keep()
}

const askToSuspend: Step = async (order) => {
  order.isSuspended = wantsSuspension(order.flags, order.values)
  return !order.isSuspended || ask({ message: '确认挂起该工单吗？' })
}

/** Filled in by the screen, anew at each look. */
const BY_ITSELF = [ARREARS, 'execLocationAddress']

/** All that the worker has entered, to tell what was added after a try. */
const enteredIn = ({ fields, form }: Submission) => [
  Utils.getTemplatesData(
    fields.filter(({ enName }) => !BY_ITSELF.includes(enName)),
    form,
  ),
  unsentTasks(form.operateOfflineData),
  form.collectionInfo?.length ? form.collectionInfo : '',
  form.offlineTagIds ?? '',
]

/** The server's order, once it has ended; `isSame` where it says what was entered here. */
async function findEnded({ id, flags, fields, values, loaded }: Submission) {
  const { result } = await askOrder<Order>('selectDetail', id)
  if (!hasArrived(loaded, result, wantsSuspension(flags, values))) return undefined
  return { isSuspended: Number(result.status) <= LAST_OPEN, isSame: saysSame(result, fields, values) }
}

const send: Step = async (order) => {
  const { form, values } = order
  const maxPhotoTime = checksPhotoTime(order) ? formatPhotoTime(order.maxPhotoTime) : undefined
  form.attempt = {}
  await deliver<unknown, unknown>({
    attempt: form.attempt,
    content: enteredIn(order),
    find: async () => {
      const ended = await findEnded(order)
      return ended?.isSame ? ended : undefined
    },
    send: () => updateOrder({ ...values, ...(maxPhotoTime && { maxPhotoTime }) }),
  })
}

/**
 * Whether an earlier try has ended the order. What was entered since, or what a colleague has ended in other words,
 * can't follow, and must not be lost with the draft.
 */
async function hasEnded(order: Submission) {
  const { attempt } = order.form
  const ended = attempt?.since && (await findEnded(order))
  if (!ended) return false
  if (!ended.isSame || attempt.sent !== JSON.stringify(enteredIn(order))) {
    attempt.isTold = true
    throw new Error('该工单已完结，录入的内容未能全部提交')
  }
  order.isSuspended = ended.isSuspended
  delete order.form.attempt
  return true
}

const steps: Step[] = [
  needCollection,
  settlePrepaid,
  confirmFees,
  loadForms,
  uploadAll,
  findChanges,
  sendTags,
  sendTasks,
  build,
  sendCollected,
  askToSuspend,
  send,
]

/** Sends an order, one step after another; what is done stays done for the next try. Answers whether it was sent. */
export async function submitOrder(order: Submission) {
  // Should the app end on the way, the next try has all that was typed.
  await order.keep()
  if (await hasEnded(order)) return true
  for (const step of steps) if ((await step(order)) === false) return false
  return true
}
