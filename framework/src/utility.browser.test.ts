/*
 * Starts the real app against simulated phone plugins and checks what `ULMUtility` restores at
 * start and asks of the shell and server. Each case picks a platform through `start`, which
 * returns the identity that the store ended up with. State saved on the device outlives a start,
 * so a case can save values, start again and see them restored. Tests swap `window.shellPlugins`
 * to take a plugin away or to watch its calls, and `beforeEach` puts the full set back.
 */
import { settled, startApp, until } from '#testing'
import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../simulator/shell/phone'
import { plugins } from '../../simulator/shell/plugins'
import { calls, enterWorld } from './net/samples'
import { ulmic } from './runtime'
import { ULMStorage } from './storage'
import type { BuildEnv } from './types'
import { ULMUtility } from './utility'

const Home = { render: () => null }

/**
 * `address` is a query such as `?opId=abc`. It goes before the hash and is set ahead of
 * `startApp`, because a development start reads its parameters from there.
 */
async function start(env: Partial<BuildEnv>, address = '') {
  history.replaceState(null, '', `${location.pathname}${address}#/Home`)
  const started = startApp({ screens: { Home, COLogin: Home }, env, loginConfig: { uniqueKey: 'opId' } })
  document.dispatchEvent(new Event('deviceready'))
  await started
  const { opId, sysUserId, offline } = ulmic.store.state.ulmic
  return [opId, sysUserId, offline, ulmic.store.state.tolvar.userInfo]
}

const save = (values: Record<string, unknown>) =>
  new Promise((resolve) =>
    ULMStorage.putSavedValue(Object.keys(values), Object.values(values), resolve, { isPersonal: false }),
  )

beforeEach(() => {
  enterWorld('utility')
  localStorage.clear()
  window.shellPlugins = plugins
})

// On a first start nothing is saved, and `setIdentity` turns the missing values into empty texts
// and false. The web start finds nothing of what the app saved; after its own save it restores the
// ids but leaves `userInfo` empty, as that is committed only inside the shell.
test('a start restores who is logged in', async () => {
  const user = { userName: '林晓舟' }
  expect(await start({ platform: 'app' })).toEqual(['', '', false, {}])
  await save({ opId: '8001', sysUserId: '25', offline: true, userInfo: user })
  expect(await start({ platform: 'app' })).toEqual(['8001', '25', true, user])

  expect(await start({ platform: 'web' })).toEqual(['', '', false, {}])
  await save({ opId: '8001', sysUserId: '25', offline: true, userInfo: user })
  expect(await start({ platform: 'web' })).toEqual(['8001', '25', true, {}])

  // In development the one `opId` serves as both ids. It is saved along with the offline choice,
  // so the next start restores both without a query.
  expect(await start({ isDev: true }, '?opId=abc&offline=true')).toEqual(['abc', 'abc', true, {}])
  expect(await start({ isDev: true })).toEqual(['abc', 'abc', true, {}])
})

test('the phone tells what it is; without its plugins the app starts all the same', async () => {
  await start({ platform: 'app' })
  expect([ulmic.const.clientType, ulmic.const.version]).toEqual([1, phone.version])
  expect(ulmic.const.client).not.toHaveProperty('localPath')
  expect(ulmic.runtime.localPath).toBe('file:///storage/emulated/0/')

  // With the version and phone plugins gone, `answerOf` turns their failures into no answer, and
  // each field falls back to the empty text.
  window.shellPlugins = { nativecache: plugins.nativecache }
  await start({ platform: 'app' })
  expect([ulmic.const.clientType, ulmic.const.version, ulmic.runtime.localPath]).toEqual(['', '', ''])
  expect(ulmic.const.client.agent).toBe(navigator.userAgent)
})

test('a download goes to a plain file in the public folder, its address encoded once', async () => {
  const download = vi.fn((_source, target, ok) => ok({ fullPath: target }))
  window.shellPlugins = { ...plugins, fileTransfer: { download } }
  await start({ platform: 'app' })
  // Each row has the address given, the address requested and the file name. `encodeURI` makes
  // `%25` into `%2525`, which `encodeOnce` folds back to `%25`. In the last row encoded and plain
  // separators all become `_`, so the name stays inside the download folder.
  for (const [address, source, name] of [
    ['http://h/a/表 1.pdf', 'http://h/a/%E8%A1%A8%201.pdf', '表 1.pdf'],
    ['http://h/a/%E8%A1%A8%201.pdf', 'http://h/a/%E8%A1%A8%201.pdf', '%E8%A1%A8%201.pdf'],
    ['http://h/a%23b/100%25.pdf?x=1%262', 'http://h/a%23b/100%25.pdf?x=1%262', '100%25.pdf'],
    [
      'http://h/a/..%2F..%5c\\x.pdf#/y',
      'http://h/a/..%2F..%5c%5Cx.pdf#/y',
      '.._.._\\x.pdf'.replace('\\', '_'),
    ],
  ]) {
    const message = await new Promise<string>((ok, fail) => ULMUtility.downloadFile(address, ok, fail))
    const [from, to] = download.mock.lastCall!
    expect(from).toBe(source)
    expect(to).toMatch(/^file:\/\/\/storage\/emulated\/0\/Download\/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d /)
    expect(to.slice(-name.length - 1)).toBe(` ${name}`)
    expect(message).toBe(`文件已成功下载至：${to}`)
  }
  ulmic.const.clientType = 2
  const refusal = await new Promise((fail) => ULMUtility.downloadFile('http://h/a', undefined, fail))
  expect(refusal).toBe('该模式不支持文件下载')
})

test('push messages follow the login, on a phone that has a token', async () => {
  const pushes = async () => (await calls()).filter(({ path }) => path.includes('/push/front/'))
  await start({ platform: 'app' })
  ULMUtility.equipmentBind('8001')
  // Without a token `push` stops before the request and never calls `done`, so there is only time
  // to wait for.
  await settled(100)
  expect(await pushes()).toEqual([])

  await save({ deviceToken: 'token-1' })
  // Both requests have to go out even while a navigation is under way.
  ulmic.runtime.isChangePage = true
  await new Promise<void>((done) => ULMUtility.equipmentBind('8001', done))
  await new Promise<void>((done) => ULMUtility.equipmentUnBind('8001', done))
  expect(await pushes()).toMatchObject([
    { path: '/tolvar/push/front/register', params: { devicetoken: 'token-1' } },
    { path: '/tolvar/push/front/delete', params: { devicetoken: 'token-1', lastAccountNo: '8001' } },
  ])
})

// `openNative` ignores a second call within a second of the last one, so another opening in this
// file could return without calling `fail`.
test('a phone that can open no web page says so', async () => {
  await start({ platform: 'app' })
  window.shellPlugins = {}
  const fail = vi.fn()
  ULMUtility.openWebPage(undefined, fail, { url: 'http://h/' })
  expect(fail).toHaveBeenCalledOnce()
})

test('the version check never stops the screen that asks for it', async () => {
  const log = vi.spyOn(console, 'log')
  await start({ platform: 'app', server: 'production' })
  ULMUtility.checkVersion()
  // `checkVersion` catches its own failure, which leaves the log as the only sign of it.
  await until(() => log.mock.calls.some(([text]) => text === '检查更新失败'))
})
