import { asModel, openStore, writeDraft } from '#framework'
import { TaskRecordCacheModel, TaskRecordModel } from '../models'
import type { FlowmeterInfo } from '../record/flowmeters'
import type { Id } from '../record/types'
import type { WorkingRecord } from '../record/workingRecord'
import { call } from './server'

interface Registration {
  flowMeterMobile?: string
  flowMeterInfoList?: FlowmeterInfo[]
}

const stored = async (taskRecordId: Id) => {
  const store = openStore()
  const [draft, downloaded] = await Promise.all([
    store.get<WorkingRecord>(asModel(TaskRecordCacheModel, { taskRecordId })),
    store.get<WorkingRecord>(asModel(TaskRecordModel, { taskRecordId })),
  ])
  return { draft, downloaded }
}

export interface FlowmeterQuestion {
  userNo?: string
  addressId?: Id
  taskRecordId: Id
  isCanDoTask: number
}

/** The registration that waits in the record's draft, else the server's list; offline the downloaded one. */
export async function loadFlowmeters(asked: FlowmeterQuestion, isOffline: boolean) {
  const { userNo, addressId, taskRecordId, isCanDoTask: type } = asked
  const { draft, downloaded } = await stored(taskRecordId)
  const known = (downloaded?.flowMeterMobileResp ?? {}) as Registration
  const kept = draft?.flowMeterMobileResp as Registration | undefined
  let registration = kept ?? known
  if (!kept && !isOffline) {
    const { result, args } = await call('flowMeterListQuery', { userNo, addressId, taskRecordId, type })
    registration = { flowMeterInfoList: result ?? [], flowMeterMobile: args?.flowmeterMobile }
  }
  return { registration, known: known.flowMeterInfoList ?? [], canKeep: !!draft || !!downloaded }
}

/** Keeps a registration with the record, which sends it. */
export async function keepFlowmeters(
  taskRecordId: Id,
  flowMeterMobileResp: WorkingRecord['flowMeterMobileResp'],
) {
  const { draft, downloaded } = await stored(taskRecordId)
  const base: WorkingRecord = { ...(draft ?? downloaded), offlineFlowMeter: true, flowMeterMobileResp }
  if (!draft) {
    // A downloaded row lists items, meters and signature as the server does: a form makes them anew.
    for (const name of ['problemList', 'deviceCollectionRecordList', 'meterList', 'signature'] as const) {
      delete base[name]
    }
    base.cacheTime = Date.now()
  }
  await writeDraft(TaskRecordCacheModel, base)
}

/** After a registration was sent by itself, the record has none to send. */
export async function dropFlowmeters(taskRecordId: Id) {
  const { draft } = await stored(taskRecordId)
  if (!draft) return
  const rest: WorkingRecord = { ...draft, offlineFlowMeter: false }
  delete rest.flowMeterMobileResp
  await writeDraft(TaskRecordCacheModel, rest)
}

/** Who only had a look has not worked for the record meanwhile. */
export async function dropLeaveTime(taskRecordId: Id) {
  const { draft } = await stored(taskRecordId)
  if (!draft?.leavePageTime) return
  const rest = { ...draft }
  delete rest.leavePageTime
  await writeDraft(TaskRecordCacheModel, rest)
}
