import type { RouteLocationNormalized } from 'vue-router'
import { ULMBase } from './base'
import { ULMNet } from './net'
import { isLeaving } from './pagestack/moves'
import { inShell, ulmic } from './runtime'
import { downloadTo } from './shell/device'
import { askPlugin, readAnswer, shellPlugin } from './shell/plugins'
import { DEVICE_WIDE, ULMStorage } from './storage'
import { formatTime } from './time'
import type { ClientInfo } from './types'

type Done = () => void

const ANDROID = 1

const commit = (mutation: string, value: unknown) => ulmic.store.commit(`ulmic/${mutation}`, value)

function setIdentity(opId: unknown, sysUserId: unknown, offline: unknown) {
  commit('ULMIC_SYS_USERID', sysUserId || '')
  commit('ULMIC_OFFLINE', offline || false)
  // Last: the root component watches it, and what it starts needs the rest.
  commit('ULMIC_OP_ID', opId || '')
}

function restoreDevelopment(done: Done) {
  const given = ULMBase.getPramVal('opId')
  if (given) {
    const offline = ULMBase.getPramVal('offline') === 'true'
    setIdentity(given, given, offline)
    return ULMStorage.putSavedValue(['opId', 'offline'], [given, offline], done, DEVICE_WIDE)
  }
  ULMStorage.getSavedValue(
    ['opId', 'offline'],
    ([opId, offline]) => {
      setIdentity(opId, opId, offline)
      done()
    },
    DEVICE_WIDE,
  )
}

/** Restores who is logged in and the offline choice. */
function resetCommonParams(done: Done) {
  const { env, loginConfig } = ulmic.runtime
  if (env.isDev) return restoreDevelopment(done)
  if (env.platform === 'wx') {
    const opId = loginConfig.uniqueKey ? ULMBase.getPramVal(loginConfig.uniqueKey) : ''
    setIdentity(opId, opId, false)
    return done()
  }
  ULMStorage.getSavedValue(
    ['opId', 'userInfo', 'sysUserId', 'offline'],
    (values) => {
      const [opId, userInfo, sysUserId, offline] = Array.isArray(values) ? values : []
      if (inShell()) ulmic.store.commit('tolvar/APP_USERINFO', userInfo || {})
      setIdentity(opId, sysUserId, offline)
      done()
    },
    DEVICE_WIDE,
  )
}

/** An answer of a plugin; nothing when it fails or is missing. */
const answerOf = (name: string, operation: string) =>
  askPlugin(name, operation).catch((error) => void console.log(error))

function getVersion(cb: (version: string) => void) {
  if (!inShell()) return cb('')
  answerOf('checkversion', 'getVersion').then((version) => cb(version ?? ''))
}

function getPhoneInfo(cb: (info: ClientInfo & { localPath: string }) => void) {
  const tell = (answer?: string) => {
    const info = readAnswer(answer) ?? {}
    const field = (name: string) => info[name] || ''
    cb({
      deviceName: field('deviceName'),
      productName: field('productName'),
      systemName: field('systemName'),
      systemVersion: field('systemVersion'),
      localPath: field('localPath'),
      agent: navigator.userAgent,
    })
  }
  if (!inShell()) return tell()
  answerOf('getphoneinfo', 'getPhoneInfo').then(tell)
}

function resetConstParams(done: Done) {
  getVersion((version) => {
    ulmic.const.version = version
    getPhoneInfo(({ localPath, ...client }) => {
      ulmic.runtime.localPath = localPath
      ulmic.const.client = client
      ulmic.const.clientType = ({ Android: 1, iOS: 2 } as const)[client.systemName] ?? ''
      done()
    })
  })
}

function getPrefixName(route?: Pick<RouteLocationNormalized, 'matched'>): string {
  const names = route?.matched.map(({ meta }) => meta.PrefixName as string).filter((name) => !!name)
  return names?.at(-1) ?? ''
}

function goToLogin() {
  const { loginPageName } = ulmic.runtime.loginConfig
  if (!loginPageName || !ulmic.router.hasRoute(loginPageName)) return
  if (ulmic.router.currentRoute.value.name === loginPageName) return
  setTimeout(() => {
    // The screen that is on its way arrives first.
    if (isLeaving()) return goToLogin()
    if (ulmic.router.currentRoute.value.name === loginPageName) return
    ulmic.rootView?.ulmOpenPage(loginPageName, true)
  }, 0)
}

function push(path: string, params: object, what: string, done?: Done) {
  if (!inShell()) return console.log('该模式不支持推送')
  ULMStorage.getSavedValue(
    'deviceToken',
    (devicetoken) => {
      if (!devicetoken || typeof devicetoken !== 'string') return console.log('获取devicetoken失败')
      ULMNet.doRequest(
        {
          url: path,
          params: { devicetoken, ...params },
          prefixName: 'tolvar',
          unfiltered: true,
          complete: done,
          // The login screen opens right after a logout; its coming must not call the removal off.
          outlivesPage: true,
        },
        () => console.log(`${what}成功`),
        ({ message }) => console.log(`${what}失败,${message}`),
        () => console.log(`${what}失败`),
      )
    },
    DEVICE_WIDE,
  )
}

async function checkVersion() {
  if (ulmic.runtime.env.platform !== 'app') return console.log('该模式不支持检查更新')
  const params = JSON.stringify({
    accountNo: ulmic.store.state.ulmic.opId,
    sysUserId: '',
    accountType: 2,
    timestamp: Date.now(),
  })
  try {
    await askPlugin('checkversion', 'checkVersion', {
      method: 'POST',
      url: ULMNet.baseUrl({ url: '/tolvar/version/app' }),
      timeout: ULMNet.MaxNetWorkRequestTime / 1000,
      params,
    })
    console.log('检查更新成功')
  } catch (error) {
    console.log('检查更新失败', error)
  }
}

export interface WebPageOptions {
  url: string
  title?: string
  showNavigation?: '0' | '1'
  navigationBackgroundColor?: string
}

/** Colour of the bar above pages in the shell's own web view. */
export const SHELL_BAR_COLOR = '#4ca9ff'

type Fail = (error: any) => void

/** A plugin that is missing or breaks down fails like one that says so. */
function callPlugin(name: string, operation: string, fail: Fail | undefined, ...args: unknown[]) {
  try {
    shellPlugin(name)[operation](...args)
  } catch (error) {
    console.log(error)
    fail?.(error)
  }
}

/** How long a native page may take to come up, in ms: a second tap until then would open one more. */
const COMING_UP = 1000
let lastOpened = 0

function openNative(operation: string, refusal: string, ok?: Done, fail?: Fail, options?: object) {
  if (ulmic.runtime.env.platform !== 'app') return console.log(refusal)
  if (Date.now() - lastOpened < COMING_UP) return
  lastOpened = Date.now()
  callPlugin('open', operation, fail, ok, fail, options)
}

/** The last part of an address as one plain file name: nothing in it may lead out of the download folder. */
function fileNameOf(address: string) {
  const name = address.split(/[?#]/)[0].split('/').pop() ?? ''
  return name.replace(/\\|%2f|%5c/gi, '_')
}

/** Encodes what is not encoded yet. */
const encodeOnce = (address: string) => encodeURI(address).replace(/%25(?=[\da-f]{2})/gi, '%')

const DOWNLOADS = 'file:///storage/emulated/0/Download/'

function downloadFile(url: string, ok?: (message: string) => void, fail?: (message: string) => void) {
  if (ulmic.runtime.env.platform !== 'app' || ulmic.const.clientType !== ANDROID) {
    return fail?.('该模式不支持文件下载')
  }
  try {
    const target = `${DOWNLOADS}${formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss ')}${fileNameOf(url)}`
    downloadTo(
      encodeOnce(url),
      target,
      (path) => ok?.(`文件已成功下载至：${path}`),
      (code) => fail?.(`文件下载失败，错误码：${code}`),
    )
  } catch (error) {
    fail?.(`文件下载失败：${error}`)
  }
}

/** Login state, constants of the device, and small chores over the phone shell. */
export const ULMUtility = {
  resetCommonParams,
  resetConstParams,
  getVersion,
  getPhoneInfo,
  getPrefixName,
  goToLogin,
  /** `accountNo` is the one that every request carries right after a login. */
  equipmentBind: (_accountNo: string, done?: Done) =>
    push('/tolvar/push/front/register', {}, '注册推送', done),
  equipmentUnBind: (lastAccountNo: string, done?: Done) =>
    push('/tolvar/push/front/delete', { lastAccountNo }, '删除注册推送', done),
  checkVersion,
  openWebPage: (ok?: Done, fail?: Fail, options?: WebPageOptions) =>
    openNative('nativePage', '该模式不支持嵌入自定义网页', ok, fail, options),
  openNativeModule(ok?: Done, fail?: Fail, code?: number, params?: object) {
    const { platform } = ulmic.runtime.env
    if (platform !== 'app' || code === 100) {
      openNative('drawLine', '该模式不支持打开本地功能模块', ok, fail, params)
    }
  },
  keepAppAlive(flag: 'true' | 'false', ok?: Done, fail?: Fail) {
    if (ulmic.runtime.env.platform !== 'app' || ulmic.const.clientType !== ANDROID) {
      return console.log('该模式不支持保活机制')
    }
    callPlugin('keepAlive', 'keepAlive', fail, flag, ok, fail)
  },
  downloadFile,
  getPlatform: () => ulmic.runtime.env.platform,
}
