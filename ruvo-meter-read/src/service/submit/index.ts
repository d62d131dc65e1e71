import {
  CorrectionMissed,
  deliver,
  needUploaded,
  openStore,
  writeDraft,
  type Attempt,
  type RequestFailure,
} from '#framework'
import { flagOn } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import { taskRecordIds } from '../../record/key'
import { hasArrived, type SentReading } from '../../record/saved'
import type { Customer } from '../../record/types'
import { settleFacts } from '../facts'
import { PREFIX } from '../../state'
import { call } from '../server'
import { enteredIn, readingEntries, waterSummary, type SubmitGiven } from './entries'
import * as side from './sideRecords'

export interface SubmitOptions extends SubmitGiven {
  /** Where the readings go. */
  submitUrl?: string
  /** Whether they are there already; by default the customer's own record tells it. */
  hasArrived?: (attempt: Attempt, sent: SentReading[]) => Promise<boolean>
  /** Writes down what has gone through; by default into the record's draft, if there is one. */
  keep?: () => Promise<unknown>
}

const READINGS = 'record/batchProcess'
const CHANGED_MEANWHILE = '200041'

const photosOf = ({ recordList }: Customer) => [
  ...recordList.flatMap(({ photoList }) => photoList ?? []),
  ...recordList.slice(0, 1).map(({ signature }) => signature),
]

/** The device's copy follows the server's; a later look at the customer brings it all the same. */
async function refresh({ taskId, innerUserNo, recordList }: Customer) {
  const params = { taskId, innerUserNo, taskRecordIds: taskRecordIds({ recordList }) }
  const more = { force: true, outlivesPage: true }
  const answer = await call<Customer | null>('record/queryTaskRecordUserDetail', params, more).catch(
    ({ message }) => console.log('本地记录未更新：', message),
  )
  return answer?.result ?? undefined
}

async function sendReadings(options: SubmitOptions, keep: () => Promise<unknown>) {
  const { taskRecord, tenantFlag, submitUrl = READINGS } = options
  const isThere = async (_: Attempt, sent: SentReading[]) => hasArrived(sent, await refresh(taskRecord))
  const isWater = flagOn(tenantFlag, 'waterFlag')
  const entries = readingEntries(options)
  const params = {
    reqJsonArray: JSON.stringify(entries),
    ...(isWater ? { userInfoReqJson: JSON.stringify(waterSummary(taskRecord)) } : {}),
  }
  const texts = { failed: '记录提交失败,', unanswered: '记录提交超时' }
  try {
    await deliver<unknown, SentReading[]>({
      attempt: (taskRecord.attempt ??= {}),
      content: enteredIn(entries),
      async send() {
        // Whoever finds the draft after the app's end has to know of this try.
        await keep()
        return call(submitUrl, params, { texts })
      },
      find: options.hasArrived ?? isThere,
    })
  } catch (failure) {
    // A reading that has arrived is closed: a correction stays with those that can't be sent.
    const isOutdated =
      failure instanceof CorrectionMissed ||
      (failure as RequestFailure).response?.responseCode === CHANGED_MEANWHILE
    if (isOutdated) taskRecord.isOverdueData = true
    await keep()
    throw failure
  }
}

/**
 * Sends a customer's readings with all that was collected beside them, one step after another. The first failure
 * ends the chain, with a message for the user; what has gone out by then is not sent again with the next try, also
 * when the app ends in between. Answers whether the readings were sent: those of an incomplete form stay.
 */
export async function doTaskRecordSubmit(options: SubmitOptions) {
  const { taskRecord, tenantFlag = {}, readConditionList = [] } = options
  const store = openStore(PREFIX)
  const rewrite = async () => {
    if (taskRecord.isCache) await writeDraft(TaskRecordCacheModel, taskRecord, store)
  }
  const write = options.keep ?? rewrite
  // A full device must not hold back what would free it.
  const keep = () => write().catch(console.error)

  await needUploaded(() => photosOf(taskRecord), {
    afterEach: write,
    prefixName: PREFIX,
  })

  // It looks for numbers that the next step changes.
  if (await settleFacts(taskRecord)) await keep()
  await side.sendCustomer(taskRecord, keep)
  await side.sendMeters(taskRecord, keep)
  await side.sendTags(taskRecord, keep)
  await side.sendWorkOrders(taskRecord, keep)
  await side.sendCollected(taskRecord, keep)
  await side.sendBalances(taskRecord, tenantFlag, keep)
  await side.updateUserMeterInfoPromise(tenantFlag, taskRecord, readConditionList)

  const isComplete = !!taskRecord.isValidate
  if (isComplete) await sendReadings(options, keep)
  else if (taskRecord.needUpdateUserMeter) {
    taskRecord.needUpdateUserMeter = false
    await keep()
  }
  // Nobody need wait for it.
  void refresh(taskRecord)
  return isComplete
}
