import axios, { type AxiosRequestConfig } from 'axios'
import { ULMBase } from '../base'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import type { RequestOptions, ResponseEnvelope } from '../types'
import { ULMUtility } from '../utility'
import { baseUrl, otherUrl } from './address'
import { formText, queryText } from './form'
import { cancelMap } from './inFlight'
import { offlinePlace, readLocal, storeAnswer, type OfflinePlace } from './offline'

type HeaderType = NonNullable<RequestOptions['requestHeaderType']>
type Method = NonNullable<RequestOptions['method']>
type Answered = (response: ResponseEnvelope) => void

/** One request on its way, with its caller's callbacks. */
interface Asked {
  options: RequestOptions
  place: OfflinePlace
  success?: Answered
  fail?: Answered
  error?: () => void
}

const SUCCESS = '100000'
export const LOGIN_OVER = '10001003'

/** The seven fields that the common-parameters function writes; a caller may hand the same record in again. */
const COMMON_PARAMS = [
  'channelType',
  'accountType',
  'accountNo',
  'timestamp',
  'clientInfo',
  'clientType',
  'version',
]

const defaults = {
  headerType: 'form' as HeaderType,
  method: 'post' as Method,
  headers: {} as Record<string, string>,
  addCommonParams: (_params: Record<string, any>) => {},
}

const isHeaderType = (type: unknown): type is HeaderType =>
  ['form', 'json', 'upload'].includes(type as string)
const isMethod = (method: unknown): method is Method => method === 'get' || method === 'post'

function checkHeaderType(type: unknown) {
  if (!isHeaderType(type)) throw new Error('只支持form/json两种格式')
  return type
}

function checkMethod(method: unknown) {
  if (!isMethod(method)) throw new Error('只能传入get/post方法')
  return method
}

/** A callback that raises an exception changes nothing else. */
function call(callback: (() => void) | undefined) {
  try {
    callback?.()
  } catch (error) {
    console.error(error)
  }
}

function tell(message: string | undefined) {
  toast.clear()
  toast.show(message)
}

/** The root component logs out when `opId` empties; without one, only the login is missing. */
export function loginInvalid() {
  if (ulmic.store.state.ulmic.opId) ulmic.store.commit('ulmic/ULMIC_OP_ID', '')
  else ULMUtility.goToLogin()
}

function succeed({ options, success }: Asked, response: ResponseEnvelope) {
  call(() => options.complete?.(response))
  call(() => success?.(response))
}

function endWithoutAnswer({ options, error }: Asked) {
  call(() => options.complete?.())
  if (error) call(error)
  else tell(ULMNet.MessageNoNetWork)
}

/** In place of the server's code, for an answer that the device has not taken. */
export const NOT_KEPT = 'notKept'

async function readAnswer(asked: Asked, response: ResponseEnvelope) {
  const { options, place, fail } = asked
  const code = String(response.responseCode)
  if (code === SUCCESS) {
    const problem = await storeAnswer(options, place, response).catch((error) => error ?? true)
    if (problem) console.error('离线数据保存失败：', problem)
    if (!problem || !options.mustKeep) return succeed(asked, response)
    response = { ...response, responseCode: NOT_KEPT, message: '手机未能保存数据，请检查存储空间' }
  }
  call(() => options.complete?.(response))
  if (code === LOGIN_OVER) {
    loginInvalid()
    call(options.dropped)
  } else if (fail) call(() => fail(response))
  else tell(response.message || ULMNet.MessageNoReason)
}

function httpRequest(options: RequestOptions): AxiosRequestConfig {
  const headerType = options.requestHeaderType || defaults.headerType
  const method = options.method || defaults.method
  const request: AxiosRequestConfig = {
    url: baseUrl(options),
    method,
    timeout: options.timeout || ULMNet.MaxNetWorkRequestTime,
    headers: { ...options.headers },
  }
  const params = (options.params ?? {}) as Record<string, any>
  defaults.addCommonParams(params)

  if (headerType !== 'upload') {
    Object.assign(request.headers!, defaults.headers, {
      Accept: 'application/json, text/javascript, */*; q=0.01',
      'Content-Type':
        headerType === 'json' ? 'application/json;charset:utf-8' : 'application/x-www-form-urlencoded',
    })
  }
  if (method === 'get') {
    request.params = params
    request.paramsSerializer = queryText
  } else if (headerType === 'upload') {
    // Without a Content-Type of ours the web view writes the form's boundary.
    request.data = params
  } else {
    request.data = headerType === 'json' ? JSON.stringify(params) : formText(params)
  }
  return request
}

/** The server's envelope. Anything else, such as the login page of a public network, is no answer. */
async function send(request: AxiosRequestConfig): Promise<ResponseEnvelope> {
  const { data } = await axios.request(request)
  if (!ULMBase.isObject(data)) throw new Error('返回的不是JSON数据')
  return data as ResponseEnvelope
}

async function reachServer(asked: Asked) {
  const { options } = asked
  const id = ULMBase.getUUID()
  const controller = new AbortController()
  const cancel = () => controller.abort()
  let response: ResponseEnvelope | undefined
  try {
    const request = httpRequest(options)
    if (!options.outlivesPage) cancelMap.set(id, cancel)
    call(() => options.cancel?.(cancel))
    response = await send({ ...request, signal: controller.signal })
  } catch (error) {
    // The client's error record holds the request's body, a password included.
    const { message, response: answered } = error as { message: string; response?: { status: number } }
    console.log('请求失败：', options.url, answered?.status ?? '', message)
  } finally {
    cancelMap.delete(id)
    // Who has called it off may hold the handle of the next one by now.
    if (!controller.signal.aborted) call(() => options.cancel?.())
  }
  if (response) await readAnswer(asked, response)
  else if (controller.signal.aborted) call(options.dropped)
  else endWithoutAnswer(asked)
}

async function answerLocally(asked: Asked, orElse: () => void) {
  const response = await readLocal(asked.options, asked.place).catch(console.log)
  if (response) return succeed(asked, response)
  console.log(`获取数据失败:${asked.options.url}`)
  orElse()
}

function doRequest(options: RequestOptions, success?: Answered, fail?: Answered, error?: () => void) {
  if (ulmic.runtime.isChangePage && !options.unfiltered) return call(options.dropped)

  call(options.before)
  if (options.requestHeaderType) checkHeaderType(options.requestHeaderType)
  if (options.method) checkMethod(options.method)
  options.copyParams =
    options.params instanceof FormData
      ? {}
      : ULMBase.deepCopy(ULMBase.omit(options.params ?? {}, ...COMMON_PARAMS))

  const place = offlinePlace(options)
  const asked: Asked = { options, place, success, fail, error }
  const ask = () => void reachServer(asked)
  if (options.force || place.mode === 0) return ask()
  if (place.mode === 1) return void answerLocally(asked, ask)
  if (!place.worksOffline) return ask()
  answerLocally(asked, () => {
    call(() => options.complete?.())
    call(error)
  })
}

/** The one road to the servers; answers from the device where the package's offline table says so. */
export const ULMNet = {
  MessageNoNetWork: '网络超时，请检查网络',
  /** For a server that refuses without a word. */
  MessageNoReason: '服务返回数据异常',
  MaxNetWorkRequestTime: 15000,
  cancelMap,
  doRequest,
  baseUrl,
  otherUrl,
  setRequestHeaderType(type: HeaderType) {
    defaults.headerType = checkHeaderType(type)
  },
  setRequestHeader(headers: Record<string, string>) {
    if (!ULMBase.isObject(headers)) throw new Error('只支持传入对象')
    defaults.headers = headers
  },
  setRequestMethod(method: Method) {
    defaults.method = checkMethod(method)
  },
  setCommonParamsFunc(addCommonParams: (params: Record<string, any>) => void) {
    if (typeof addCommonParams !== 'function') throw new Error('只能传入函数对象')
    defaults.addCommonParams = addCommonParams
  },
}
