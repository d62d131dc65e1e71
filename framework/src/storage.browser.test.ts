/*
 * Puts `ULMStorage` through the browser's own storage and through the phone's plugin, expecting
 * the same answers from both. `start` brings the app up on the wanted platform, and `told` turns
 * an operation's callback into a promise of its arguments, which the tests compare as arrays.
 * Local storage is emptied before each test; committing `sysUserId` switches the user, whose id
 * prefixes personal keys on the phone.
 */
import { startApp } from '#testing'
import { beforeEach, expect, test, vi } from 'vitest'
import { plugins } from '../../simulator/shell/plugins'
import { ulmic } from './runtime'
import { ULMStorage } from './storage'
import type { Platform } from './types'

/**
 * These can be called detached from `ULMStorage` because none of them uses `this`.
 */
const { putSavedValue, getSavedValue, removeSavedValue, clearSavedValue } = ULMStorage
const { putSessionValue, getSessionValue, removeSessionValue, clearSessionValue } = ULMStorage

async function start(platform: Platform) {
  window.shellPlugins = plugins
  const started = startApp({ screens: { Home: { render: () => null } }, env: { platform } })
  // On a phone `started` stays pending until this event, so it goes out before the `await`; on the
  // web `deviceReady` resolves without it.
  document.dispatchEvent(new Event('deviceready'))
  await started
}

const asUser = (sysUserId: string) => ulmic.store.commit('ulmic/ULMIC_SYS_USERID', sysUserId)

/** What an operation calls back with. */
const told = (operation: (cb: (...args: any[]) => void) => void) =>
  new Promise<any[]>((resolve) => operation((...args) => resolve(args)))

beforeEach(() => localStorage.clear())

const stores = [
  ['saved', putSavedValue, getSavedValue, removeSavedValue, clearSavedValue],
  ['launch', putSessionValue, getSessionValue, removeSessionValue, clearSessionValue],
] as const

test.each(['web', 'app'] as const)('"%s" gives back what was kept, in either store', async (platform) => {
  await start(platform)
  for (const [name, put, get, remove, clear] of stores) {
    const kept = { a: [1, { b: '二' }], text: '7', flag: false, gone: null, never: undefined }
    expect(await told((cb) => put(Object.keys(kept), Object.values(kept), cb)), name).toEqual([true, '成功'])
    const names = [...Object.keys(kept), 'unknown']
    // `null`, `undefined` and the unknown key all read back as the empty text, while `false`
    // survives because `decode` falls back with `??`. The text "7" is stored with its JSON quotes
    // and so does not become a number.
    const values = [kept.a, '7', false, '', '', '']
    expect(await told((cb) => get(names, cb)), name).toEqual([values, true])
    expect(await told((cb) => get('text', cb)), name).toEqual(['7', true])

    // Two keys against one value: `pairUp` refuses before anything is written.
    expect(await told((cb) => put(['a', 'b'], [1], cb)), name).toEqual([false, '格式错误'])
    // A single key takes the whole array as its one value; only a list of keys is paired off with
    // a list of values.
    await told((cb) => put('list', ['a', 'b'], cb))
    await told((cb) => remove('a', cb))
    expect(await told((cb) => get(['a', 'list'], cb)), name).toEqual([['', ['a', 'b']], true])
    await told(clear)
    expect(await told((cb) => get('list', cb)), name).toEqual(['', true])
  }
})

test('on a phone each user has values of his own, beside those of the device', async () => {
  await start('app')
  asUser('7')
  // Kept under `7offline`, and the device's value under plain `offline`, so neither overwrites the
  // other. User 8 looks for `8offline` and finds nothing.
  await told((cb) => putSavedValue('offline', 'his', cb))
  await told((cb) => putSavedValue('offline', 'everyone', cb, { isPersonal: false }))
  asUser('8')
  expect(await told((cb) => getSavedValue('offline', cb))).toEqual(['', true])
  expect(await told((cb) => getSavedValue('offline', cb, { isPersonal: false }))).toEqual(['everyone', true])
  asUser('7')
  expect(await told((cb) => getSavedValue('offline', cb))).toEqual(['his', true])
})

test('a full store is told; what was written before stays', async () => {
  await start('web')
  const full = '超出存储上限，请尝试提交后重试'
  const log = vi.spyOn(console, 'log')
  // The middle value is larger than browsers let a page store. `write` stops at the first
  // exception, so `a` stays and `c` is not tried, although it would fit.
  const values = ['small', 'x'.repeat(6_000_000), 'small']
  expect(await told((cb) => putSavedValue(['a', 'b', 'c'], values, cb))).toEqual([false, full])
  expect(await told((cb) => getSavedValue(['a', 'b', 'c'], cb))).toEqual([['small', '', ''], true])
  // This store has no callback: the problem goes to `console.log`, where the spy finds it.
  ULMStorage.putWebSessionValue(['a', 'b', 'c'], values)
  expect(ULMStorage.getWebSessionValue(['a', 'b', 'c'])).toEqual(['small', '', ''])
  expect(log).toHaveBeenCalledWith(full)
})
