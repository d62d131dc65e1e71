import type { ModelClass, UrlConfig } from '#framework'
import { MeterReadPlanModel, TaskRecordModel } from './models'

/** Offline these are answered by the rows that a download has left; `order` names a row's place in the list. */
const rows = (model: ModelClass, order?: string | string[]): UrlConfig => ({
  offline: 2,
  dataConfig: { model: model.serializeDescription(), type: 1, order },
})

const row = (model: ModelClass): UrlConfig => ({
  offline: 2,
  dataConfig: { model: model.serializeDescription(), type: 0 },
})

/** Offline the whole answer to the same question comes again. */
const kept: UrlConfig = { offline: 2 }

const BY_ORDER = ['sortType', 'orderBy']

/** What is answered from the device; all else is for the server alone. */
export const urls: Record<string, UrlConfig> = {
  '/meterread/mobile/querySysUserInfo': { offline: 1 },

  '/meterread/mobile/task/page': rows(MeterReadPlanModel),
  '/meterread/mobile/task/getTaskById': row(MeterReadPlanModel),
  '/meterread/mobile/record/multiMeterNotExecList': rows(TaskRecordModel, BY_ORDER),
  '/meterread/mobile/record/multiMeterSearchListNew': rows(TaskRecordModel, BY_ORDER),
  '/meterread/mobile/record/multiMeterExecListByReadCondition': rows(TaskRecordModel, 'doneIndex'),
  '/meterread/mobile/record/queryTaskRecordUserDetail': row(TaskRecordModel),

  '/meterread/mobile/record/execList': kept,
  '/meterread/mobile/record/getReadConditionList': kept,
  '/meterread/mobile/record/getBankList': kept,
  '/meterread/mobile/record/getReadWayList': kept,
  '/meterread/mobile/record/getMeterStateList': kept,
  '/meterread/mobile/getDictList': kept,
  '/meterread/mobile/getUserTagList': kept,
  '/meterread/mobile/workOrder/handlerGroupList': kept,
  '/meterread/mobile/workOrder/workOrderTypeList': kept,
}
