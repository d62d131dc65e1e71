import axios, { type AxiosRequestConfig } from 'axios'
import qs from 'qs'
import { ULMBase } from '../base'
import { cancelMap } from '../pagestack/guard'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import type { RequestOptions, ResponseEnvelope } from '../types'
import { ULMUtility } from '../utility'
import { baseUrl, otherUrl } from './address'
import { getPackageConfig, supportsOffline } from './config'
import { readLocal, storeAnswer } from './offline'

type HeaderType = NonNullable<RequestOptions['requestHeaderType']>
type Method = NonNullable<RequestOptions['method']>
type Answered = (response: ResponseEnvelope) => void

interface Outcome {
  success?: Answered
  fail?: Answered
  error?: () => void
}

const SUCCESS = '100000'
const LOGIN_OVER = '10001003'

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

/** The login is over: the root component logs out when `opId` empties; without one, only the login is missing. */
export function loginInvalid() {
  if (ulmic.store.state.ulmic.opId) ulmic.store.commit('ulmic/ULMIC_OP_ID', '')
  else ULMUtility.goToLogin()
}

function succeed(options: RequestOptions, response: ResponseEnvelope, { success }: Outcome) {
  call(() => options.complete?.(response))
  call(() => success?.(response))
}

function endWithoutAnswer(options: RequestOptions, { error }: Outcome) {
  call(() => options.complete?.())
  if (error) call(error)
  else tell(ULMNet.MessageNoNetWork)
}

async function readAnswer(options: RequestOptions, response: ResponseEnvelope, outcome: Outcome) {
  const code = String(response?.responseCode ?? '')
  if (code === SUCCESS) {
    await storeAnswer(options, response).catch((error) => console.error('离线数据保存失败：', error))
    succeed(options, response, outcome)
  } else if (code === LOGIN_OVER) {
    call(() => options.complete?.(response))
    loginInvalid()
  } else {
    call(() => options.complete?.(response))
    if (outcome.fail) call(() => outcome.fail?.(response))
    else tell(response?.message || '服务返回数据异常')
  }
}

function httpRequest(options: RequestOptions): AxiosRequestConfig {
  const headerType = checkHeaderType(options.requestHeaderType || defaults.headerType)
  const method = checkMethod(options.method || defaults.method)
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
    request.paramsSerializer = (values) => qs.stringify(values, { skipNulls: true })
  } else if (headerType === 'upload') {
    // Without a Content-Type of ours the web view writes the form's boundary.
    request.data = params
  } else {
    request.data = headerType === 'json' ? JSON.stringify(params) : qs.stringify(params)
  }
  return request
}

async function askServer(options: RequestOptions, outcome: Outcome) {
  const id = ULMBase.getUUID()
  const controller = new AbortController()
  const end = () => {
    cancelMap.delete(id)
    call(() => options.cancel?.())
  }
  let response: ResponseEnvelope
  try {
    const request = httpRequest(options)
    const cancel = () => controller.abort()
    if (!options.outlivesPage) cancelMap.set(id, cancel)
    call(() => options.cancel?.(cancel))
    response = (await axios.request({ ...request, signal: controller.signal })).data
    end()
  } catch (error) {
    end()
    if (axios.isCancel(error)) return
    // The client's error record holds the request's body, a password included.
    const { message, response: answered } = error as { message: string; response?: { status: number } }
    console.log('请求失败：', options.url, answered?.status ?? '', message)
    return endWithoutAnswer(options, outcome)
  }
  await readAnswer(options, response, outcome)
}

async function answerLocally(options: RequestOptions, outcome: Outcome, orElse: () => void) {
  let response: ResponseEnvelope
  try {
    response = await readLocal(options)
  } catch (reason) {
    console.log((reason as Error).message)
    return orElse()
  }
  succeed(options, response, outcome)
}

function doRequest(options: RequestOptions, success?: Answered, fail?: Answered, error?: () => void) {
  if (ulmic.runtime.isChangePage && !options.unfiltered) return

  const outcome: Outcome = { success, fail, error }
  call(options.before)
  if (options.requestHeaderType) checkHeaderType(options.requestHeaderType)
  if (options.method) checkMethod(options.method)
  options.copyParams =
    options.params instanceof FormData
      ? {}
      : ULMBase.deepCopy(ULMBase.omit(options.params ?? {}, ...COMMON_PARAMS))

  const config = getPackageConfig(options.prefixName)
  const mode = config?.UrlConfigDictory?.[options.url ?? '']?.offline || 0
  const worksOffline = ulmic.store.state.ulmic.offline && supportsOffline(config)

  if (mode === 2 && worksOffline && !options.force) {
    answerLocally(options, outcome, () => {
      call(() => options.complete?.())
      call(error)
    })
  } else if (mode === 1 && !options.force) {
    answerLocally(options, outcome, () => void askServer(options, outcome))
  } else {
    askServer(options, outcome)
  }
}

/** The one road to the servers; answers from the device where the package's offline table says so. */
export const ULMNet = {
  MessageNoNetWork: '网络超时，请检查网络',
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
