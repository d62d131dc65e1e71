import {
  CorrectionMissed,
  deliver,
  needUploaded,
  openStore,
  writeDraft,
  type ULMImageModel,
} from '#framework'
import { Utils, type TenantFlagMap } from '#ui'
import { getRepairTemplatesObjs } from '../../forms/repairForm'
import { InspectCacheModel, RepairCacheModel } from '../../models'
import { repairRows } from '../../record/repairModel'
import type { WorkingRepair } from '../../record/workingRepair'
import { call, held } from '../server'
import { contentOf, signatureType } from './body'
import { sendCustomer, sendMeters } from './customer'

const NOT_AS_DEMANDED = '2'
const NO_INSPECTION = '2'
const DONE = 2

interface Submit {
  tenantFlag: TenantFlagMap
  repair: WorkingRepair
  /** A supervisor's visit. */
  isInspect?: boolean
  /** Writes the draft again after each photo: its file is gone by then. */
  keep?: () => Promise<unknown>
}

/** A rectification or a supervisor's visit as the server takes it. */
export function repairBody({ tenantFlag, repair, isInspect = false }: Submit): Record<string, any> {
  const groups = getRepairTemplatesObjs({ tenantFlag, isInspect }).slice(1)
  const fields = groups.flatMap(({ templetDetailList }) => templetDetailList)
  const { taskRecordId, processId, longitude = '', latitude = '', problemList } = repair
  const { signature__replace, ...values } = Utils.getTemplatesData(fields, repair)
  const photos: ULMImageModel[] = values.photoList || []
  const body = {
    ...values,
    photoList: photos.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl })),
    taskRecordId,
    processId,
    problemList: problemList ? repairRows(problemList) : [],
    longitude,
    latitude,
  }
  if (isInspect) {
    const isInspected = String(values.inspectStatus) !== NO_INSPECTION
    return isInspected ? body : { ...body, problemRectificationProcessResult: '' }
  }
  return {
    ...body,
    nextRectDate: String(values.processState) === NOT_AS_DEMANDED ? values.nextRectDate : '',
    costTime: repair.costTime,
    execTime: repair.execTime || '',
    signatureType: signatureType({ signature: values.signature, signature__replace }),
  }
}

function photosOf({ photoList, problemList, signature }: WorkingRepair) {
  const ofProblems = Object.values(problemList?.value ?? {}).flatMap((held) => held.appFinishPhotos || [])
  return [...(photoList || []), ...ofProblems, signature]
}

async function sendRepair(given: Submit) {
  const { repair, isInspect } = given
  const { taskRecordId } = repair
  const body = repairBody(given)
  const reqJson = JSON.stringify(body)
  const path = isInspect ? 'problem/inspect/submit' : 'problem/process'
  const texts = { failed: '整改记录提交失败,', unanswered: '整改记录提交超时' }
  await deliver<unknown, Record<string, any>>({
    attempt: (repair.attempt ??= {}),
    content: contentOf(body),
    send: () => call(path, { reqJson }, { texts }),
    find: async (_attempt, sent) => {
      // Nothing tells one supervisor's visit from another.
      if (isInspect) return false
      const { handleState, execTime } =
        (await held('problem/detail', { taskRecordId }, texts.unanswered)) ?? {}
      return Number(handleState) === DONE && !!execTime && execTime === sent.execTime
    },
  }).catch((failure) => {
    // It is handled once: the evening's run has nothing to try any more.
    if (failure instanceof CorrectionMissed) repair.isOverdueData = true
    throw failure
  })
}

/** Sends a rectification, or a supervisor's visit, step by step; the first that fails ends it with its message. */
export async function doRepairSubmit({ tenantFlag, repair, isInspect = false, ...given }: Submit) {
  const store = openStore('safechecknew')
  const Model = isInspect ? InspectCacheModel : RepairCacheModel
  const keep = async () => {
    if (given.keep) await given.keep()
    else if (repair.isCache) await writeDraft(Model, repair, store)
  }
  try {
    await sendCustomer(tenantFlag, repair)
    await sendMeters(tenantFlag, repair)
    await needUploaded(() => photosOf(repair), { afterEach: keep, prefixName: 'safechecknew' })
    await sendRepair({ tenantFlag, repair, isInspect })
  } catch (failure) {
    // What has gone through must not go again, also when the app has been closed meanwhile.
    await keep().catch(console.error)
    throw failure
  }
  await call('problem/detail', { taskRecordId: repair.taskRecordId }, { force: true }).catch((failure) =>
    console.log('更新缓存整改记录失败', failure.message),
  )
}
