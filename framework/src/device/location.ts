import { ULMNet } from '../net'
import { inShell, ulmic } from '../runtime'
import { confirmInShell, DENIED_FOR_GOOD, locationSettings } from '../shell/device'
import { askPlugin, messageOf } from '../shell/plugins'
import { loadWx } from '../shell/wechat'

export interface LocationOptions {
  /** Any other value counts as "gcj02". */
  type?: string
  /** Milliseconds. */
  locationTimeout?: number
  reGeocodeTimeout?: number
}

export interface PollOptions {
  keepAlive?: boolean
  /** The hours in which to report, as the tenant's switch gives them. */
  startAndEndTime?: string
}

export type Located = (latitude: number, longitude: number, address: string) => void
type Done = () => void

interface Position {
  latitude: number | string
  longitude: number | string
  address?: string
}

/** Android's own positions are WGS-84, the plugin's are not. */
const isAndroidView = () => /Android|Adr/.test(navigator.userAgent)

const milliseconds = (given: unknown) => (typeof given === 'number' ? given : 5000)

/** After this a fix that does not come counts as failed: screens wait for it with their taps blocked. */
const BROWSER_TIMEOUT = 15_000

function askBrowser() {
  return new Promise<Position | undefined>((resolve, reject) => {
    if (!navigator.geolocation) throw 'web不支持定位'
    navigator.geolocation.getCurrentPosition((position) => resolve(position?.coords), reject, {
      timeout: BROWSER_TIMEOUT,
    })
  })
}

async function askWx(type: string) {
  const wx = await loadWx()
  return new Promise<Position>((success, fail) => wx.getLocation({ type, success, fail }))
}

async function askShell(options: LocationOptions, Type: string): Promise<Position | undefined> {
  const position = await askPlugin('geolocation', 'getCurrentPosition', {
    Type,
    maximumAge: 3000,
    locationTimeout: milliseconds(options.locationTimeout),
    reGeocodeTimeout: milliseconds(options.reGeocodeTimeout),
    enableHighAccuracy: true,
  })
  return position?.coords
}

function locate(options: LocationOptions) {
  const { platform, isDev } = ulmic.runtime.env
  const type = options.type === 'wgs84' ? 'wgs84' : 'gcj02'
  if (platform === 'wx') return askWx(type)
  if (inShell()) return type === 'wgs84' && isAndroidView() ? askBrowser() : askShell(options, type)
  return isDev ? Promise.resolve({ latitude: 0, longitude: 0, address: '测试地址' }) : askBrowser()
}

/** One position; the address is empty where the source gives none. */
function getLocation(ok?: Located, fail?: (error?: any) => void, options: LocationOptions = {}) {
  locate(options).then(
    (position) =>
      position
        ? ok?.(Number(position.latitude), Number(position.longitude), position.address || '')
        : fail?.(),
    (error) => fail?.(error),
  )
}

const INTERVAL = 300
/**
 * What the native tasks report, by the operation that started them: the home screen asks at every display, and a new
 * start would begin the wait anew.
 */
const reporting: Record<string, PollOptions & { accountNo: string }> = {}

/** Positions of the keep-alive hours come from a task of their own, which `killLocationPoll` leaves running. */
function runLocationPoll({ keepAlive, startAndEndTime }: PollOptions = {}) {
  if (!inShell()) return console.log('该模式不支持打点')
  const operation = keepAlive ? 'startLoopLocation' : 'startLocation'
  const accountNo = ulmic.store.state.ulmic.opId
  const known = reporting[operation]
  if (known?.accountNo === accountNo && known.startAndEndTime === startAndEndTime) return
  reporting[operation] = { accountNo, keepAlive, startAndEndTime }
  const start = async () =>
    askPlugin('geolocation_new', operation, {
      locationInterval: INTERVAL,
      accountNo,
      accountType: '2',
      baseUrl: ULMNet.baseUrl({ prefixName: 'tolvar' }),
      locationType: 0,
      ...(keepAlive && { startAndEndTime }),
    })
  start().catch((failure) => {
    delete reporting[operation]
    console.log('定时定位启动失败：', messageOf(failure))
  })
}

function killLocationPoll(ok?: Done, fail?: Done) {
  if (!inShell()) return console.log('该模式不支持打点')
  delete reporting.startLocation
  askPlugin('geolocation_new', 'endLocation').then(
    () => ok?.(),
    () => fail?.(),
  )
}

const ENDS: Record<string, string> = { startLocation: 'endLocation', startLoopLocation: 'endLoopLocation' }

/** What the last logout has ended. */
let ended: (typeof reporting)[string][] = []

/** Whoever has logged out is followed no further. */
function endLocationPolls() {
  ended = Object.values(reporting)
  for (const operation of Object.keys(reporting)) {
    delete reporting[operation]
    askPlugin('geolocation_new', ENDS[operation]).catch((failure) =>
      console.log('定时定位停止失败：', messageOf(failure)),
    )
  }
}

/** Who logs in again goes on where he was, which need not be the home screen that starts the reports. */
function resumeLocationPolls() {
  const { opId } = ulmic.store.state.ulmic
  for (const { accountNo, ...options } of ended) if (accountNo === opId) runLocationPoll(options)
  ended = []
}

/** Asks the user to open a setting that he alone can change. */
async function offerSettings(question: string, open: () => Promise<unknown>) {
  const OPEN = 2
  if ((await confirmInShell(question, '提示', ['取消', '开启'])) === OPEN) await open()
}

/** A step whose failure is told with what it was about. */
const step = (question: Parameters<typeof locationSettings>[0], failure: string) =>
  locationSettings(question).catch((reason) => {
    throw new Error(`${failure}：${messageOf(reason)}`)
  })

/** Answers true when the position can be asked for; false once the user has been asked to allow it. */
async function checkLocation() {
  if (await step('isAuthorized', '获取应用是否被授权使用位置失败')) {
    if (await step('isEnabled', '获取设备位置授权信息失败')) return true
    await offerSettings('是否开启设备位置服务', () => locationSettings('openDeviceSettings'))
  } else if ((await step('status', '获取应用位置授权状态失败')) === DENIED_FOR_GOOD) {
    await offerSettings('是否开启应用位置服务', () => step('openAppSettings', '打开应用授权界面失败'))
  } else {
    await step('requestAuthorization', '打开应用位置授权功能失败')
  }
  return false
}

export const ULMLocation = {
  getLocation,
  runLocationPoll,
  killLocationPoll,
  endLocationPolls,
  resumeLocationPolls,
  /** `ok` runs only when the position can be asked for at once. */
  locationAvailable(ok?: Done, fail?: (message: string) => void) {
    if (!inShell()) return fail?.('该模式不支持获取应用位置授权信息')
    checkLocation().then(
      (isAvailable) => isAvailable && ok?.(),
      (error) => fail?.(messageOf(error)),
    )
  },
}
