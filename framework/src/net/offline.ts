import { ULMBase } from '../base'
import { hasDataModelKeyValue, ULMDataModel } from '../dao'
import { getIndexObjFromSearchIndex, hasIndexFuzzy } from '../dao/indexes'
import type { Row } from '../dao/keys'
import { openStore, type Store } from '../dao/store'
import { ulmic } from '../runtime'
import type { DataConfig, ModelDescription, RequestOptions, ResponseEnvelope } from '../types'
import { getPackageConfig, supportsOffline } from './config'

/** A whole answer, kept by what was asked. */
class ResponseCacheModel extends ULMDataModel {
  static override getStoreName() {
    return 'ResponseCacheModel'
  }
}

const keptAnswer = ({ url, copyParams }: RequestOptions, data?: ResponseEnvelope) =>
  new ResponseCacheModel({ id: `${url}${JSON.stringify(copyParams)}`, data })

/**
 * How a request is answered from the device: the policy of its package, and the database of the screen and the
 * user that asked. Both may have changed by the time the server answers.
 */
export interface OfflinePlace {
  mode: 0 | 1 | 2
  dataConfig?: DataConfig
  /** The user works offline, and the package lets him. */
  worksOffline: boolean
  prefixName: string
  sysUserId: string
}

export function offlinePlace({ url = '', prefixName }: RequestOptions): OfflinePlace {
  const config = getPackageConfig(prefixName)
  const policy = config?.UrlConfigDictory?.[url]
  return {
    mode: policy?.offline || 0,
    dataConfig: policy?.dataConfig,
    worksOffline: ulmic.store.state.ulmic.offline && supportsOffline(config),
    prefixName: (ulmic.runtime.currentConfig || undefined)?.PrefixName ?? '',
    sysUserId: ulmic.store.state.ulmic.sysUserId,
  }
}

const storeAt = ({ prefixName, sysUserId }: OfflinePlace) => openStore(prefixName, sysUserId)

/** The field that numbers the rows of a list: each name with the request's value for it. */
function numberingField(order: string | string[], params: Record<string, any>) {
  return ([] as string[])
    .concat(order)
    .map((name) => `${name}${ULMBase.isEmpty(params[name]) ? '' : params[name]}`)
    .join('')
}

function rowsOf({ result }: ResponseEnvelope, { type, order }: DataConfig, params: Record<string, any>) {
  if (type === 0) return [result]
  if (type !== 1) throw new Error('无效的dataConfig.type类型')
  if (ULMBase.isEmpty(result)) return []
  if (!Array.isArray(result)) throw new Error('列表数据格式错误')
  if (order?.length) {
    const field = numberingField(order, params)
    const start = Number(params.startNum) || 0
    result.forEach((row, index) => (row[field] = start + index))
  }
  return result
}

/** Keeps a server's answer on the device where the URL's policy asks for it. */
export async function storeAnswer(options: RequestOptions, place: OfflinePlace, response: ResponseEnvelope) {
  const { mode, dataConfig } = place
  if (mode === 0 || options.notRenew) return

  if (!dataConfig) return storeAt(place).putAll(ResponseCacheModel, [keptAnswer(options, response)])
  const rows = rowsOf(response, dataConfig, options.copyParams ?? {})
  await storeAt(place).putAll(dataConfig.model, rows)
}

const localAnswer = (result: unknown, args?: ResponseEnvelope['args']): ResponseEnvelope => ({
  responseCode: '100000',
  message: '运行正确',
  result,
  args,
})

/** What is left of a list's parameters, with the numbering field behind it. */
function listQuery(params: Record<string, any>, order: DataConfig['order'] = []) {
  const orderNames = ([] as string[]).concat(order)
  const query = ULMBase.omit(params, ...orderNames)
  const isNumbered = typeof order === 'string' ? !!order : orderNames.some((name) => name in params)
  return isNumbered ? { ...query, [numberingField(order, params)]: '' } : query
}

/** How many rows answer a query, given those of one page. */
function totalOf(store: Store, model: ModelDescription, query: object, page: number[], rows: unknown[]) {
  if (!page.length) return rows.length
  const [start, end] = page
  const isSearch = hasIndexFuzzy(getIndexObjFromSearchIndex(Object.keys(query), model)?.index ?? [])
  // A search reads every row to count them. A page with room left tells as much.
  const isLast = start + rows.length < end && (rows.length > 0 || start === 0)
  return isSearch && isLast ? start + rows.length : store.count(model, query)
}

/** A page of the rows that the request's parameters name, as the server would give it. */
async function readList(store: Store, { model, order }: DataConfig, copyParams: Record<string, any>) {
  const { startNum, pageSize, ...params } = copyParams
  const start = Number(startNum)
  const place = ULMBase.isEmpty(startNum) ? {} : { startNum: start }
  const record: Row = { ...params, ...model }

  if (hasDataModelKeyValue(record)) {
    const row = await store.get(record)
    return row && localAnswer([row], { totalCount: 1, ...place })
  }
  const query = listQuery(params, order)
  const isPaged = ![startNum, pageSize].some(ULMBase.isEmpty)
  const page = isPaged ? [start, start + Number(pageSize)] : []
  const rows = await store.find(model, query, { page })
  const totalCount = await totalOf(store, model, query, page, rows)
  return { ...localAnswer(rows, { totalCount, ...place }), isLocal: true }
}

async function readRecord(store: Store, { model }: DataConfig, copyParams: Record<string, any>) {
  const record: Row = { ...copyParams, ...model }
  if (hasDataModelKeyValue(record)) {
    const row = await store.get(record)
    return row && localAnswer(row)
  }
  const rows = await store.find(model, copyParams)
  return localAnswer(rows[0] ?? {})
}

/** The device's own answer, or nothing. */
export async function readLocal(
  options: RequestOptions,
  place: OfflinePlace,
): Promise<ResponseEnvelope | undefined> {
  const { dataConfig } = place
  const copyParams = options.copyParams ?? {}
  const store = storeAt(place)
  if (!dataConfig) return (await store.get(keptAnswer(options)))?.data
  if (dataConfig.type === 1) return readList(store, dataConfig, copyParams)
  if (dataConfig.type === 0) return readRecord(store, dataConfig, copyParams)
  throw new Error('无效的dataConfig.type类型')
}
