import { askServer, ULMBase } from '#framework'
import { emptyCache } from '../record/orderForm'
import { isMeterForm, MeterWork, NO_NUMBER, noMeters, type MeterLists } from '../record/meters'
import type { MeterRecord, SubTaskCache, TaskType } from '../record/types'
import { loadGroups, loadRecords } from './subTasks'

/** Nothing when they could not be loaded: the number can be typed as well. */
async function askMeters(call: string, params: Record<string, unknown> = {}) {
  const answer = await askServer<MeterRecord[] | null>({ url: `/datasource/meter/${call}`, params }).catch(
    () => undefined,
  )
  return answer && (Array.isArray(answer.result) ? answer.result : [])
}

/** From the draft if they are there, so that the form works without a network. */
async function cached(
  held: string | undefined,
  load: () => Promise<MeterRecord[] | undefined>,
  keep: (text: string) => void,
) {
  if (held) return ULMBase.tryGetJson(held) as MeterRecord[]
  const list = await load()
  if (list?.length) keep(JSON.stringify(list))
  return list
}

const byNumber = (list: MeterRecord[], number: string, id: string) =>
  new Map(list.map((meter) => [String(meter[number] || `${meter[id]}${NO_NUMBER}`), meter]))

export async function loadMeters(
  item: TaskType,
  cache: SubTaskCache,
  isReadOnly: boolean,
): Promise<MeterLists> {
  const type = Number(item.templetType)
  if (!isMeterForm(type)) return noMeters()
  const { userNo, addressId, workerId, templetType } = item
  const params = {
    ...{ userNo, addressId, workerId, templetType },
    ...(type === MeterWork.replaced && { changeFlag: true }),
    ...(isReadOnly && { finishFlag: true }),
  }
  const meters =
    type === MeterWork.installed
      ? []
      : await cached(
          cache.meterByUser[templetType],
          () => askMeters('getMeterByUser', params),
          (text) => (cache.meterByUser[templetType] = text),
        )
  const models =
    type > MeterWork.replaced
      ? []
      : await cached(
          cache.meterByModelId,
          () => askMeters('getMeterByModelId'),
          (text) => (cache.meterByModelId = text),
        )
  const isOld = type === MeterWork.replaced
  return {
    meterNo: isOld ? new Map() : byNumber(meters ?? [], 'meterNo', 'meterId'),
    oldMeterNo: isOld ? byNumber(meters ?? [], 'oldMeterNo', 'oldMeterId') : new Map(),
    models: models ?? [],
    isPartial: !meters || !models,
  }
}

/** Brings all that a kind of work needs onto the device, so that it can be done without a network. */
export async function prepareTask(item: TaskType, cache: SubTaskCache) {
  const fresh = emptyCache()
  await Promise.all([
    loadGroups(fresh, item.templetType),
    loadRecords(fresh, item.workerId, item.typeId),
    loadMeters(item, cache, false),
  ])
  Object.assign(cache.templet, fresh.templet)
  Object.assign(cache.selectList, fresh.selectList)
}

/** A meter by its number, wherever it is or at one customer's; nothing when nobody knows it. */
export async function findMeter(
  meterNo: string,
  orgCode: string,
  customer?: TaskType,
): Promise<MeterRecord | undefined> {
  const ofCustomer = customer && ULMBase.pick(customer, 'userNo', 'addressId', 'workerId', 'templetType')
  const url = `/datasource/meter/${customer ? 'getMeterByUser' : 'getMeterByMeterNo'}`
  const { result } = await askServer({ url, params: { meterNo, orgCode, ...ofCustomer } })
  const [meter] = [result].flat()
  // The answer for an unknown number has nothing but a code and a message.
  const isUnknown = !meter || ('returnCode' in meter && Object.keys(meter).length === 2)
  return isUnknown ? undefined : meter
}
