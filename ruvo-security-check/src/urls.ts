/*
 * Ties request paths of the security check to the way each is answered without a connection. An
 * entry comes from `rows` or `row`, which name a local model through its serialized description,
 * or it is the shared `kept`, which names no model. The helpers run while this module loads, so
 * the models have to be ready by then. Several paths read the same model under different orders:
 * `TaskRecordModel` serves the record lists by plan type, `doneIndex` or `auditRejectIndex`, and
 * the record detail as well.
 */
import type { ModelClass, UrlConfig } from '#framework'
import {
  BuildingModel,
  HousingEstateModel,
  PlanModel,
  RepairModel,
  SafecheckStateExecCountModel,
  TaskRecordModel,
  UnitModel,
} from './models'

/** Offline these are answered by the rows that a download has left; `order` names a row's place in the list. */
const rows = (model: ModelClass, order: string | string[]): UrlConfig => ({
  offline: 2,
  dataConfig: { model: model.serializeDescription(), type: 1, order },
})
/**
 * The detail paths use this: `type` is 0 where `rows` has 1, and a single record needs no `order`.
 */
const row = (model: ModelClass): UrlConfig => ({
  offline: 2,
  dataConfig: { model: model.serializeDescription(), type: 0 },
})

/** Offline the whole answer to the same question comes again. */
const kept: UrlConfig = { offline: 2 }

/**
 * Two fields together give the place here. One array serves lists of both `PlanModel` and
 * `TaskRecordModel`, so a change to it reorders plans and records alike.
 */
const BY_PLAN_TYPE = ['planType', 'planTypeLocal']

/** What is answered from the device; all else is for the server alone. */
export const urls: Record<string, UrlConfig> = {
  '/safecheck/mobile/getTenantFlag': { offline: 1 },

  '/safecheck/mobile/task/page': rows(PlanModel, BY_PLAN_TYPE),
  '/safecheck/mobile/task/detail': row(PlanModel),
  '/safecheck/mobile/getPlanHousingEstateList': rows(HousingEstateModel, 'index'),
  '/safecheck/mobile/getPlanHousingEstateBuildingList': rows(BuildingModel, 'index'),
  '/safecheck/mobile/getPlanHousingEstateUnitList': rows(UnitModel, 'index'),

  '/safecheck/mobile/record/page': rows(TaskRecordModel, BY_PLAN_TYPE),
  '/safecheck/mobile/record/bySearch': rows(TaskRecordModel, BY_PLAN_TYPE),
  '/safecheck/mobile/record/getSafecheckStateExecCount': rows(SafecheckStateExecCountModel, 'index'),
  '/safecheck/mobile/record/pageBySafecheckState': rows(TaskRecordModel, 'doneIndex'),
  '/safecheck/mobile/record/auditReject/page': rows(TaskRecordModel, 'auditRejectIndex'),
  '/safecheck/mobile/record/detail': row(TaskRecordModel),

  '/safecheck/mobile/problem/page': rows(RepairModel, 'index'),
  '/safecheck/mobile/problem/detail': row(RepairModel),

  '/safecheck/mobile/user/getSafeCheckUserList': kept,
  '/safecheck/mobile/templet/show': kept,
  '/safecheck/mobile/templet/getAllObject': kept,
  '/safecheck/mobile/templet/getAllDeviceCollection': kept,
  '/safecheck/mobile/getDataDictionary': kept,
  '/safecheck/mobile/getChangeWayList': kept,
  '/safecheck/mobile/getExcuteNotifyList': kept,
  '/safecheck/mobile/getProtocol': kept,
  '/safecheck/mobile/getStuffList': kept,
  '/safecheck/mobile/pay/getPayTypeList': kept,
  '/safecheck/mobile/problem/inspect/rectificationEnumList': kept,
}
