/*
 * Runs the device services in a browser against simulated shell plugins and checks what their
 * callers are told. A test starts the app for one build, swaps or deletes entries in
 * `window.shellPlugins` or changes `phone`, and turns an operation's callbacks into an array such
 * as ['ok', 1, 2, ''], or [] for silence. Build, plugins and phone are shared global state, so
 * they are set before the operation runs; the hooks put the plugins and the phone's switches back
 * before the next test.
 */
import { settled, startApp, until } from '#testing'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../simulator/shell/phone'
import { plugins } from '../../../simulator/shell/plugins'
import { ulmic } from '../runtime'
import { setOutsideServices } from '../shell/outside'
import { toast } from '../toast'
import type { BuildEnv } from '../types'
import { geocode } from './geocode'
import { ULMLocation } from './location'
import { directionsUri, ULMNavi } from './navi'
import { ULMNFC } from './nfc'
import { ULMPrint } from './print'
import { drawQrCode } from './qrCode'
import { ULMScan } from './scan'
import { ULMSocket } from './socket'
import { ULMVoice } from './voice'

/**
 * The event goes out after `startApp` has been called but before its promise is awaited; awaiting
 * first would hang a start that waits for the device.
 */
async function start(env: Partial<BuildEnv>) {
  const started = startApp({ screens: { Home: { render: () => null } }, env })
  document.dispatchEvent(new Event('deviceready'))
  await started
}

/** Which callback an operation ends with, and what it is given; nothing when it stays silent. */
async function outcome(
  operation: (ok: (...answer: any[]) => void, fail: (...answer: any[]) => void) => void,
  ms = 100,
) {
  const log: any[][] = []
  operation(
    (...answer) => log.push(['ok', ...answer]),
    (...answer) => log.push(['fail', ...answer]),
  )
  // Silence is a result too, so running out of time is swallowed and ends as []. A test that
  // expects silence therefore takes the whole of `ms`.
  await until(() => log.length, 'an answer', ms).catch(() => {})
  // Leaves time for a second callback, which the next line would catch: an operation may answer
  // once at most.
  await settled()
  expect(log.length).toBeLessThan(2)
  return log[0] ?? []
}

const toasts = () => vi.spyOn(toast, 'fail').mockImplementation(() => () => {})

beforeEach(() => {
  // The copy is shallow. Replacing or deleting a plugin stays within the test, but changing a
  // method inside one would reach the shared `plugins`, so tests that do this spread the plugin
  // into a new object first.
  window.shellPlugins = { ...plugins }
  Object.assign(phone, { system: 'Android', locationAllowed: true, locationOn: true, hasMapApp: true })
})

afterEach(() => {
  vi.restoreAllMocks()
  delete (window as any).wx
})

test('a position comes from the source that suits the build, the phone and the coordinates', async () => {
  const browser = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
  browser.mockImplementation((ok) => ok({ coords: { latitude: 1, longitude: 2 } } as GeolocationPosition))
  // The two sources give different places, the browser 1, 2 and the plugin 3, 4, so the answer
  // shows which was asked. The plugin's are strings, yet numbers are expected back. The unused
  // parameters give `lastCall` a typed third entry, the request.
  const native = vi.fn((ok: (answer: unknown) => void, _fail?: unknown, _request?: unknown) =>
    ok({ coords: { latitude: '3', longitude: '4', address: '人民中路' } }),
  )
  window.shellPlugins!.geolocation = { getCurrentPosition: native }
  const agent = vi.spyOn(navigator, 'userAgent', 'get')
  const locate = (options?: object) => outcome((ok, fail) => ULMLocation.getLocation(ok, fail, options), 10)

  await start({ platform: 'app' })
  agent.mockReturnValue('Android')
  expect(await locate({ type: 'wgs84' })).toEqual(['ok', 1, 2, ''])
  expect(await locate({ type: 'bd09', locationTimeout: '900' })).toEqual(['ok', 3, 4, '人民中路'])
  // A bd09 position is requested from the plugin as gcj02. The timeout given as the string '900'
  // arrives as 5000, while the number 900 below goes through unchanged.
  expect(native.mock.lastCall![2]).toMatchObject({ Type: 'gcj02', locationTimeout: 5000 })
  // The agent changes without a new start, so the phone has to be recognised at the time of the
  // call.
  agent.mockReturnValue('iPhone')
  expect(await locate({ type: 'wgs84', locationTimeout: 900 })).toEqual(['ok', 3, 4, '人民中路'])
  expect(native.mock.lastCall![2]).toMatchObject({ Type: 'wgs84', locationTimeout: 900 })
  native.mockImplementation((ok) => ok(undefined))
  expect(await locate()).toEqual(['fail'])

  await start({ platform: 'web' })
  expect(await locate()).toEqual(['ok', 1, 2, ''])
  await start({ platform: 'web', isDev: true })
  expect(await locate()).toEqual(['ok', 0, 0, '测试地址'])
})

test('the position counts as available only when nothing is left to be allowed', async () => {
  const ask = vi.fn((_message, answer) => answer(1))
  window.shellPlugins!.dialogs = { confirm: ask }
  await start({ platform: 'app' })
  const check = () => outcome((ok, fail) => ULMLocation.locationAvailable(ok, fail))
  expect(await check()).toEqual(['ok'])
  phone.locationOn = false
  // The user gets a question instead, and the caller hears neither success nor failure.
  expect(await check()).toEqual([])
  expect(ask.mock.lastCall![0]).toBe('是否开启设备位置服务')
  // Location is still off for the device here, so this shows that the app's permission is asked
  // about first.
  phone.locationAllowed = false
  expect(await check()).toEqual([])
  expect(ask.mock.lastCall![0]).toBe('是否开启应用位置服务')
  delete window.shellPlugins!.locationSettings
  expect(await check()).toEqual(['fail', '获取应用是否被授权使用位置失败：缺少插件locationSettings'])
})

test('a scan gives the code alone, or an empty text', async () => {
  const scan = () => outcome((ok) => ULMScan.doScan(ok), 10)
  await start({ platform: 'app' })
  for (const [answer, text] of [
    ['00123', '00123'],
    [{ text: '10023', cancelled: 0 }, '10023'],
    [{ text: '10023', cancelled: 1 }, ''],
    [{ text: '', cancelled: 1 }, ''],
    ['用户手动返回', ''],
  ]) {
    // An answer with `cancelled` 1 gives '' even when it holds a text. With an empty `text`,
    // `scanInShell` falls back to the object itself, which is no string and ends as '' as well.
    window.shellPlugins!.barcodeScanner = { scan: (ok) => ok(answer) }
    expect(await scan()).toEqual(['ok', text])
  }
  delete window.shellPlugins!.barcodeScanner
  expect(await scan()).toEqual(['ok', ''])

  // The wx stub reads this variable when it is called, so the loop below changes the answer by
  // assigning to it. Just a leading kind is cut: 'EAN_13,' goes, while the JSON text starts with a
  // brace and keeps its commas.
  let resultStr = 'EAN_13,6901234567892'
  ;(window as any).wx = { scanQRCode: ({ success }: any) => success({ resultStr }) }
  await start({ platform: 'wx' })
  expect(await scan()).toEqual(['ok', '6901234567892'])
  for (resultStr of ['https://h/?user=10023', '{"realPayNum":3,"paySource":"P0201"}']) {
    expect(await scan()).toEqual(['ok', resultStr])
  }
})

test('a destination reaches the map app whole', async () => {
  setOutsideServices({ mapSource: 'qichuan' })
  const start1 = 'baidumap://map/direction?src=qichuan&coord_type=bd09ll&mode=driving&'
  // `decodeURI` leaves %26 and %23 as they are but turns %25 into %. In the first case the escaped
  // & and # therefore stay visible, while the percent sign looks plain.
  const uriOf = (target: object, options?: object) =>
    decodeURI(directionsUri(target, false, options)).replace(start1, '')
  const point = { latitude: 30.6, longitude: '104.1' }
  expect(uriOf({ ...point, name: 'A&B#1 100%' })).toBe(
    'destination=name:A%26B%231 100%|latlng:30.6,104.1&origin=我的位置',
  )
  // A latitude of 0 counts as no coordinates, so the name is sent alone.
  expect(uriOf({ latitude: 0, longitude: 104, name: '明湖苑' })).toBe('destination=明湖苑&origin=我的位置')
  expect(uriOf({})).toBe('destination=天安门&origin=我的位置')
  expect(uriOf({}, { source: point })).toBe('destination=天安门&origin=name:|latlng:30.6,104.1')

  await start({ platform: 'app' })
  phone.hasMapApp = false
  const hand = () => outcome((ok, fail) => ULMNavi.baidu(point, ok, fail))
  expect(await hand()).toEqual(['fail', '未下载相应地图APP'])
  delete window.shellPlugins!.appAvailability
  expect(await hand()).toEqual(['fail', 'APP检测安装状态功能受限'])
})

test('the tag reader is closed after every use, and its dialog with it', async () => {
  const close = vi.fn()
  const told = toasts()
  await start({ platform: 'app' })
  const dialog = { showNFC: vi.fn(), closeNFC: vi.fn() }
  Object.assign(ulmic, { rootView: dialog })
  const read = (mode?: number) => outcome((ok) => ULMNFC.doScan(ok, mode))
  window.shellPlugins!.nfcScan = { ...plugins.nfcScan, nfcClose: close }
  expect(await read()).toEqual(['ok', phone.tag.result])
  expect(await read(2)).toEqual(['ok', phone.tag.id])
  const message = '请先启用NFC'
  window.shellPlugins!.nfcScan.getInfo = (_, _ok, fail) => fail(JSON.stringify({ message }))
  expect(await read()).toEqual(['ok', ''])
  expect(told).toHaveBeenCalledWith(message)
  expect(await outcome((ok, fail) => ULMNFC.doScanBackstage(ok, fail))).toEqual(['fail', message])
  // Three reads and one background scan have run. Each closed the reader, the failed ones too; the
  // background scan shows no dialog, hence 4, 3 and 3.
  expect([close, dialog.showNFC, dialog.closeNFC].map(({ mock }) => mock.calls.length)).toEqual([4, 3, 3])

  // A dialog that answers false stops the write without a callback.
  dialog.showNFC.mockReturnValue(false)
  const write = (id: string) => outcome((ok, fail) => ULMNFC.doWrite({ id }, ok, fail))
  expect(await write('10018'), 'the rest of a double tap').toEqual([])
  dialog.showNFC.mockReturnValue(true)
  expect(await write('10018')).toEqual(['ok', '写入成功'])

  ulmic.const.clientType = 2
  expect(await read()).toEqual([])
  expect(await outcome((ok, fail) => ULMNFC.doWrite({}, ok, fail))).toEqual(['fail', '该设备不支持NFC模块'])
})

test('what was said comes back once; a failed recording leaves the field alone', async () => {
  const told = toasts()
  await start({ platform: 'app' })
  let press: 'confirm' | 'cancel' = 'confirm'
  // Presses a button at once. `press` is read when the dialog is shown, so setting it before a
  // call chooses the outcome.
  const showVoice = (confirm: () => void, cancel: () => void) => (press === 'confirm' ? confirm : cancel)()
  Object.assign(ulmic, { rootView: { showVoice } })
  const record = () => outcome((ok) => ULMVoice.doRecord({ productCode: 'safecheck' }, ok), 10_000)
  const [, address] = await record()
  expect((await fetch(address)).headers.get('Content-Type')).toBe('audio/wav')
  expect(await outcome((ok) => ULMVoice.doVoiceToText({}, ok), 10_000)).toEqual(['ok', phone.speech])

  press = 'cancel'
  expect(await record()).toEqual(['ok', ''])
  press = 'confirm'
  // The reason is a string and not an Error, so `listen` shows its message and does not call back;
  // an empty text here would overwrite what the field holds.
  const fail = (_: unknown, _ok: unknown, no: (answer: string) => void) => no('{"message":"录音上传失败"}')
  window.shellPlugins!.recordAndPlayback = { ...plugins.recordAndPlayback, end: fail }
  expect(await record()).toEqual([])
  expect(told).toHaveBeenCalledWith('录音上传失败')
})

test('who can print', async () => {
  const line = { content: '安检单' } as any
  const print = async () => [
    await outcome((ok, fail) => ULMPrint.doPrintByBlueTooth([line], ok, fail)),
    await outcome((ok, fail) => ULMPrint.doPrint({ line }, ok, fail)),
  ]
  // Build, the tenant's printer, then the outcomes over Bluetooth and at the terminal, in the
  // order in which `print` runs them.
  const cases: [Partial<BuildEnv>, string, any[], any[]][] = [
    [{ isDev: true }, '', ['fail', '未配置打印设备'], ['ok', '打印测试成功']],
    [{ isDev: true }, 'HM-A300', ['ok', '打印测试成功'], ['ok', '打印测试成功']],
    [{ platform: 'app' }, 'HM-A300', ['ok', '打印成功'], ['fail', '不支持蓝牙打印']],
    [{ platform: 'pos' }, 'HM-A300', ['fail', '不支持蓝牙打印'], ['ok', '']],
  ]
  for (const [env, printDevice, byBluetooth, byTerminal] of cases) {
    await start(env)
    ulmic.store.commit('tolvar/TENANT_INFO', { printDevice })
    expect(await print(), JSON.stringify([env, printDevice])).toEqual([byBluetooth, byTerminal])
  }

  await start({ platform: 'app' })
  ulmic.store.commit('tolvar/TENANT_INFO', { printDevice: 'HM-A300' })
  // The plugin's failure is JSON text, of which the caller is to get just the message.
  const printer = (_ok: unknown, fail: (reason: string) => void) => fail('{"message":"打印机缺纸"}')
  window.shellPlugins!.hyprinter = { printer }
  expect((await print())[0]).toEqual(['fail', '打印机缺纸'])
})

test('one address has one open socket', async () => {
  // Both calls are under way before either has made a socket; the second must still find the entry
  // of the first.
  const [first, second] = await Promise.all([ULMSocket.doWebsocket(), ULMSocket.doWebsocket()])
  expect(second).toBe(first)
  first.disconnect()
  const third = await ULMSocket.doWebsocket()
  expect(third).not.toBe(first)
  third.disconnect()
  expect(ULMSocket.socketMap).toEqual({})
})

test('a new QR code takes the place of the old one', async () => {
  const element = document.createElement('div')
  await drawQrCode(element, 'https://h/pay?order=1', 180)
  await drawQrCode(element, 'https://h/pay?order=2', 180)
  // The count of 1 proves that the first drawing was removed, not merely covered.
  const [code] = element.children as unknown as HTMLCanvasElement[]
  expect([element.children.length, code.style.width]).toEqual([1, '180px'])
})

test('an address reaches the map service whole; one that it does not know has no place', async () => {
  // The page's own origin plays the map service, and the spy on `fetch` records requests while
  // letting them through.
  setOutsideServices({ geocoder: location.origin, mapKey: 'k' })
  const ask = vi.spyOn(window, 'fetch')
  expect(await geocode('明湖苑3栋#2&1号')).toMatchObject({ lat: expect.any(Number), lng: expect.any(Number) })
  // Unescaped, the # would cut the address off and the & would start another parameter.
  expect(new URL(String(ask.mock.lastCall![0])).searchParams.get('address')).toBe('明湖苑3栋#2&1号')
  expect(await geocode('某地')).toBeUndefined()
  // A missing service rejects, whereas an unknown address gives undefined, so callers can tell the
  // two apart.
  setOutsideServices({ geocoder: '' })
  await expect(geocode('明湖苑3栋')).rejects.toThrow('未配置地图服务')
})
