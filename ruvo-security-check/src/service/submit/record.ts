import { deliver, openStore, ULMBase, writeDraft, type RequestFailure } from '#framework'
import type { TenantFlagMap } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import type { WorkingRecord } from '../../record/workingRecord'
import { call, held } from '../server'
import { sendBalance } from './balance'
import { contentOf, recordBody } from './body'
import { sendCustomer, sendMeters } from './customer'
import { hasFlowmeters, sendPhotos } from './photos'

const CHANGED_MEANWHILE = '200041'
const RECORD_TIME_OUT = 50_000

/** Writes the record's draft again, so that a later try goes on where this one has ended. */
export type Keep = () => Promise<unknown>

async function sendTags(record: WorkingRecord) {
  // An emptied choice is one too.
  if (record.offlineTagIds === undefined || record.offlineTagIds === null) return
  await call(
    'editUserTags',
    { userId: record.userId, tagIds: record.offlineTagIds },
    { texts: { failed: '更新用户标记失败，', unanswered: '更新用户标记失败' } },
  )
  delete record.offlineTagIds
  delete record.offlineTags
}

async function sendFlowmeters(tenantFlag: TenantFlagMap, record: WorkingRecord, keep: Keep) {
  if (!hasFlowmeters(tenantFlag, record)) return
  const { flowMeterMobile, flowMeterInfoList = [] } = record.flowMeterMobileResp!
  const flowMeterList = flowMeterInfoList.map((entry) => ({
    // These are for the form alone.
    ...ULMBase.omit(entry, 'gasType', 'inspectionInfoLastTime'),
    photosList: (entry.photosList ?? []).map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl })),
  }))
  const { userNo, addressId, taskRecordId } = record
  const body = { userNo, addressId, taskRecordId, flowmeterMobile: flowMeterMobile, flowMeterList }
  await call(
    'addFlowMeter',
    { reqJson: JSON.stringify(body) },
    { texts: { failed: '流量计登记提交失败，', unanswered: '流量计登记提交失败' } },
  )
  record.offlineFlowMeter = false
  // A full device is no reason not to send the rest.
  await keep().catch(console.error)
}

type Status = Pick<WorkingRecord, 'scStatus' | 'execTime'>

/** The time of the inspection tells whose record the server has. */
const isArrival = ({ scStatus, execTime }: Status, sent: Status) =>
  scStatus === 1 && !!execTime && execTime === sent.execTime

/** Whether the server has all that a draft holds: the app was closed before it learned so. */
export function hasArrived(tenantFlag: TenantFlagMap, record: Status, draft: WorkingRecord) {
  if (!isArrival(record, draft)) return false
  const { sent } = draft.attempt ?? {}
  return !sent || sent === JSON.stringify(contentOf(recordBody(tenantFlag, draft)))
}

async function sendRecord(tenantFlag: TenantFlagMap, record: WorkingRecord) {
  const body = recordBody(tenantFlag, record)
  const texts = { failed: '记录提交失败,', unanswered: '记录提交超时' }
  const { taskRecordId } = record
  try {
    await deliver<any, Record<string, any>>({
      attempt: (record.attempt ??= {}),
      content: contentOf(body),
      send: () =>
        call('recordProcess', { reqJson: JSON.stringify(body) }, { texts, timeout: RECORD_TIME_OUT }),
      find: async (_attempt, sent) => {
        const there = await held('record/detail', { taskRecordId }, texts.unanswered)
        return there && isArrival(there, sent) ? there : undefined
      },
      // The inspector's own first try has made the version that he corrects now.
      correct: ({ time }) => {
        body.time = record.time = time
      },
    })
  } catch (failure) {
    const isChanged = (failure as RequestFailure).response?.responseCode === CHANGED_MEANWHILE
    if (isChanged && record.isCache) record.isOverdueData = true
    throw failure
  }
}

/** The list's own copy of the record follows; the record itself is already sent. */
const refresh = (record: WorkingRecord) =>
  call('record/detail', { taskRecordId: record.taskRecordId }, { force: true }).catch((failure) =>
    console.log('更新缓存记录失败', failure.message),
  )

/**
 * Sends a household's inspection, step by step; the first that fails ends it with its message. What has gone through
 * is marked in the record itself, so that another try does not send it twice. The caller deletes the draft.
 */
export async function doTaskRecordSubmit(tenantFlag: TenantFlagMap, record: WorkingRecord, keepDraft?: Keep) {
  const store = openStore()
  const keep = async () => {
    if (keepDraft) await keepDraft()
    else if (record.isCache) await writeDraft(TaskRecordCacheModel, record, store)
  }
  try {
    await sendCustomer(tenantFlag, record)
    await sendMeters(tenantFlag, record)
    await sendBalance(tenantFlag, record)
    await sendTags(record)
    await sendPhotos(tenantFlag, record, keep)
    await sendFlowmeters(tenantFlag, record, keep)
    await sendRecord(tenantFlag, record)
  } catch (failure) {
    // What has gone through must not go again, also when the app has been closed meanwhile.
    await keep().catch(console.error)
    throw failure
  }
  await refresh(record)
}
